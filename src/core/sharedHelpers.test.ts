/*
 * Checks the helpers for colours, font sizes, bookings, free times, phone calls and versions.
 * Helpers that read the store get their data through `app.state`, which has to be set before the
 * call. The phone tests replace the dialer by spies and restore it at the end.
 */
import * as calls from '@/platform/dialer';
import * as device from '@/platform/device';
import { app } from './testing/app';
import {
  bookingCustomer,
  borderColor,
  color,
  compareVersions,
  convertVersion2Int,
  fontSizes,
  formatAvailableSlots,
  formatEndSlots,
  immediateCall,
  languageById,
  textColor,
  transformAvailableData,
} from './sharedHelpers';
import { theme } from './theme';

test('uses a default colour for unknown colour names', () => {
  expect(color('warning')).toBe('#FFDB56');
  // Every plain object inherits `toString`, so a simple lookup by name would find a function here
  // instead of falling back to the default.
  for (const name of ['no such', '', undefined, null, 'toString'])
    expect([color(name), textColor(name), borderColor(name)]).toEqual([
      theme.colors.primary,
      '#707070',
      '#eaeaea',
    ]);
});

test('returns the font sizes for a text size, or the medium ones if the text size is unknown', () => {
  const sizeIn = (fontClass: unknown) => {
    // `fontSizes` takes no arguments: the text size comes from the store.
    app.state.app = { fontClass };
    return fontSizes().h1;
  };
  const [small, middle, large] = [1, 3, 5].map(sizeIn);
  expect(small).toBeLessThan(middle);
  expect(middle).toBeLessThan(large);
  // A missing, too low, too high or non-numeric text size gives the same result as size 3.
  expect([undefined, 0, 9, 'big'].map(sizeIn)).toEqual(Array(4).fill(middle));
});

test.each([
  ['the first of a list', [{ name: 'A' }, { name: 'B' }], { name: 'A' }],
  ['a single record', { name: 'A' }, { name: 'A' }],
  ['null for an empty list', [], null],
  ['null for an empty object', {}, null],
  ['null for a text', 'A', null],
  ['null for a missing field', undefined, null],
])('returns the customer of a booking: %s', (_, customer, expected) => {
  // The cast lets values through that the type forbids, such as a text.
  expect(bookingCustomer({ customer: customer as object })).toEqual(expected);
});

test('finds languages by their exact id', () => {
  app.state.languages = { allLanguages: [{ id: 12, language: 'Somali' }] };
  expect(languageById(12).language).toBe('Somali');
  expect(languageById('12')).toEqual({ language: 'Language Missing' });
});

describe('transformAvailableData', () => {
  const entry = (start_time: string) => ({
    start_time,
    end_time: '17:00',
    booking_types: ['phone'],
  });
  // 27 March 2026 is a Friday and 30 March a Monday. Saturday is inactive and Sunday has no
  // schedule, so only the two outer days count.
  const record = {
    id: 1,
    translator_id: 2,
    start_date: '2026-03-27',
    end_date: '2026-03-30 08:00:00',
    translatorSchedule: {
      Friday: { active: true, day_schedule: [entry('09:00')] },
      Saturday: { active: false, day_schedule: [entry('09:00')] },
      Monday: { active: true, day_schedule: [entry('08:00'), entry('13:00')] },
    },
  };

  // In the EU, clocks change on Sunday, 29 March 2026. That day has 23 hours, so adding steps of
  // 24 hours would shift the later dates. Monday at 13:00 is included although the end date says
  // 08:00: the last day counts as a whole.
  test('returns a calendar entry for each time on each active weekday, also after a clock change', () => {
    const entries = transformAvailableData([record]);
    expect(entries.map(({ day, available_from }) => [day, available_from])).toEqual([
      ['Friday', '2026-03-27 09:00'],
      ['Monday', '2026-03-30 08:00'],
      ['Monday', '2026-03-30 13:00'],
    ]);
    expect(entries[0]).toMatchObject({
      id: 1,
      translator_id: 2,
      isAvailable: true,
      available_until: '2026-03-27 17:00',
      translator_available_booking_types: ['phone'],
    });
  });

  // An end before the start and a text that is no date both give an empty list instead of an
  // error.
  test.each(['2026-03-01', 'never', ''])(
    'returns no entries for a schedule with the end date "%s"',
    (end_date) => {
      expect(transformAvailableData([{ ...record, end_date }])).toEqual([]);
    },
  );
});

