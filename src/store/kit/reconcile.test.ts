import { runSaga } from '@redux-saga/core';
import { setUpSession } from '../testing/session';
import { preview, WRITE_ONLY, reconcile, type Change } from '.';

const session = setUpSession({ modules: [] });
beforeEach(() => session.signIn(101));

type Report = { time: string; pause?: number; comment?: string };

let number = 0;

/** A back-end that holds one report, and how its answers come. */
const openServer = (isFinal = false) => {
  const about = ['report', ++number];
  const server = {
    held: undefined as Report | undefined,
    sent: [] as string[],
    trouble: '' as '' | 'refuses' | 'loses the answer' | 'loses the request' | 'goes silent',
    isDown: false,
    async take(report: Report) {
      server.sent.push(report.time);
      if (server.trouble === 'refuses') throw { status: 422, message: 'Refused', reasonKeys: [] };
      if (server.trouble !== 'loses the request') server.held = report;
      server.isDown ||= server.trouble === 'goes silent';
      if (server.trouble) throw new Error('No answer');
    },
    wishOf: (wanted: Report, shown?: Report): Change<Report> => ({
      key: about,
      desired: wanted,
      base: shown as Required<Report>,
      async fetchCurrent() {
        if (server.isDown) throw new Error('No network');
        const { time, pause } = server.held ?? {};
        return time ? { time, pause: pause!, comment: WRITE_ONLY } : undefined;
      },
      send: server.take,
      isFinal,
      describeConflict: ({ time }) => `It is ${time}`,
    }),
    /** How a press ends: with "" once it is so, else with what the person is told. */
    press: (wanted: Report, shown?: Report) => run(server.wishOf(wanted, shown)),
  };
  return server;
};

const run = async (...states: Change<Report>[]) => {
  try {
    await runSaga({ onError: () => {} }, () => reconcile(...states)).toPromise();
    return '';
  } catch (failure) {
    return (failure as Error).message;
  }
};

test('what came although its answer was lost is a success, and the same once more another wish', async () => {
  const server = openServer();
  server.trouble = 'loses the answer';
  expect(await server.press({ time: '1:00', comment: 'Late' })).toBe('');
  server.trouble = '';
  expect(await server.press({ time: '1:00', comment: 'Late' })).toBe('');
  expect(server.sent).toEqual(['1:00', '1:00']);
});

test.each([
  ['a time', { time: '1:10' }],
  ['a comment that nobody can read again', { time: '1:00', comment: 'Very late' }],
])('a first try that arrived unheard is corrected by the second: %s', async (_, corrected) => {
  const server = openServer();
  server.trouble = 'loses the answer';
  server.isDown = true;
  expect(await server.press({ time: '1:00', comment: 'Late' })).not.toBe('');
  // Nobody can say what became of it: nothing is sent, and nothing claimed.
  expect(await server.press(corrected)).not.toBe('');
  expect(server.sent).toEqual(['1:00']);
  server.isDown = false;
  server.trouble = 'refuses';
  expect(await server.press(corrected)).toBe('Refused');
  server.trouble = '';
  expect(await server.press(corrected)).toBe('');
  expect(server.held).toEqual(corrected);
});

test.each([
  ['alone', '1:00'],
  ['with what was taken back since', '1:10'],
])('what can’t be seen is sent again, unless a try is seen by the rest: %s', async (_, time) => {
  const server = openServer();
  server.held = { time: '1:00', pause: 0 };
  const shown = { time: '1:00' };
  server.trouble = 'loses the request';
  expect(await server.press({ time, comment: 'Late' }, shown)).not.toBe('');
  server.trouble = '';
  expect(await server.press({ time: '1:00', comment: 'Late' }, shown)).toBe('');
  expect(server.held.comment).toBe('Late');
});

test('what is one’s own is changed, whatever stands there', async () => {
  const server = openServer();
  const { describeConflict: _tell, base: _shown, ...state } = server.wishOf({ time: '1:30' });
  const press = () => run(state);
  server.held = { time: '1:00' };
  server.trouble = 'loses the request';
  expect(await press()).not.toBe('');
  server.trouble = '';
  expect([await press(), server.held.time]).toEqual(['', '1:30']);
});

