import { dayjs, setDateLocale } from './dates';

test.each([
  ['en', 'March'],
  ['sv', 'mars'],
  ['da', 'marts'],
  ['nor', 'mars'],
  ['ger', 'März'],
])('dates can be written in "%s"', (language, month) => {
  setDateLocale(language);
  expect(dayjs('2026-03-01').format('MMMM')).toBe(month);
});