test('returns start times for a booking, each with the free time that remains', () => {
  const slots = formatAvailableSlots([
    { start_time: '08:00:00', end_time: '09:00:00' },
    { start_time: '08:30:00', end_time: '10:15:00' },
    { start_time: '12:00:00', end_time: '12:00:00' },
  ]);
  // Start times are half an hour apart. 08:30 lies in both of the first two windows but appears
  // once, with the longer remaining time: 1:45 until 10:15 instead of 0:30 until 09:00. At 10:00,
  // only 15 minutes remain, yet the slot is listed. The window from 12:00 to 12:00 is empty and
  // adds nothing.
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

// An end that is earlier than the start belongs to the next day. From 23:00 to 01:00, a booking
// can end at 00:30 or 01:00 but has to start before midnight.
test.each([
  ['23:00:00', '00:00:00', ['23:00', '23:30'], ['23:30', '00:00']],
  ['23:00:00', '01:00:00', ['23:00', '23:30'], ['23:30', '00:00', '00:30', '01:00']],
])(
  'returns end times on the next day, but no start times, if an interpreter is free from %s to %s',
  (start, end, ...times) => {
    const windows = [{ start_time: start, end_time: end }];
    // Cuts "23:30:00" to "23:30" for the comparison.
    const clocks = (slots: { start: string; end: string }[], side: 'start' | 'end') =>
      slots.map((slot) => slot[side].slice(0, 5));
    expect([
      clocks(formatAvailableSlots(windows), 'start'),
      clocks(formatEndSlots(windows), 'end'),
    ]).toEqual(times);
  },
);

// The start is fixed at 10:00 here, so each end time half an hour later adds 30 minutes to the
// duration.
test('returns end times for a booking, each with the resulting duration', () => {
  const slots = formatEndSlots([{ start_time: '10:00:00', end_time: '11:30:00' }]);
  expect(slots.map(({ end, timeDiff }) => [end, timeDiff])).toEqual([
    ['10:30:00', '30mins'],
    ['11:00:00', '1hr'],
    ['11:30:00', '1hr & 30mins'],
  ]);
  // Only start times carry a `key`.
  expect(slots[0]).not.toHaveProperty('key');
});

// The two flags are the existing permission and the user's answer when asked. The last column is
// the number of direct calls.
test.each([
  ['calls at once on iOS', 'ios', false, false, undefined, 1],
  ['calls at once on Android', 'android', true, false, 'Permission granted. Calling', 1],
  ['calls after asking on Android', 'android', false, true, 'Permission granted. Calling', 1],
  ['opens the dial pad if refused', 'android', false, false, 'Phone call permission denied', 0],
] as const)('%s', async (_, platform, isAllowed, allows, answer, count) => {
  jest.replaceProperty(device, 'platform', platform);
  jest.spyOn(calls, 'hasCallPermission').mockResolvedValue(isAllowed);
  const ask = jest.spyOn(calls, 'askCallPermission').mockResolvedValue(allows);
  const call = jest.spyOn(calls, 'callNow').mockResolvedValue();
  const dial = jest.spyOn(calls, 'dial').mockResolvedValue();
  expect(await immediateCall('112')).toBe(answer);
  // An array of length 0 stays empty, so a count of 0 expects no direct call and, below, one use
  // of the dial pad.
  expect(call.mock.calls).toEqual(Array(count).fill(['112']));
  // If the app may not call, it opens the dial pad instead.
  expect(dial.mock.calls).toEqual(Array(1 - count).fill(['112']));
  // The question appears only on Android, and only while the permission is missing.
  expect(ask).toHaveBeenCalledTimes(platform === 'android' && !isAllowed ? 1 : 0);
  jest.restoreAllMocks();
});

// The first part that differs decides: 100 for the major version, 10 for the minor and 1 for the
// patch, negative if the store version is older. Parts are compared as numbers, so 2.10.0 is newer
// than 2.9.9. A missing part counts as 0, and a build number such as "(55)" is ignored.
test.each([
  ['2.4.1', '2.4.0', 1],
  ['2.5.0', '2.4.0', 10],
  ['2.4.0', '2.4.0', 0],
  ['2.4', '2.4.0', 0],
  ['2.10.0', '2.9.9', 10],
  ['2.9.9', '2.10.0', -10],
  ['2.3.9', '2.4', -10],
  ['1.0.10', '1.0.9', 1],
  ['3.0', '2.4.1 (55)', 100],
])('compares store version %s with installed version %s: %d', (store, running, difference) => {
  expect(compareVersions(store, running)).toBe(difference);
});

// A suffix such as "beta2" adds no digits. Text without a version gives NaN, while a missing
// version gives undefined.
test.each([
  ['2.4.1', 241],
  ['10.0.2', 1002],
  ['2.4.1 beta2', 241],
  ['beta', Number.NaN],
  ['', undefined],
  [undefined, undefined],
])('converts version %s to %s', (version, number) => {
  // `toBe` compares with `Object.is`, so NaN equals NaN here.
  expect(convertVersion2Int(version)).toBe(number);
});