test('what is final isn’t sent again, but told, whoever it came from', async () => {
  const server = openServer(true);
  server.held = { time: '0:30' };
  server.trouble = 'refuses';
  expect(await server.press({ time: '1:00' })).toContain('It is 0:30');
  server.trouble = '';
  expect(await server.press({ time: '1:00' })).toContain('It is 0:30');
  expect(server.held.time).toBe('0:30');
});

test('what others have changed is told before it is replaced, and stays where nobody touched it', async () => {
  const server = openServer();
  const shown = { time: '1:00', pause: 0 };
  server.held = { time: '1:30', pause: 15 };
  expect(await server.press({ time: '1:10', pause: 0 }, shown)).toContain('It is 1:30');
  expect(server.sent).toEqual([]);
  // Whoever has read that and sends it again has decided.
  expect(await server.press({ time: '1:10', pause: 0 }, shown)).toBe('');
  expect(server.held).toEqual({ time: '1:10', pause: 15 });
});

test('a new entry that arrived unheard is known by what was there before, and changed', async () => {
  const entries = [{ id: 1, text: 'Tea' }];
  let isHeard = false;
  const press = (text: string) => {
    const state: Change<{ text: string }> = {
      key: ['entry'],
      desired: { text },
      fetchExisting: async () => [...entries],
      async fetchCurrent(_desired, _known, isNew) {
        if (!isHeard) throw new Error('No network');
        const entry = entries.find(isNew);
        return entry && { text: entry.text, record: entry };
      },
      async send(entry, record) {
        if (record) return Object.assign(record, entry);
        entries.push({ id: entries.length + 1, ...entry });
        if (!isHeard) throw new Error('No answer');
      },
    };
    return run(state as never);
  };
  expect(await press('Tea')).toBe('No answer');
  isHeard = true;
  expect([await press('Coffee'), entries.map(({ text }) => text)]).toEqual(['', ['Tea', 'Coffee']]);
  expect([await press('Tea'), entries.map(({ text }) => text)]).toEqual([
    '',
    ['Tea', 'Coffee', 'Tea'],
  ]);
});

test('who goes back to what was shown, as a try went unheard, gets that', async () => {
  const server = openServer();
  const shown = { time: '1:00', pause: 0 };
  server.held = shown;
  server.trouble = 'goes silent';
  expect(await server.press({ time: '1:10', pause: 0 }, shown)).toBe('No answer');
  Object.assign(server, { trouble: '', isDown: false });
  server.held.pause = 15;
  expect(await server.press(shown, shown)).toBe('');
  expect(server.held).toEqual({ time: '1:00', pause: 15 });
});

test('a question that comes before it gets what would be sent, or says what others have changed', async () => {
  const server = openServer();
  const shown = { time: '1:00', pause: 0 };
  server.held = { time: '1:00', pause: 15 };
  const ask = (wanted: Report) =>
    runSaga({ onError: () => {} }, () => preview(server.wishOf(wanted, shown))).toPromise();
  expect(await ask({ time: '1:10', pause: 0 })).toMatchObject({
    fields: { time: '1:10', pause: 15 },
  });
  server.held = { time: '1:10', pause: 15 };
  expect(await ask({ time: '1:10', pause: 0 })).toBeUndefined();
  server.held = { time: '1:20', pause: 0 };
  // Whoever has changed nothing confirms what the form shows.
  await expect(ask(shown)).rejects.toMatchObject({
    message: expect.stringContaining('It is 1:20'),
  });
  expect(server.sent).toEqual([]);
});

test('of several only what isn’t there yet, or has changed since, is sent again', async () => {
  const [session, journey, fee] = [openServer(), openServer(), openServer()];
  session.held = { time: '1:00' };
  const send = (time: string) =>
    run(
      session.wishOf({ time: '1:00', comment: 'Late' }, { time: '1:00', comment: '' }),
      journey.wishOf({ time }),
      fee.wishOf({ time: '2:00' }),
    );
  fee.trouble = 'refuses';
  expect(await send('0:20')).toBe('Refused');
  fee.trouble = '';
  expect(await send('0:30')).toBe('');
  expect([session.sent, journey.sent]).toEqual([['1:00'], ['0:20', '0:30']]);
});
