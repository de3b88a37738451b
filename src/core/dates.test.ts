import { setDateLocale } from './dateLocale';
import { agencyMoment, agencyNow, dayjs, daysOf } from './dates';

test.each([
  ['en', '1 March 2026'],
  ['sv', '1 mars 2026'],
  ['da', '1. marts 2026'],
  ['nor', '1. mars 2026'],
  ['ger', '1. März 2026'],
])('dates can be written in "%s"', (language, date) => {
  setDateLocale(language);
  expect(dayjs('2026-03-01').format('LL')).toBe(date);
});

test.each([
  ['2040-02-28', '2040-03-01 08:00:00', 3],
  ['2040-02-28', '2040-02-27', 0],
  ['2040-02-28', 'never', 0],
  ['', '2040-02-28', 0],
  ['2001-01-01', '9999-12-31 23:59:00', 5 * 366],
])('from "%s" until "%s" there are %i days', (from, until, count) => {
  const days = daysOf(from, until);
  expect(days).toHaveLength(count);
  // Of one without end, those about now.
  if (count > 3) expect(days[0].year()).toBe(dayjs().year() - 1);
});

test.each([
  ['2030-01-01T23:30:00Z', '2030-01-02 00:30'],
  ['2030-03-31T00:59:00Z', '2030-03-31 01:59'],
  ['2030-03-31T01:00:00Z', '2030-03-31 03:00'],
])('at %s the agency’s clock shows %s, also on a phone set to another zone', (moment, clock) => {
  jest.useFakeTimers({ now: new Date(moment) });
  expect(agencyNow().format('YYYY-MM-DD HH:mm')).toBe(clock);
  jest.useRealTimers();
});

test.each([
  ['2030-01-02 00:30:00', '2030-01-01T23:30:00.000Z'],
  ['2030-03-31 01:59:59', '2030-03-31T00:59:59.000Z'],
  ['2030-03-31 03:00:00', '2030-03-31T01:00:00.000Z'],
  ['2030-10-27 01:30:00', '2030-10-26T23:30:00.000Z'],
  ['2030-10-27 03:00:00', '2030-10-27T02:00:00.000Z'],
])('the agency’s clock shows %s at %s', (time, moment) => {
  expect(agencyMoment(time).toISOString()).toBe(moment);
  expect(agencyMoment(time).format('YYYY-MM-DD HH:mm:ss')).toBe(time);
});
