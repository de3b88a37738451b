/*
 * Checks how form fields turn into an order: durations, days, gender and countries. Most cases lay
 * a few changes over a new order and look at the data that orderOf returns. The series test also
 * runs a live form against a fake clock.
 */
import { createForm } from '../parts/formRecord';
import { keepUp, newOrder, type OrderFields } from './fields';
import { durationOf, orderOf } from './order';

const language = { id: 3, name: 'Arabiska', language: 'Arabiska' };
const tenant = { default_to_language_id: 72 };
const order = (changes: Partial<OrderFields>) =>
  orderOf({ ...newOrder('normal', { language }), ...changes }, tenant).data;

// An end before the start wraps past midnight, so 23:30 to 00:30 is 60 minutes, while 00:30 to
// 23:30 stays within one day at 1380.
test.each([
  ['10:00', '11:30', 90],
  ['23:30', '00:30', 60],
  ['00:30', '23:30', 23 * 60],
  ['10:00', '10:00', 0],
])('from %s to %s it lasts %i minutes, never a day more', (start, end, minutes) => {
  const times = { selectedDueTime: start, selectedEndTime: end };
  expect(durationOf({ ...newOrder('normal'), ...times })).toBe(minutes);
  const { startTime, endTime } = order({ selectedDueDate: '2030-05-06', ...times });
  expect((Number(endTime) - Number(startTime)) / 60_000).toBe(minutes);
});

test('an order after another booking lies on its own day, and lasts an hour unless it is said', () => {
  // The start carries a day in 2029, of which only the clock time 23:15 may be used; dueDate sets
  // the day.
  const copy = { language, dueDate: '2030-05-06', startTime: new Date(2029, 0, 1, 23, 15) };
  expect(orderOf(newOrder('normal', copy), tenant).data).toMatchObject({
    date: '2030-05-06',
    time: '23:15:00',
    duration: 60,
  });
});

test('a series begins today, and minutes before midnight tomorrow, also when it was left open', () => {
  // The clock has to be faked before the form is created, as newOrder reads it. At 23:50 the next
  // start is 23:55, still on the same day.
  jest.useFakeTimers({ now: new Date(2030, 4, 6, 23, 50) });
  const form = createForm(newOrder('recurring', { language }));
  expect(form.get().series.startOnDate).toBe('2030-05-06');
  form.set({ series: { ...form.get().series, endOnDate: '2030-05-09' } });
  // Now nine minutes are added, giving 00:04, and rounding down to five gives 00:00 on the 7th.
  // The series therefore starts a day later, while its end on the 9th is late enough to stay.
  jest.setSystemTime(new Date(2030, 4, 6, 23, 55));
  const days = { startOnDate: '2030-05-07', endOnDate: '2030-05-09' };
  // The next time that can be had is at midnight.
  expect(newOrder('recurring').series.startOnDate).toBe(days.startOnDate);
  keepUp(form);
  expect(form.get().series).toMatchObject(days);
  // After midnight the 7th is today, so a further keepUp must not move the series again.
  jest.setSystemTime(new Date(2030, 4, 7, 0, 10));
  keepUp(form);
  expect(form.get().series).toMatchObject(days);
  jest.useRealTimers();
});

// Both genders together count as no wish and give an empty gender. Only choices with an id are
// levels, so the third row sends just 3.
test.each([
  [[], ''],
  [[{ code: 'female' }], 'female'],
  [[{ code: 'male' }, { code: 'female' }, { code: 'court', id: 3 }], ''],
])('of %j the gender is "%s"', (selectedTranslatorLevels, gender) => {
  const { translator_levels, ...data } = order({ selectedTranslatorLevels });
  expect([data.gender, translator_levels]).toEqual([
    gender,
    selectedTranslatorLevels.flatMap((choice) => ('id' in choice ? [choice.id] : [])),
  ]);
});

test('how much a country matters is said only with a country', () => {
  expect(order({ countries_required: 1 })).toMatchObject({ countries: [], countries_required: 0 });
  const selectedCountries = [{ id: 'SY', name: 'Syria' }];
  expect(order({ countries_required: 1, selectedCountries })).toMatchObject({
    countries: ['SY'],
    countries_required: 1,
  });
});
