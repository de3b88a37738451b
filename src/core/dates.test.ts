import { setDateLocale } from './dateLocale';
import { dayjs } from './dates';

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
