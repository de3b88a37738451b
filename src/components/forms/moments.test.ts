import { dayjs } from '@/core/dates';
import { setParts, limitsOf, initialMoment, formatMoment, type PartValues } from './moments';

const now = new Date(2026, 2, 29, 12, 45);
beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

test.each<[string | Date | undefined, string]>([
  ['2024-03-10', '2024-03-10 00:00'],
  ['2024-03-10 09:30', '2024-03-10 09:30'],
  ['2024-03-10T09:30:00', '2024-03-10 09:30'],
  ['2024-02-31', '2026-03-29 12:45'],
  [new Date(2024, 0, 5, 8), '2024-01-05 08:00'],
  [new Date('none'), '2026-03-29 12:45'],
  ['09:30', '2026-03-29 09:30'],
  ['9.5', '2026-03-29 09:05'],
  // The picker opens at 02:30 although clocks skip this time on that day.
  ['02:30', '2026-03-29 02:30'],
  ['2024-03-10 12:75', '2024-03-10 00:00'],
  ['12:75', '2026-03-29 12:45'],
  ['none', '2026-03-29 12:45'],
  [undefined, '2026-03-29 12:45'],
])('opens the date picker for the value %p at %s', (value, moment) => {
  expect(formatMoment(initialMoment(value), 'datetime')).toBe(moment);
});

const earliest = new Date(2026, 2, 29, 12, 45, 30);
const limits = limitsOf('', 'datetime', earliest, '2026-12-24');
test.each<[string, string, string, PartValues]>([
  ['2026-05-31 08:00', '2026-06-30 08:00', 'June', { month: 5 }],
  ['2026-05-31 08:00', '2026-03-29 12:45', 'a month before the limit', { month: 1 }],
  ['2026-03-29 13:10', '2026-03-29 12:45', 'an hour before the limit', { hour: 12 }],
  ['2026-05-31 08:00', '2026-12-24 00:00', 'a year after the limit', { year: 2027 }],
])('changes the date %s to %s when the user chooses %s', (start, moment, _choice, parts) => {
  const chosen = setParts(initialMoment(start), parts, 'datetime', limits);
  expect(formatMoment(chosen, 'datetime')).toBe(moment);
});

test.each([
  ['09:30', '09:30'],
  ['', '08:00'],
  ['2026-03-30 09:30', '09:30'],
  ['2026-03-29 09:30', '12:45'],
  [new Date(2026, 2, 29, 9, 30), '12:45'],
])('changes the value %p to %s if the earliest allowed time is 2026-03-29 12:45', (value, time) => {
  const start = initialMoment(value);
  const choice = value ? {} : { hour: 8, minute: 0 };
  for (const minimum of [earliest, '2026-03-29 12:45:30'])
    expect(
      formatMoment(setParts(start, choice, 'time', limitsOf(value, 'time', minimum)), 'time'),
    ).toBe(time);
});

test("keeps the date picker's language when it corrects a date before the minimum", () => {
  const start = initialMoment('2026-03-01').locale('ger');
  expect(setParts(start, {}, 'date', limits).format('dddd')).toBe('Sonntag');
});

test('lets the user pick the earliest allowed day, even if only its afternoon is allowed', () => {
  const today = setParts(initialMoment('2026-03-29'), {}, 'date', limits);
  expect(formatMoment(today, 'date')).toBe('2026-03-29');
});

test('accepts "Y" for the year in a date format', () => {
  expect(formatMoment(dayjs('2024-01-05 14:05'), 'date', 'Y-MM-DD HH:mm')).toBe('2024-01-05 14:05');
});
