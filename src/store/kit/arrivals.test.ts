/*
 * Checks `sendOnce` against an in-memory back-end whose flags make it refuse a text, lose its
 * answers or become unreachable. Each test compares `sent`, the log of attempts, with what should
 * have gone out. Tries are remembered between calls, so each test ends with a delivery that
 * succeeds, which forgets them.
 */
import { runSaga } from '@redux-saga/core';
import { refusal } from '@/core/http/serviceError';
import { openSessionOf } from '../testing/session';
import { sendOnce, type Delivery } from '.';

const phone = openSessionOf();
beforeEach(() => phone.signIn(101));

/** A back-end that holds what it was sent, and fails as a test wants it to. */
const openServer = () => {
  const server = {
    held: [] as string[],
    sent: [] as string[],
    refuses: '',
    losesAnswers: false,
    isUnreachable: false,
    // The empty `onError` keeps redux-saga from logging failures that the tests expect; the
    // promise still rejects.
    deliver: (...texts: string[]) =>
      runSaga({ onError: () => {} }, () => sendOnce(...texts.map(server.deliveryOf))).toPromise(),
    deliveryOf: (text: string): Delivery => ({
      about: [text.split(' ')[0]],
      says: text,
      // A refusal throws before the text is held, a lost answer after it: only in the second case
      // does `find` return true.
      async send(isChange) {
        server.sent.push(isChange ? `${text}, changed` : text);
        if (server.refuses === text) throw refusal('Refused');
        server.held.push(text);
        if (server.losesAnswers) throw refusal('No answer');
      },
      async find() {
        if (server.isUnreachable) throw refusal('No network');
        return server.held.includes(text);
      },
    }),
  };
  return server;
};

test('what came although its answer was lost is no failure, and the same once more is another wish', async () => {
  const server = openServer();
  server.losesAnswers = true;
  await server.deliver('report A');
  server.losesAnswers = false;
  await server.deliver('report A');
  expect(server.sent).toEqual(['report A', 'report A']);
});

test('while nobody can say whether it came, the next try asks before it sends', async () => {
  const server = openServer();
  const { deliveryOf } = server;
  // `deliver` looks up `deliveryOf` at each call, so this replacement takes effect. The back-end
  // holds the text, then drops out before `find` can ask for it.
  server.deliveryOf = (text) => ({
    ...deliveryOf(text),
    async send(isChange) {
      await deliveryOf(text).send(isChange);
      server.isUnreachable = true;
      throw refusal('No answer');
    },
  });
  await expect(server.deliver('report B')).rejects.toMatchObject({ message: 'No answer' });
  await expect(server.deliver('report B')).rejects.toMatchObject({ message: 'No network' });
  server.isUnreachable = false;
  await server.deliver('report B');
  expect(server.sent).toEqual(['report B']);
});

test('of several only what was refused or has changed is sent again, also when one is dropped', async () => {
  const server = openServer();
  server.refuses = 'fee 1';
  await expect(server.deliver('session 1', 'journey 1', 'fee 1')).rejects.toBeTruthy();
  await expect(server.deliver('session 1', 'journey 2', 'fee 1')).rejects.toBeTruthy();
  await server.deliver('session 1', 'journey 2');
  // The first word is the key, so 'journey 2' takes the place of 'journey 1' and goes out as a
  // change. 'session 1' is sent once, 'fee 1' twice because it was refused both times.
  expect(server.sent).toEqual(['session 1', 'journey 1', 'fee 1', 'journey 2, changed', 'fee 1']);
});
