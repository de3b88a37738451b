/*
 * Checks the life of an order form: its initial times, how they move with the clock, how a change
 * of kind alters the fields, and what request results. The tests start from `newOrder`, alter its
 * fields, and then read either the form or the output of `toOrderRequest`. Where the result
 * depends on the current time, the test fixes the clock first and restores the real one at its
 * end. The user details live in the global store, so a test that depends on default levels sets
 * them itself.
 */
import { AppStore } from '@/core/appStore';
import '@/store';
import type { User } from '@/store/user/records';
import {
  withClassification,
  matchesOrder,
  refreshDefaultTimes,
  newOrder,
  createOrderForm,
  toOrderRequest,
  withKind,
  type NewOrderFields,
} from './newOrder';

const language = { id: 3, name: 'Arabiska', language: 'Arabiska' };
/**
 * Lays the changes over a complete default order. A full result of `newOrder` can be passed as
 * well: it then replaces every default, including the language.
 */
const order = (changes: Partial<NewOrderFields>) =>
  toOrderRequest({ ...newOrder('normal', { language }), ...changes });

// An end before the start counts as the next day: 23:30 to 00:30 gives 60 minutes, not a negative
// number. Equal times give 0, which must survive as a copied duration instead of falling back to
// the default of 60.
test.each([
  ['10:00', '11:30', 90],
  ['23:30', '00:30', 60],
  ['00:30', '23:30', 23 * 60],
  ['10:00', '10:00', 0],
])('copies a booking from %s to %s with a duration of %i minutes', (start, end, minutes) => {
  const copy = { dueDate: '2030-05-06', startTime: start, endTime: end };
  const { startTime, endTime, duration } = order(newOrder('normal', copy));
  expect(duration).toBe(minutes);
  // The request holds both ends as `Date` objects, so their difference is in milliseconds.
  expect((Number(endTime) - Number(startTime)) / 60_000).toBe(minutes);
});

test('copies the day and start of a booking, with a default duration of an hour', () => {
  // The start is a `Date` on another day, 1 January 2029: only its clock time may be used, while
  // the day comes from `dueDate`. Without an end, no duration can be derived.
  const copy = { language, dueDate: '2030-05-06', startTime: new Date(2029, 0, 1, 23, 15) };
  expect(toOrderRequest(newOrder('normal', copy))).toMatchObject({
    date: '2030-05-06',
    time: '23:15:00',
    duration: 60,
  });
});

test('moves the default start of a series to tomorrow shortly before midnight', () => {
  // Five minutes to confirm lead to 23:55, already a multiple of five, so the default start is
  // still on 6 May.
  jest.useFakeTimers({ now: new Date(2030, 4, 6, 23, 50) });
  const form = createOrderForm(newOrder('recurring', { language }));
  expect(form.get().dueDate).toBe('2030-05-06');
  jest.setSystemTime(new Date(2030, 4, 6, 23, 55));
  // The next possible start is at midnight.
  expect(newOrder('recurring').dueDate).toBe('2030-05-07');
  // The day moves to 7 May. The series ended on 6 May, before its new first day, so `withDate` has
  // to move the end along.
  refreshDefaultTimes(form);
  expect(form.get()).toMatchObject({ dueDate: '2030-05-07', series: { endOnDate: '2030-05-07' } });
  // An end after the first day is the customer's choice. At 00:10 the earliest start is 00:15 on
  // the same day, so the date doesn't change and the series must stay as it is.
  form.set({ series: { ...form.get().series, endOnDate: '2030-05-09' } });
  jest.setSystemTime(new Date(2030, 4, 7, 0, 10));
  refreshDefaultTimes(form);
  expect(form.get()).toMatchObject({ dueDate: '2030-05-07', series: { endOnDate: '2030-05-09' } });
  jest.useRealTimers();
});

test('sets a date and a duration of an hour when a colleague’s emergency becomes a series', () => {
  const planned = newOrder('colleague', { language, dueDate: '2030-05-06' });
  // `withClassification` returns only the changed fields, so they are spread over the old ones.
  // Here the durations swap: `duration` becomes 0 and `otherDuration` 60. `withKind` then swaps
  // them back, which is why the series has 60 minutes again.
  const emergency = { ...planned, ...withClassification('emergency', planned) };
  const series = { ...emergency, ...withKind('recurring', emergency) };
  expect(toOrderRequest(series)).toMatchObject({
    is_immediate: false,
    start_on_date: '2030-05-06',
    end_on_date: '2030-05-06',
    duration: 60,
  });
});

