import { runSaga } from '@redux-saga/core';
import { openSessionOf } from '../testing/session';
import { laidOver, sendWhole } from '.';

const phone = openSessionOf();

test.each([
  ['what was left alone', { a: 1, b: 2 }, { a: 0, b: 2 }, { a: 0, b: 3 }, { a: 1, b: 3 }],
  ['what both have changed', { a: 1 }, { a: 0 }, { a: 2 }, { a: 1 }],
  ['what was empty', { a: '', b: 1 }, { a: null, b: 0 }, { a: 'New', b: 0 }, { a: 'New', b: 1 }],
  ['entries that came and went', [1, 3], [1, 2], [1, 2, 4], [1, 4, 3]],
  ['fields that came and went', { a: 1 }, { a: 1, b: 1 }, { a: 1, b: 1, c: 1 }, { a: 1, c: 1 }],
])('%s, of a record that has changed since it was shown', (_, wanted, shown, now, whole) => {
  expect(laidOver(wanted, shown, now)).toEqual(whole);
});

test('to take back a change that may have come isn’t to leave it alone', async () => {
  await phone.signIn(201);
  const server = { isOn: false };
  const shown = { isOn: false };
  const save = (wanted: typeof shown, isHeard: boolean) => {
    const send = async (whole: typeof shown) => {
      Object.assign(server, whole);
      if (!isHeard) throw new Error('No answer');
    };
    const steps = () => sendWhole(['switch'], wanted, shown, async () => ({ ...server }), send);
    return runSaga({ onError: () => {} }, steps).toPromise();
  };
  await expect(save({ isOn: true }, false)).rejects.toThrow('No answer');
  await save({ isOn: false }, true);
  expect(server.isOn).toBe(false);
});
