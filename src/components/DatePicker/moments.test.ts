import { dayjs } from '@/core/dates';
import { choose, limitsOf, startOf, write, type Choice, type Mode } from './moments';

const now = new Date(2026, 2, 29, 12, 45);
beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

test.each<[Mode, string | Date | undefined, string]>([
  ['date', '2024-03-10', '2024-03-10 00:00'],
  ['datetime', '2024-03-10 09:30', '2024-03-10 09:30'],
  ['datetime', '2024-03-10T09:30:00', '2024-03-10 09:30'],
  ['date', '2024-02-31', '2026-03-29 12:45'],
  ['date', new Date(2024, 0, 5, 8), '2024-01-05 08:00'],
  ['date', new Date('none'), '2026-03-29 12:45'],
  ['time', '09:30', '2026-03-29 09:30'],
  ['time', '9.5', '2026-03-29 09:05'],
  // A time that clocks which are put forward to summer time don't show that day.
  ['time', '02:30', '2026-03-29 02:30'],
  ['time', '12:75', '2026-03-29 12:45'],
  ['time', 'none', '2026-03-29 12:45'],
  ['time', undefined, '2026-03-29 12:45'],
])('in the mode %s the picker opens for %p on %s', (mode, value, moment) => {
  expect(write(startOf(value, mode), 'datetime')).toBe(moment);
});

const limits = limitsOf(new Date(2026, 2, 29, 12, 45, 30), new Date(2026, 11, 24));
test.each<[string, Choice, string]>([
  ['2026-05-31 08:00', { month: 5 }, '2026-06-30 08:00'],
  ['2026-05-31 08:00', { month: 1 }, '2026-03-29 12:45'],
  ['2026-03-29 13:10', { hour: 12 }, '2026-03-29 12:45'],
  ['2026-05-31 08:00', { year: 2027 }, '2026-12-24 00:00'],
])('%s turned to %j becomes %s', (start, choice, moment) => {
  const chosen = choose(startOf(start, 'datetime'), choice, 'datetime', limits);
  expect(write(chosen, 'datetime')).toBe(moment);
});

test('a limit is told in the language of the picker', () => {
  const start = startOf('2026-03-01', 'date').locale('ger');
  expect(choose(start, {}, 'date', limits).format('dddd')).toBe('Sonntag');
});

test('the earliest day is offered whole, whatever time its owner gave', () => {
  const today = choose(startOf('2026-03-29', 'date'), {}, 'date', limits);
  expect(write(today, 'date')).toBe('2026-03-29');
});

test('formats may shorten the year to one letter', () => {
  expect(write(dayjs('2024-01-05 14:05'), 'date', 'Y-MM-DD HH:mm')).toBe('2024-01-05 14:05');
});
