import { runSaga } from '@redux-saga/core';
import { setUpSession } from '../testing/session';
import { mergeAndSend } from '.';

const session = setUpSession({ modules: [] });
beforeEach(() => session.signIn(201));

let number = 0;
/** A record at the back-end, of which one phone knows what it `shown` was. */
const keep = (now: object, shown: object) => {
  const record = { now, isHeard: true };
  const about = ['record', ++number];
  const save = (wanted: object) => {
    const answer = () => {
      if (!record.isHeard) throw new Error('No answer');
      return record.now;
    };
    const look = async () => answer();
    const send = async (whole: object) => {
      record.now = JSON.parse(JSON.stringify(whole));
      return answer();
    };
    const steps = () =>
      mergeAndSend({ key: about, desired: wanted, base: shown, fetchCurrent: look, send });
    return runSaga({ onError: () => {} }, steps).toPromise();
  };
  return { record, save };
};

test.each([
  ['what was left alone', { a: 1, b: 2 }, { a: 0, b: 2 }, { a: 0, b: 3 }, { a: 1, b: 3 }],
  ['what both have changed', { a: 1 }, { a: 0 }, { a: 2 }, { a: 1 }],
  ['what was empty', { a: '', b: 1 }, { a: '', b: 0 }, { a: 'New', b: 0 }, { a: 'New', b: 1 }],
  ['entries', { a: [1, 3] }, { a: [1, 2] }, { a: [1, 2, 4] }, { a: [1, 4, 3] }],
  ['the last entry', { a: [] }, { a: [{ b: 1 }] }, { a: [{ b: 1 }, { b: 2 }] }, { a: [{ b: 2 }] }],
  [
    'parts',
    { a: { b: 1, c: 0 } },
    { a: { b: 0, c: 0 } },
    { a: { b: 0, c: 1 } },
    { a: { b: 1, c: 1 } },
  ],
  ['new fields', { a: 1 }, { a: 0 }, { a: 0, c: 1 }, { a: 1, c: 1 }],
])('%s, of a record that has changed since it was shown', async (_, wanted, shown, now, whole) => {
  const { record, save } = keep(now, shown);
  await save(wanted);
  expect(record.now).toEqual(whole);
});

test('to take back a change that may have come isn’t to leave it alone', async () => {
  const shown = { isOn: false, sound: 'bell' };
  const { record, save } = keep(shown, shown);
  record.isHeard = false;
  await expect(save({ ...shown, isOn: true })).rejects.toThrow('No answer');
  record.isHeard = true;
  // By another phone.
  record.now = { ...record.now, sound: 'drum' };
  await save(shown);
  expect(record.now).toEqual({ isOn: false, sound: 'drum' });
});
