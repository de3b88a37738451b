import { merge, WRITE_ONLY, type FieldStatus } from './merge';

type Case = {
  base?: unknown;
  current?: unknown;
  desired: unknown;
  seen?: unknown[];
  isShared?: boolean;
  isFinal?: boolean;
};

const asRecord = (value: unknown) => (value === undefined ? undefined : { place: value });

test.each<[FieldStatus, string, Case]>([
  ['saved', 'the server has the desired value', { base: 'A', current: 'B', desired: 'B' }],
  ['saved', 'an emptied text is stored as null', { base: 'A', current: null, desired: '' }],
  ['untouched', 'only others have changed it', { base: 'A', current: 'C', desired: 'A' }],
  ['pending', 'there is no record yet', { desired: 'B' }],
  ['pending', 'only the user has changed it', { base: 'A', current: 'A', desired: 'B' }],
  [
    'pending',
    'another device has changed the user’s own record',
    { base: 'A', current: 'C', desired: 'B' },
  ],
  [
    'pending',
    'the user takes back an earlier attempt',
    { base: 'A', current: 'B', desired: 'A', seen: ['B'] },
  ],
  [
    'conflict',
    'others have changed a shared record',
    { base: 'A', current: 'C', desired: 'B', isShared: true },
  ],
  [
    'conflict',
    'others have changed a shared record that is sent without edits',
    { base: 'A', current: 'C', desired: 'A', isShared: true },
  ],
  [
    'pending',
    'the user has seen what others have changed',
    { base: 'A', current: 'C', desired: 'B', seen: ['C'], isShared: true },
  ],
  [
    'pending',
    'the server doesn’t return the value of a shared record',
    { base: 'A', current: WRITE_ONLY, desired: 'B', seen: ['B'], isShared: true },
  ],
  ['conflict', 'a final record has another value', { current: 'C', desired: 'B', isFinal: true }],
  [
    'conflict',
    'the server doesn’t return the value of a final record',
    { current: WRITE_ONLY, desired: 'B', isFinal: true },
  ],
])('marks a field as %s when %s', (status, _when, { base, current, desired, seen, ...options }) => {
  const { statuses } = merge({
    base: asRecord(base),
    current: asRecord(current),
    desired: { place: desired },
    seen: seen?.map((place) => ({ place })),
    ...options,
  });
  expect(statuses).toEqual({ place: status });
});

test('merges the user’s edits into the server’s record', () => {
  const base = { time: '1:00', place: 'Lund', comment: '' };
  const current = { time: '1:30', place: 'Malmö', comment: '' };
  const desired = { time: '1:10', place: 'Lund', comment: 'Late' };
  expect(merge({ base, current, desired })).toMatchObject({
    edits: { time: '1:10', comment: 'Late' },
    theirs: { time: '1:30', comment: '' },
    merged: { time: '1:10', place: 'Malmö', comment: 'Late' },
  });
});
