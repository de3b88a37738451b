import { runSaga } from '@redux-saga/core';
import { setUpSession } from '../testing/session';
import { preview, reconcile, WRITE_ONLY, type Change } from '.';

const session = setUpSession({ modules: [] });
beforeEach(() => session.signIn(101));

type Report = { time: string; pause: number; comment: string };

const shown: Report = { time: '1:00', pause: 0, comment: '' };

/** Saves the changes. Returns the error message, or "" for success. */
const save = async (...changes: Change<any>[]) => {
  try {
    await runSaga({ onError: () => {} }, () => reconcile(...changes)).toPromise();
    return '';
  } catch (failure) {
    return (failure as Error).message;
  }
};

let count = 0;

/** A server that stores one report. `fault` simulates an error of the server or the network. */
const startServer = (options: Partial<Change<Report>> = {}) => {
  const key = ['report', ++count];
  const server = {
    report: undefined as Report | undefined,
    /** The `time` of each report that was sent. */
    sent: [] as string[],
    fault: '' as '' | 'rejects' | 'loses the response' | 'loses the request' | 'goes offline',
    change: (desired: Report, base?: Report): Change<Report> => ({
      key,
      desired,
      base,
      async fetchCurrent() {
        if (server.fault === 'goes offline') throw new Error('No network');
        return server.report && { ...server.report, comment: WRITE_ONLY };
      },
      async send(report) {
        server.sent.push(report.time);
        if (server.fault === 'rejects') throw { status: 422, message: 'Rejected', reasonKeys: [] };
        if (server.fault !== 'loses the request') server.report = report;
        if (server.fault) throw new Error('No response');
      },
      describeConflict: ({ time }) => `It is ${time}`,
      ...options,
    }),
    save: (desired: Report, base?: Report) => save(server.change(desired, base)),
  };
  return server;
};

test('reports a save as successful if only its response was lost, and can repeat it', async () => {
  const server = startServer();
  server.fault = 'loses the response';
  expect(await server.save(shown)).toBe('');
  server.fault = '';
  expect(await server.save(shown)).toBe('');
  expect(server.sent).toEqual(['1:00', '1:00']);
});

test.each([
  ['a time', { ...shown, time: '1:10' }],
  ['a comment that the server never returns', { ...shown, comment: 'Very late' }],
])(
  'saves a correction of %s as soon as the server responds again after a lost response',
  async (_, corrected) => {
    const server = startServer();
    server.fault = 'goes offline';
    expect(await server.save({ ...shown, comment: 'Late' })).toBe('No response');
    // The correction must wait until the app knows whether the first attempt has arrived.
    expect(await server.save(corrected)).toBe('No network');
    expect(server.sent).toEqual(['1:00']);
    server.fault = 'rejects';
    expect(await server.save(corrected)).toBe('Rejected');
    server.fault = '';
    expect(await server.save(corrected)).toBe('');
    expect(server.report).toEqual(corrected);
  },
);

test('sends a comment again when its request was lost', async () => {
  const server = startServer();
  server.report = { ...shown };
  server.fault = 'loses the request';
  expect(await server.save({ ...shown, time: '1:10', comment: 'Late' }, shown)).toBe('No response');
  server.fault = '';
  // The user has changed the time back to the server's value. The comment must still be sent.
  expect(await server.save({ ...shown, comment: 'Late' }, shown)).toBe('');
  expect(server.report.comment).toBe('Late');
});

test('overwrites a change from another device without a warning if no conflict message is defined', async () => {
  const server = startServer({ describeConflict: undefined });
  server.report = { ...shown, time: '1:20' };
  expect(await server.save({ ...shown, time: '1:30' }, shown)).toBe('');
  expect(server.report.time).toBe('1:30');
});

test('shows the existing record when the server rejects a second one', async () => {
  const server = startServer({ isFinal: true });
  server.report = { ...shown, time: '0:30' };
  server.fault = 'rejects';
  expect(await server.save(shown)).toContain('It is 0:30');
  server.fault = '';
  expect(await server.save(shown)).toContain('It is 0:30');
  expect(server.report.time).toBe('0:30');
});

test("shows a change from another device before the user's own change overwrites it", async () => {
  const server = startServer();
  server.report = { ...shown, time: '1:30', pause: 15 };
  const desired = { ...shown, time: '1:10' };
  expect(await server.save(desired, shown)).toContain('It is 1:30');
  expect(server.sent).toEqual([]);
  expect(await server.save(desired, shown)).toBe('');
  expect(server.report).toEqual({ ...desired, pause: 15 });
});

