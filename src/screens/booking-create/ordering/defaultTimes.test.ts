import '@/store';
import { initialTimes, refreshDefaultTimes } from './defaultTimes';
import { createOrderForm, newOrder } from './newOrder';

const setClock = (day: number, hours: number, minutes: number) =>
  jest.setSystemTime(new Date(2030, 4, day, hours, minutes));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  ['10:00', '11:30', 90],
  ['23:30', '00:30', 60],
  ['00:30', '23:30', 23 * 60],
  ['10:00', '10:00', 0],
])('gives a copied booking from %s to %s a duration of %i minutes', (startTime, endTime, minutes) =>
  expect(initialTimes({ startTime, endTime }).duration).toBe(minutes),
);

test('sets a duration of one hour if only the start of a booking is copied', () =>
  expect(initialTimes({ startTime: new Date(2029, 0, 1, 23, 15) })).toMatchObject({
    startTime: '23:15',
    duration: 60,
  }));

test('moves the default start time of an order forward as time passes', () => {
  setClock(6, 13, 53);
  const form = createOrderForm(newOrder('normal'));
  expect(form.get().startTime).toBe('14:00');
  setClock(6, 13, 58);
  refreshDefaultTimes(form);
  expect(form.get().startTime).toBe('14:05');
});

test('keeps the default start time on a chosen day until that time has passed', () => {
  setClock(6, 13, 53);
  const form = createOrderForm(newOrder('normal'));
  form.set({ dueDate: '2030-05-07', isDayChosen: true });
  setClock(6, 13, 58);
  refreshDefaultTimes(form);
  expect(form.get()).toMatchObject({ dueDate: '2030-05-07', startTime: '14:00' });
  form.set({ dueDate: '2030-05-06' });
  refreshDefaultTimes(form);
  expect(form.get().startTime).toBe('14:05');
});

test('moves the default day of a series to tomorrow shortly before midnight', () => {
  setClock(6, 23, 50);
  const form = createOrderForm(newOrder('recurring'));
  expect(form.get().dueDate).toBe('2030-05-06');
  setClock(6, 23, 55);
  refreshDefaultTimes(form);
  expect(form.get()).toMatchObject({ dueDate: '2030-05-07', series: { endOnDate: '2030-05-07' } });
});

test('keeps the chosen end date of a series when its default start date changes', () => {
  setClock(6, 23, 50);
  const form = createOrderForm(newOrder('recurring'));
  form.set({ series: { ...form.get().series, endOnDate: '2030-05-09' } });
  setClock(6, 23, 55);
  refreshDefaultTimes(form);
  expect(form.get()).toMatchObject({ dueDate: '2030-05-07', series: { endOnDate: '2030-05-09' } });
});

test('keeps a chosen day in the past, and leaves its validation to the server', () => {
  setClock(6, 12, 0);
  const form = createOrderForm(newOrder('recurring', { dueDate: '2030-01-05' }));
  form.set({ series: { ...form.get().series, endOnDate: '2030-01-02' } });
  refreshDefaultTimes(form);
  expect(form.get()).toMatchObject({ dueDate: '2030-01-05', series: { endOnDate: '2030-01-02' } });
});
