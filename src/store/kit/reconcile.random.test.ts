// Two people change one record on a bad network, again and again: what is called done is so, and what
// the other one said is never replaced unseen. SECONDS=60 plays longer, SEED=7 that round again.
import { runSaga } from '@redux-saga/core';
import { setUpSession } from '../testing/session';
import { WRITE_ONLY, reconcile, type Change } from '.';

const session = setUpSession({ modules: [] });
beforeEach(() => session.signIn(101));

type Record = { time: string; place: string; comment: string };

let seed = 1;
const dice = (sides: number) => {
  seed = (Math.imul(seed, 1103515245) + 12345) >>> 0;
  return Math.floor(((seed >>> 8) / 2 ** 24) * sides);
};
const pick = <Choice>(...all: Choice[]) => all[dice(all.length)];

/** A record that others change, too, one's own on two phones, a new one, and one that is taken only once. */
const kinds = ['shared', 'own', 'new', 'final'] as const;
const troubles = ['loses the request', 'loses the answer', 'refuses', 'can’t be seen'] as const;

const state = (): Record => ({
  time: pick('1:00', '1:10', '1:20'),
  place: pick('Lund', 'Malmö'),
  comment: pick('', 'Late'),
});

/** What went wrong while one record was sent until it was taken; nothing where all is true. */
const play = async (round: number): Promise<string[]> => {
  const kind = pick(...kinds);
  let start: Record = { time: '1:00', place: 'Lund', comment: '' };
  const isOld = kind === 'shared' || kind === 'own';
  let held: Record | undefined = isOld ? { ...start } : undefined;
  let reports = 0;
  /** What the person has seen or said of each field. */
  const seen = new Set(['1:00', 'Lund']);
  const touched = new Set<string>();
  const log: string[] = [];
  let wanted = state();
  let isBlind = false;
  let trouble: string | undefined;
  let unseen = '';
  let forms = 0;

  const touch = () => {
    for (const field of ['time', 'place', 'comment'] as const)
      if (wanted[field] !== start[field]) touched.add(field);
  };
  const send = async (sent: Record) => {
    if (trouble === 'refuses') throw { status: 422, message: 'Refused', reasonKeys: [] };
    touch();
    if (trouble === 'loses the request') throw new Error('No answer');
    if (kind === 'final' && held) throw { status: 409, message: 'There is one', reasonKeys: [] };
    if (isOld && !held) throw { status: 404, message: 'It is gone', reasonKeys: [] };
    const mayReplace = (field: 'time' | 'place') =>
      kind === 'own' ? isBlind || touched.has(field) : seen.has(held![field]);
    if (isOld)
      for (const field of ['time', 'place'] as const)
        if (held![field] !== sent[field] && !mayReplace(field)) unseen = held![field];
    held = { ...sent };
    reports += 1;
    if (trouble === 'loses the answer') throw new Error('No answer');
  };
  const wishOf = (wanted: Record): Change<Record> => ({
    key: ['played', round, forms],
    desired: wanted,
    base: isOld ? start : undefined,
    async fetchCurrent() {
      if (isBlind) throw new Error('No network');
      return held && { ...held, comment: WRITE_ONLY, revision: reports };
    },
    send,
    isFinal: kind === 'final',
    describeConflict:
      kind === 'own' || kind === 'new'
        ? undefined
        : ({ time, place }) => {
            touch();
            return `${time} ${place}`;
          },
  });

  for (let step = 0; step < 7; step++) {
    const isLast = step === 6;
    if (step && !dice(4)) wanted = state();
    if (isOld && held && !dice(6)) {
      start = { ...held, comment: '' };
      wanted = pick({ ...start }, { ...start, time: '1:20' }, { ...start, comment: 'Late' });
      forms += 1;
      touched.clear();
      seen.clear();
      seen.add(start.time).add(start.place);
      log.push('the form is opened anew');
    }
    if (isOld && held && !dice(4)) {
      Object.assign(held, pick({ time: pick('1:00', '2:00', '2:10') }, { place: 'Kiruna' }));
      log.push(`somebody else makes it ${held.time} ${held.place}`);
    }
    if (isOld && !dice(20)) {
      held = undefined;
      log.push('somebody else removes it');
    }
    trouble = isLast || dice(2) ? undefined : pick(...troubles);
    isBlind = !isLast && !dice(4);
    const { time, place, comment } = wanted;
    let told = '';
    try {
      await runSaga({ onError: () => {} }, () => reconcile(wishOf(wanted))).toPromise();
    } catch (failure) {
      told = (failure as Error).message;
    }
    const stands = held && `${held.time} ${held.place} ${held.comment}`;
    log.push(`${time} ${place} ${comment} (${trouble}, ${isBlind}): ${told || 'done'}; ${stands}`);
    if (unseen) return [`${unseen} of somebody else is replaced unseen`, ...log];
    for (const word of told.split(/\s+/)) seen.add(word);
    seen.add(time).add(place);
    if (told) continue;
    // What was never touched may stay as others have made it, beside what was changed.
    const isLeft = (field: string) =>
      isOld && (kind === 'own' || touched.size) && !touched.has(field);
    const isTrue =
      held &&
      (['time', 'place', 'comment'] as const).every(
        (each) => held![each] === wanted[each] || isLeft(each),
      );
    return isTrue ? [] : ['called done, and isn’t so', ...log];
  }
  return [];
};

test('what is called done is so, and nothing of others is replaced unseen', async () => {
  const end = Date.now() + Number(process.env.SECONDS ?? 2) * 1000;
  const faults = new Map<string, string>();
  let round = Number(process.env.SEED ?? 0);
  do {
    seed = ++round * 7919;
    const [what, ...log] = await play(round);
    if (what && !faults.has(what)) faults.set(what, [`${what} (${round})`, ...log].join('\n  '));
  } while (Date.now() < end && faults.size < 3);
  expect([...faults.values()].join('\n\n')).toBe('');
}, 600_000);
