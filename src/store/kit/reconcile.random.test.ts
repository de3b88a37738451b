// Two people edit the same record over a bad network, in thousands of random rounds. `SECONDS=60`
// runs the test for longer, `SEED=7` repeats a round that has failed.
import { runSaga } from '@redux-saga/core';
import { setUpSession } from '../testing/session';
import { reconcile, WRITE_ONLY, type Change } from '.';

const session = setUpSession({ modules: [] });
beforeEach(() => session.signIn(101));

type Record = { time: string; place: string; comment: string };

let seed = 1;
const random = (limit: number) => {
  seed = (Math.imul(seed, 1103515245) + 12345) >>> 0;
  return Math.floor(((seed >>> 8) / 2 ** 24) * limit);
};
const pick = <Choice>(...choices: Choice[]) => choices[random(choices.length)];

/**
 * The kinds of records that the test sends:
 * - `shared`: other users can change it, too
 * - `own`: only the user changes it, on two devices
 * - `new`: it doesn't exist yet
 * - `final`: it doesn't exist yet, and the server accepts it only once
 */
const kinds = ['shared', 'own', 'new', 'final'] as const;
const faults = ['loses the request', 'loses the response', 'rejects'] as const;

const randomRecord = (): Record => ({
  time: pick('1:00', '1:10', '1:20'),
  place: pick('Lund', 'Malmö'),
  comment: pick('', 'Late'),
});

/**
 * Sends one record until the app reports success. Returns an error and the log if the outcome is
 * wrong.
 */
const play = async (round: number): Promise<string[]> => {
  const kind = pick(...kinds);
  const exists = kind === 'shared' || kind === 'own';
  let base: Record = { time: '1:00', place: 'Lund', comment: '' };
  let onServer: Record | undefined = exists ? { ...base } : undefined;
  let revision = 0;
  /** The values of the fields `time` and `place` that the user has seen or entered. */
  const seen = new Set(['1:00', 'Lund']);
  const edited = new Set<string>();
  const log: string[] = [];
  let desired = randomRecord();
  let canRead = true;
  let fault: string | undefined;
  let overwritten = '';
  let forms = 0;

  const noteEdits = () => {
    for (const field of ['time', 'place', 'comment'] as const)
      if (desired[field] !== base[field]) edited.add(field);
  };
  const send = async (sent: Record) => {
    if (fault === 'rejects') throw { status: 422, message: 'Rejected', reasonKeys: [] };
    noteEdits();
    if (fault === 'loses the request') throw new Error('No response');
    if (kind === 'final' && onServer) throw { status: 409, message: 'Exists', reasonKeys: [] };
    if (exists && !onServer) throw { status: 404, message: 'Deleted', reasonKeys: [] };
    const mayReplace = (field: 'time' | 'place') =>
      kind === 'own' ? !canRead || edited.has(field) : seen.has(onServer![field]);
    if (exists)
      for (const field of ['time', 'place'] as const)
        if (onServer![field] !== sent[field] && !mayReplace(field)) overwritten = onServer![field];
    onServer = { ...sent };
    revision += 1;
    if (fault === 'loses the response') throw new Error('No response');
  };
  const change = (): Change<Record> => ({
    key: ['record', round, forms],
    desired,
    base: exists ? base : undefined,
    async fetchCurrent() {
      if (!canRead) throw new Error('No network');
      return onServer && { ...onServer, comment: WRITE_ONLY, revision };
    },
    send,
    isFinal: kind === 'final',
    describeConflict:
      kind === 'own' || kind === 'new'
        ? undefined
        : ({ time, place }) => {
            noteEdits();
            return `${time} ${place}`;
          },
  });

  for (let step = 0; step < 7; step++) {
    const isLast = step === 6;
    if (step && !random(4)) desired = randomRecord();
    if (exists && onServer && !random(6)) {
      base = { ...onServer, comment: '' };
      desired = pick({ ...base }, { ...base, time: '1:20' }, { ...base, comment: 'Late' });
      forms += 1;
      edited.clear();
      seen.clear();
      seen.add(base.time).add(base.place);
      log.push('the user opens the form again');
    }
    if (exists && onServer && !random(4)) {
      Object.assign(onServer, pick({ time: pick('1:00', '2:00', '2:10') }, { place: 'Kiruna' }));
      log.push(`another user changes the record: ${onServer.time} ${onServer.place}`);
    }
    if (exists && !random(20)) {
      onServer = undefined;
      log.push('another user deletes the record');
    }
    fault = isLast || random(2) ? undefined : pick(...faults);
    canRead = isLast || !!random(4);
    const { time, place, comment } = desired;
    let message = '';
    try {
      await runSaga({ onError: () => {} }, () => reconcile(change())).toPromise();
    } catch (failure) {
      message = (failure as Error).message;
    }
    const stored = onServer && `${onServer.time} ${onServer.place} ${onServer.comment}`;
    const network = `${fault ?? 'no fault'}, ${canRead ? 'can read' : 'can’t read'}`;
    log.push(
      `sends ${time} ${place} ${comment} (${network}): ${message || 'success'}; stored: ${stored}`,
    );
    if (overwritten) return [`overwrote ${overwritten}, which the user hadn’t seen`, ...log];
    for (const word of message.split(/\s+/)) seen.add(word);
    seen.add(time).add(place);
    if (message) continue;
    noteEdits();
    // In fields that the user hasn't edited, the server may keep the values of other users.
    const isUntouched = (field: string) =>
      exists && (kind === 'own' || edited.size) && !edited.has(field);
    const isSaved =
      onServer &&
      (['time', 'place', 'comment'] as const).every(
        (field) => onServer![field] === desired[field] || isUntouched(field),
      );
    return isSaved ? [] : ['reported success for a record that isn’t saved', ...log];
  }
  return [];
};

test('reports success only for saved records, and never overwrites changes that the user hasn’t seen', async () => {
  const end = Date.now() + Number(process.env.SECONDS ?? 2) * 1000;
  const errors = new Map<string, string>();
  let round = Number(process.env.SEED ?? 0);
  do {
    seed = ++round * 7919;
    const [error, ...log] = await play(round);
    if (error && !errors.has(error))
      errors.set(error, [`${error} (SEED=${round - 1})`, ...log].join('\n  '));
  } while (Date.now() < end && errors.size < 3);
  expect([...errors.values()].join('\n\n')).toBe('');
}, 600_000);