test("shows a change from another device when the user's own request fails", async () => {
  const server = startServer();
  const change = server.change({ ...shown, time: '1:10' }, shown);
  server.report = { ...shown };
  const send = async () => {
    server.report!.time = '1:30';
    throw new Error('No response');
  };
  expect(await save({ ...change, send })).toContain('It is 1:30');
});

test('saves the original value again if the user takes back a change whose response was lost', async () => {
  const server = startServer();
  server.report = { ...shown };
  const change = server.change({ ...shown, time: '1:10' }, shown);
  const send: typeof change.send = (report) => {
    server.fault = 'goes offline';
    return change.send(report);
  };
  expect(await save({ ...change, send })).toBe('No response');
  server.fault = '';
  server.report.pause = 15;
  expect(await server.save(shown, shown)).toBe('');
  expect(server.report).toEqual({ ...shown, pause: 15 });
});

test('corrects a new entry whose response was lost, not an older one with the same text', async () => {
  const entries = [{ id: 1, text: 'Tea' }];
  let isOnline = false;
  const add = (text: string) =>
    save({
      key: ['entry'],
      desired: { text },
      fetchExisting: async () => [...entries],
      async fetchCurrent(_desired, _known, isNew) {
        if (!isOnline) throw new Error('No network');
        const entry = entries.find(isNew);
        return entry && { text: entry.text, record: entry };
      },
      async send(fields, entry) {
        if (entry) return Object.assign(entry, fields);
        entries.push({ id: entries.length + 1, text: fields.text });
        if (!isOnline) throw new Error('No response');
      },
    });
  expect(await add('Tea')).toBe('No response');
  isOnline = true;
  expect(await add('Coffee')).toBe('');
  expect(entries.map(({ text }) => text)).toEqual(['Tea', 'Coffee']);
  expect(await add('Tea')).toBe('');
  expect(entries.map(({ text }) => text)).toEqual(['Tea', 'Coffee', 'Tea']);
});

test.each([
  ['is sent although the server can’t list the others', 500, '', ['Tea']],
  ['isn’t sent without a connection', 0, 'No list', []],
])('a new entry %s', async (_title, status, message, expected) => {
  const sent: string[] = [];
  const add = save({
    key: ['entry'],
    desired: { text: 'Tea' },
    fetchExisting: async () => {
      throw { status, message: 'No list', reasonKeys: [] };
    },
    fetchCurrent: async () => undefined,
    send: async ({ text }) => sent.push(text),
  });
  expect(await add).toBe(message);
  expect(sent).toEqual(expected);
});

test("checks a change for conflicts with the server's record without sending it", async () => {
  const server = startServer();
  const previewOf = (desired: Report) =>
    runSaga({ onError: () => {} }, () => preview(server.change(desired, shown))).toPromise();
  const desired = { ...shown, time: '1:10' };
  server.report = { ...shown, pause: 15 };
  expect(await previewOf(desired)).toMatchObject({ fields: { time: '1:10', pause: 15 } });
  server.report = { ...desired };
  expect(await previewOf(desired)).toBeUndefined();
  server.report = { ...shown, time: '1:20' };
  await expect(previewOf(shown)).rejects.toMatchObject({
    message: expect.stringContaining('It is 1:20'),
  });
  expect(server.sent).toEqual([]);
});

test('sends only the changes that failed, or were corrected meanwhile, on a retry', async () => {
  const [session, journey, fee] = [startServer(), startServer(), startServer()];
  session.report = { ...shown };
  const send = (time: string) =>
    save(
      session.change({ ...shown, comment: 'Late' }, shown),
      journey.change({ ...shown, time }),
      fee.change({ ...shown, time: '2:00' }),
    );
  fee.fault = 'rejects';
  expect(await send('0:20')).toBe('Rejected');
  fee.fault = '';
  expect(await send('0:30')).toBe('');
  expect([session.sent, journey.sent]).toEqual([['1:00'], ['0:20', '0:30']]);
});

test('sends a dependent change only after the one before it was accepted', async () => {
  const [journey, fee] = [startServer(), startServer({ needsPrevious: true })];
  const send = () => save(journey.change(shown), fee.change(shown));
  journey.fault = 'rejects';
  expect(await send()).toBe('Rejected');
  expect(fee.sent).toEqual([]);
  journey.fault = '';
  expect(await send()).toBe('');
  expect(fee.sent).toEqual(['1:00']);
});
