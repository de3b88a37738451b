import type { Booking } from './records';
import { changesOf } from './differences';

const call = {
  due: '2039-01-04 10:00:00',
  duration: 60,
  type: 'phone',
  from_language_id: 3,
  address: 'Storgatan 1',
} as Booking;
const kiruna = { type: 'physical', address: 'Malmvägen 1, Kiruna' } as const;

test.each<[string, object, object, object | undefined]>([
  ['nothing', { from_language_id: '3', due: '2039-01-04 10:00' }, { address: null }, undefined],
  ['what a list leaves out', { due: undefined, duration: null }, { duration: 90 }, undefined],
  ['the start of one that is needed at once', {}, { is_immediate: true, due: '2' }, undefined],
  [
    'its time',
    {},
    { due: '2039-01-04 18:00:00' },
    { due: { from: '2039-01-04 10:00', to: '2039-01-04 18:00' } },
  ],
  [
    'a call that has become a meeting',
    {},
    kiruna,
    { type: { from: 'phone', to: 'physical' }, address: { from: '', to: kiruna.address } },
  ],
  ['a place that a list leaves out', { ...kiruna, address: null }, kiruna, undefined],
])('what has changed is %s', (_what, seen, now, changes) => {
  expect(changesOf({ ...call, ...seen }, { ...call, ...now })).toEqual(changes);
});
