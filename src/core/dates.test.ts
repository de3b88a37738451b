import { runInThisContext } from 'node:vm';
import { winterHours } from './constants/app';
import { setDateLocale } from './dateLocale';
import { dayjs, daysOf, endOf } from './dates';

test.each([
  ['en', '1 March 2026'],
  ['sv', '1 mars 2026'],
  ['da', '1. marts 2026'],
  ['nor', '1. mars 2026'],
  ['ger', '1. März 2026'],
])('formats dates in the language "%s": %s', (language, date) => {
  setDateLocale(language);
  expect(dayjs('2026-03-01').format('LL')).toBe(date);
});

test.each([
  ['2040-02-28', '2040-03-01 08:00:00', 3],
  ['2040-02-28', '2040-02-27', 0],
  ['2040-02-28', 'never', 0],
  ['', '2040-02-28', 0],
  ['2001-01-01', '9999-12-31 23:59:00', 5 * 366],
])('for a period from "%s" to "%s", returns %i days', (from, until, count) => {
  const days = daysOf(from, until);
  expect(days).toHaveLength(count);
  // An endless period is limited to five years, starting with last year.
  if (count > 3) expect(days[0].year()).toBe(dayjs().year() - 1);
});

describe.each(['Europe/Stockholm', 'Europe/London', 'Asia/Tokyo'])('on a device in %s', (zone) => {
  // Set the time zone of the real process: in Jest, `process.env` is a copy, and changing its `TZ`
  // has no effect.
  const { env } = runInThisContext('process');
  const { TZ } = env;
  beforeAll(() => void (env.TZ = zone));
  afterAll(() => void (env.TZ = TZ));

  test.each([
    ['2030-01-01T23:30:00.000Z', '2030-01-02 00:30'],
    ['2030-03-31T00:59:00.000Z', '2030-03-31 01:59'],
    ['2030-03-31T01:00:00.000Z', '2030-03-31 03:00'],
    ['2030-10-26T23:30:00.000Z', '2030-10-27 01:30'],
    ['2030-10-27T01:00:00.000Z', '2030-10-27 02:00'],
  ])("shows the UTC time %s as the agency's local time %s", (moment, clock) => {
    jest.useFakeTimers({ now: new Date(moment) });
    const read = dayjs(moment, 'YYYY-MM-DD HH:mm:ss');
    for (const now of [dayjs(), dayjs(new Date()), dayjs(moment), read, dayjs(clock)]) {
      expect(now.format('YYYY-MM-DD HH:mm')).toBe(clock);
      expect(now.toDate().toISOString()).toBe(moment);
      expect(now.diff()).toBe(0);
    }
    jest.useRealTimers();
  });

  test('ignores daylight saving time when it adds or subtracts local times', () => {
    const night = dayjs('2030-03-30 22:00:00');
    expect(night.add(8, 'hours').format('HH:mm')).toBe('06:00');
    expect(night.diff('2030-04-02 22:00:00', 'days')).toBe(-3);
    expect(night.isBefore('2030-03-30 22:01:00')).toBe(true);
    // The clock is put forward from 02:00 to 03:00, so this time doesn't exist. It is shown
    // unchanged anyway.
    expect(dayjs('2030-03-31 02:30:00').format('HH:mm')).toBe('02:30');
  });

  test.each([
    ['2030-03-31 01:00:00', 120, '04:00'],
    ['2030-10-27 01:00:00', 180, '03:00'],
    ['2030-06-01 23:30:00', 60, '00:30'],
    ['2030-06-01 10:00:00', null, '10:00'],
  ])('ends a booking from %s with %s minutes at %s', (due, duration, end) => {
    expect(endOf({ due, duration }).format('HH:mm')).toBe(end);
  });
});

test.each(Object.keys(winterHours))("shows times in the agency's time zone %s", (zone) => {
  jest.isolateModules(() => {
    require('./config').Config.AGENCY_TIME_ZONE = zone;
    const there: typeof import('./dates') = require('./dates');
    const start = Date.now();
    for (let hour = 0; hour < 3 * 366 * 24; hour += 11) {
      const moment = new Date(start + hour * 3600_000);
      const clockIn = (timeZone: string) => moment.toLocaleString('sv', { timeZone });
      for (const time of [there.dayjs(moment), there.fromStockholm(clockIn('Europe/Stockholm'))])
        expect(time.format('YYYY-MM-DD HH:mm:ss')).toBe(clockIn(zone));
    }
  });
});
