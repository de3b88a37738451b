import { runSaga } from '@redux-saga/core';
import { setUpSession } from '../testing/session';
import { mergeAndSend } from '.';

const session = setUpSession({ modules: [] });
beforeEach(() => session.signIn(201));

let count = 0;

const startServer = (record: object, base: object) => {
  const key = ['record', ++count];
  const server = {
    record,
    isOffline: false,
    save: (desired: object) =>
      runSaga({ onError: () => {} }, () =>
        mergeAndSend({ key, desired, base, fetchCurrent: async () => respond(), send }),
      ).toPromise(),
  };
  const respond = () => {
    if (server.isOffline) throw new Error('No response');
    return server.record;
  };
  const send = async (whole: object) => {
    server.record = JSON.parse(JSON.stringify(whole));
    return respond();
  };
  return server;
};

test.each([
  [
    'a field that the user hasn’t changed',
    { a: 0, b: 2 },
    { a: 1, b: 2 },
    { a: 0, b: 3 },
    { a: 1, b: 3 },
  ],
  [
    'a text that was empty before',
    { a: '', b: 0 },
    { a: '', b: 1 },
    { a: 'New', b: 0 },
    { a: 'New', b: 1 },
  ],
  ['a field that the form doesn’t have', { a: 0 }, { a: 1 }, { a: 0, c: 1 }, { a: 1, c: 1 }],
  [
    'a nested field',
    { a: { b: 0, c: 0 } },
    { a: { b: 1, c: 0 } },
    { a: { b: 0, c: 1 } },
    { a: { b: 1, c: 1 } },
  ],
  ['a list entry', { a: [1, 2] }, { a: [1, 3] }, { a: [1, 2, 4] }, { a: [1, 4, 3] }],
  [
    'a list entry when the user empties the list',
    { a: [{ b: 1 }] },
    { a: [] },
    { a: [{ b: 1 }, { b: 2 }] },
    { a: [{ b: 2 }] },
  ],
])('keeps what another device has changed: %s', async (_, base, desired, current, merged) => {
  const server = startServer(current, base);
  await server.save(desired);
  expect(server.record).toEqual(merged);
});

test('sends the user’s value when another device has changed the same field', async () => {
  const server = startServer({ a: 2 }, { a: 0 });
  await server.save({ a: 1 });
  expect(server.record).toEqual({ a: 1 });
});

test('saves the original value again if the user takes back a change whose response was lost', async () => {
  const base = { isOn: false, sound: 'bell' };
  const server = startServer(base, base);
  server.isOffline = true;
  await expect(server.save({ ...base, isOn: true })).rejects.toThrow('No response');
  server.isOffline = false;
  server.record = { ...server.record, sound: 'drum' };
  await server.save(base);
  expect(server.record).toEqual({ isOn: false, sound: 'drum' });
});
