/*
 * Tests which values of a saved booking reach a new order through the clone screen. Helpers wait
 * for the controls they use, so a test can open the screen and act at once, whether loading
 * succeeds or fails. Some tests inspect the raw values given to the router, to see which keys are
 * present; others build an order from them with newOrder, to see dates, times and defaults after
 * conversion.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { addMinutes } from '@/core/clockTimes';
import { dayjs, dayOf } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { setUpSession } from '@/store/testing/session';
import { newOrder } from '../ordering/newOrder';
import { BookingClone } from './BookingClone';

const session = setUpSession({ user: 101 });
/**
 * Relative to the current day, so that the date stays in the future and isn't replaced by today.
 */
const nextWeek = dayOf(dayjs().add(7, 'days'));

/**
 * Returns without waiting for the details, because the screen may show a failure first. The
 * rendered booking lacks the saved details, so the screen has to load them.
 */
const open = async (saved: Parameters<typeof session.addBooking>[0]) => {
  const { id, type } = session.addBooking(saved);
  await render(<BookingClone booking={{ id, type, status_id: 1 } as Booking} />, session.store);
};
/**
 * Matches the start of the name, since the value of the detail follows its label.
 */
const checkBox = (name: TextKey) =>
  screen.findByRole('checkbox', { name: new RegExp(`^${get(name)}`) });
const toggle = async (name: TextKey) => fireEvent.press(await checkBox(name));

/** Starts the new order, and returns the values that it copies. */
const copyValues = async () => {
  // The button appears once the booking and its interpreters have loaded, so finding it also waits
  // for them.
  await fireEvent.press(await screen.findByRole('button', { name: get('CLONE') }));
  // Takes the scene off the list, so the next call can't read an earlier result.
  const { key, params } = app.scenes.pop()!;
  expect(key).toBe('createBookingFromClone');
  return params!.prefills;
};
const copyOrder = async () => newOrder('normal', await copyValues());

test('copies all details of a booking by default', async () => {
  await open({
    type: 'physical',
    reference: '4B',
    address: 'Nygatan 1',
    translator_level_ids: [2],
  });
  // The order wraps the reference in a list and keeps the levels as ids, unlike the values that
  // the screen passes.
  expect(await copyOrder()).toMatchObject({
    type: 'physical',
    reference: [{ reference: '4B' }],
    address: 'Nygatan 1',
    preferences: { levelIds: [2] },
  });
});

test('leaves out the address when a phone booking is copied', async () => {
  await open({ type: 'phone', address: 'Nygatan 1' });
  // The saved address has no row for a phone booking, so its key must be missing rather than
  // empty.
  expect(await copyValues()).not.toHaveProperty('address');
});

test('copies only the selected details of a booking', async () => {
  await open({ type: 'physical', address: 'Nygatan 1', city: 'Malmö' });
  // The first press deselects everything, as all details start selected.
  await toggle('SELECT_ALL');
  await toggle('ADDRESS');
  // An exact comparison: a leftover key, such as the city, would fail the test.
  expect(await copyValues()).toEqual({ address: 'Nygatan 1' });
  await toggle('SELECT_ALL');
  // With some details still deselected, the same box selects all again, including the city, which
  // wasn't pressed itself.
  expect(await checkBox('CITY')).toBeChecked();
});

test.each([
  ['keeps a date next week', nextWeek, nextWeek],
  ['replaces a past date by today', '2025-03-03', dayOf()],
])('%s when a booking is copied', async (_title, date, copied) => {
  await open({ due: `${date} 10:00:00` });
  expect((await copyOrder()).dueDate).toBe(copied);
});

// The cases lie on both sides of the 12-hour limit: 1 hour is calculated from start and end, while
// 13, 24 and 26 hours need the copied duration.
test.each([1, 13, 24, 26])('keeps the duration when a booking of %i h is copied', async (hours) => {
  await open({ due: `${nextWeek} 20:00:00`, duration: hours * 60 });
  expect(await copyOrder()).toMatchObject({ startTime: '20:00', duration: hours * 60 });
});

test('uses the default duration if the end time of a booking isn’t copied', async () => {
  await open({ due: `${nextWeek} 20:00:00`, duration: 120 });
  await toggle('END_TIME');
  // The order falls back to 60 minutes, not to the 120 of the booking.
  expect(await copyOrder()).toMatchObject({ startTime: '20:00', duration: 60 });
});

test('uses the default start time if only the end time of a booking is copied', async () => {
  await open({ due: `${nextWeek} 20:00:00`, duration: 120 });
  await toggle('START_TIME');
  const { startTime, duration } = await copyOrder();
  expect(startTime).toBe(newOrder('normal').startTime);
  // The default start depends on the current time, so the test checks the end that start and
  // duration add up to.
  expect(addMinutes(duration, startTime)).toBe('22:00');
});

test('copies the requested interpreter levels even if the list of levels can’t be loaded', async () => {
  // The list is emptied first, as the failing request wouldn't remove levels that are already in
  // the store.
  session.store.dispatch({ type: 'TRANSLATORS_SET_TRANSLATOR_LEVELS', data: [] });
  session.server.fail('/translator-levels', 500);
  await open({ translator_level_ids: [2] });
  expect((await copyOrder()).preferences!.levelIds).toEqual([2]);
});

test('offers a retry if the requested interpreters can’t be loaded', async () => {
  session.server.fail('/translators-all', 0, '', 1);
  await open({ specific_translator_ids: [201] });
  // The failure takes the place of the details, and the retry must bring them back with the
  // interpreter's name.
  await fireEvent.press(await screen.findByRole('button', { name: get('REFRESH') }));
  await screen.findByText('Samira Haddad');
  expect((await copyOrder()).specificTranslators).toMatchObject([{ id: 201 }]);
});