test('matchesOrder ignores the time of an immediate order', () => {
  jest.useFakeTimers({ now: new Date(2030, 4, 6, 13, 53) });
  // With these times, day and time count as chosen. They are left out of the comparison only
  // because the order is immediate.
  const times = { dueDate: '2030-05-09', startTime: '10:00', endTime: '11:00' };
  const fields: NewOrderFields = {
    ...newOrder('colleague', { language, ...times }),
    classification: 'emergency',
  };
  const sent = toOrderRequest(fields);
  // A new request would now contain 13:58 instead of 13:53.
  jest.setSystemTime(new Date(2030, 4, 6, 13, 58));
  expect(matchesOrder(fields, sent)).toBe(true);
  expect(matchesOrder({ ...fields, duration: 15 }, sent)).toBe(false);
  jest.useRealTimers();
});

test('matchesOrder ignores changed default levels', () => {
  const set = (translator_levels_setting: number[]) => {
    const userDetails = { id: 101, customer_data: { translator_levels_setting } } as User;
    AppStore.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
  };
  set([2]);
  const fields = newOrder('normal', { language });
  const sent = toOrderRequest(fields);
  // The fields have no preferences of their own, so a new request takes the changed defaults. Its
  // levels must not count as an edit by the customer.
  set([2, 3]);
  expect(matchesOrder(fields, sent)).toBe(true);
  // Explicit preferences are compared, unlike defaults.
  const preferences = { genders: [], levelIds: [3] };
  expect(matchesOrder({ ...fields, preferences }, sent)).toBe(false);
});

test('moves the default start time on with the clock, unless the order is for another day', () => {
  jest.useFakeTimers({ now: new Date(2030, 4, 6, 13, 53) });
  const form = createOrderForm(newOrder('normal'));
  // At 13:53 the default start was 14:00: 13:58 rounded up. Another day is now chosen, but the
  // time is still a default.
  form.set({ dueDate: '2030-05-07', isDayChosen: true });
  jest.setSystemTime(new Date(2030, 4, 6, 13, 58));
  refreshDefaultTimes(form);
  expect(form.get()).toMatchObject({ dueDate: '2030-05-07', startTime: '14:00' });
  // Back on the current day, 14:00 is too early: 13:58 plus five minutes is 14:03, rounded up to
  // 14:05.
  form.set({ dueDate: '2030-05-06' });
  refreshDefaultTimes(form);
  expect(form.get().startTime).toBe('14:05');
  jest.useRealTimers();
});

test('keeps chosen dates in the past: the server validates them', () => {
  // A given `dueDate` counts as a chosen day, so the refresh must neither replace it nor correct
  // the end of the series, even though that lies before the start.
  const form = createOrderForm(newOrder('recurring', { language, dueDate: '2026-01-05' }));
  form.set({ series: { ...form.get().series, endOnDate: '2026-01-02' } });
  refreshDefaultTimes(form);
  expect(toOrderRequest(form.get())).toMatchObject({
    start_on_date: '2026-01-05',
    end_on_date: '2026-01-02',
  });
});

test('leaves out an alternative time that equals the booking’s own start', () => {
  const slots = ['2030-05-06', '2030-05-07'].map((date) => ({
    date,
    start_time: '10:00',
    end_time: '11:00',
  }));
  // The start has seconds and the slots don't, yet 10:00 must be recognised as the same time.
  // Slots are only sent while `showSuggestedTimes` is set.
  const times = { startTime: '10:00:00', time_slots: slots, showSuggestedTimes: true };
  expect(order({ ...times, dueDate: '2030-05-05' }).time_slots).toEqual(slots);
  // Day and time must both match: the slot at 10:00 on the following day stays.
  expect(order({ ...times, dueDate: '2030-05-06' }).time_slots).toEqual([slots[1]]);
});

test.each<[string, NewOrderFields['preferences'], string]>([
  ['sends no gender if none is selected', { genders: [], levelIds: [] }, ''],
  ['sends the selected gender', { genders: ['female'], levelIds: [] }, 'female'],
  ['sends no gender if both are selected', { genders: ['male', 'female'], levelIds: [3] }, ''],
])('%s', (_title, preferences, gender) => {
  // The levels are sent as selected, whatever happens to the gender. No row has null preferences,
  // hence the assertion.
  expect(order({ preferences })).toMatchObject({
    gender,
    translator_levels: preferences!.levelIds,
  });
});

test('sends countries_required only together with a country', () => {
  // The flag is set in the form, but without a selected country it has nothing to apply to and is
  // sent as 0.
  expect(order({ countries_required: 1 })).toMatchObject({ countries: [], countries_required: 0 });
  const selectedCountries = [{ id: 'SY', name: 'Syria' }];
  expect(order({ countries_required: 1, selectedCountries })).toMatchObject({
    countries: ['SY'],
    countries_required: 1,
  });
});
