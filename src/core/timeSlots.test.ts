/*
 * Checks how free periods become start times and end times for a booking, including overlapping,
 * empty and overnight periods. Both functions cut periods into half-hour slots, but label them
 * differently: start times with the time left, end times with the duration so far.
 */
import './testing/app';
import { formatAvailableSlots, formatEndSlots } from './timeSlots';

test("returns a start time for every half hour, each with the interpreter's remaining free time", () => {
  // The first two periods overlap at 08:30. The later one wins, so the label counts to 10:15: 1hr
  // & 45mins. The third has equal times other than midnight, so it yields no slot.
  const slots = formatAvailableSlots([
    { start_time: '08:00:00', end_time: '09:00:00' },
    { start_time: '08:30:00', end_time: '10:15:00' },
    { start_time: '12:00:00', end_time: '12:00:00' },
  ]);
  expect(slots.map(({ key, end, startTime, timeDiff }) => [key, end, startTime, timeDiff])).toEqual(
    [
      ['08:00:00', '08:30:00', '08:00:00', '1hr available'],
      ['08:30:00', '09:00:00', '08:30:00', '1hr & 45mins available'],
      ['09:00:00', '09:30:00', '08:30:00', '1hr & 15mins available'],
      ['09:30:00', '10:00:00', '08:30:00', '45mins available'],
      ['10:00:00', '10:30:00', '08:30:00', '15mins available'],
    ],
  );
});

// An end of 00:00:00 counts as 24:00. In the second case, the slots starting at 00:00 and 00:30
// are dropped as start times, but their ends remain valid.
test.each([
  ['23:00:00', '00:00:00', ['23:00', '23:30'], ['23:30', '00:00']],
  ['23:00:00', '01:00:00', ['23:00', '23:30'], ['23:30', '00:00', '00:30', '01:00']],
])(
  'returns end times on the next day, but no start times, if an interpreter is free from %s to %s',
  (start, end, ...times) => {
    const windows = [{ start_time: start, end_time: end }];
    const clocks = (slots: { start: string; end: string }[], side: 'start' | 'end') =>
      slots.map((slot) => slot[side].slice(0, 5));
    expect([
      clocks(formatAvailableSlots(windows), 'start'),
      clocks(formatEndSlots(windows), 'end'),
    ]).toEqual(times);
  },
);

test('returns the possible end times of a booking, each with the resulting duration', () => {
  const slots = formatEndSlots([{ start_time: '10:00:00', end_time: '11:30:00' }]);
  expect(slots.map(({ end, timeDiff }) => [end, timeDiff])).toEqual([
    ['10:30:00', '30mins'],
    ['11:00:00', '1hr'],
    ['11:30:00', '1hr & 30mins'],
  ]);
  // Only start times carry a `key`.
  expect(slots[0]).not.toHaveProperty('key');
});
