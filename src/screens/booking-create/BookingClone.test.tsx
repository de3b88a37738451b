/*
 * Checks the clone screen against a simulated session: a test saves a booking, renders the screen
 * with a bare version of it, changes some check boxes and presses the clone button. The values
 * handed to the router are then compared directly or passed through newOrder, which shows what the
 * new order makes of them. The tests start signed in, and the scenes that the screen opens collect
 * in app.scenes.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { addMinutes } from '@/core/clockTimes';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { setUpSession } from '@/store/testing/session';
import { newOrder } from './ordering/newOrder';
import { BookingClone } from './BookingClone';

const session = setUpSession();
const today = dayjs().format('YYYY-MM-DD');
const nextWeek = dayjs().add(7, 'days').format('YYYY-MM-DD');

beforeEach(() => session.signIn(101));

/**
 * Passes just the id, type and status to the screen, so the other values must come from the full
 * booking that it loads. The question appears after the booking and its interpreters have loaded,
 * so a test that expects this loading to fail can't use this helper.
 */
const open = async (changes: Parameters<typeof session.addBooking>[0]) => {
  const { id, type } = session.addBooking(changes);
  await render(<BookingClone booking={{ id, type, status_id: 1 } as Booking} />, session.store);
  await screen.findByText(get('BOOKING_CLONE_QUESTIONS'));
};
/**
 * The accessible name is the label followed by the value, so the pattern matches only its start.
 */
const box = (name: TextKey) => screen.getByRole('checkbox', { name: new RegExp(`^${get(name)}`) });
const toggle = (name: TextKey) => fireEvent.press(box(name));
const clone = async () => {
  await fireEvent.press(screen.getByRole('button', { name: get('CLONE') }));
  // Removing the scene lets a test clone twice and read the latest values each time.
  const { key, params } = app.scenes.pop()!;
  expect(key).toBe('createBookingFromClone');
  return params!.prefills;
};

test('copies a booking that ends after midnight, with its requested interpreters', async () => {
  await open({
    due: `${nextWeek} 23:00:00`,
    duration: 120,
    specific_translator_ids: [201],
    reference: '4B',
  });
  await screen.findByText('Samira Haddad');
  // A phone booking has 14 details, and one more box selects them all.
  expect(screen.getAllByRole('checkbox')).toHaveLength(15);
  const prefills = await clone();
  expect(prefills).toMatchObject({
    dueDate: nextWeek,
    type: 'phone',
    gender: '',
    reference: '4B',
    specificTranslators: [{ id: 201 }],
  });
  expect(prefills).not.toHaveProperty('address');
  // The booking ends at 01:00, earlier on the clock than it starts, yet the order must last 120
  // minutes.
  expect(newOrder('normal', prefills)).toMatchObject({
    dueDate: nextWeek,
    startTime: '23:00',
    duration: 120,
  });
});

// Above 12 hours the duration itself is copied, while 1 hour follows from the start and end. After
// 24 hours the clock shows the start time again.
test.each([1, 13, 24, 26])('copies the duration of a booking (%i h)', async (hours) => {
  await open({ due: `${nextWeek} 20:00:00`, duration: hours * 60 });
  expect(newOrder('normal', await clone()).duration).toBe(hours * 60);
});

test('uses the default for a start or end that the user hasn’t selected to copy', async () => {
  await open({ due: `${nextWeek} 20:00:00`, duration: 120 });
  await toggle('END_TIME');
  const fresh = newOrder('normal');
  expect(newOrder('normal', await clone())).toMatchObject({
    startTime: '20:00',
    duration: fresh.duration,
  });
  // The end stays at 22:00 while the start falls back to its default, so the duration must fill
  // the time between them.
  await toggle('END_TIME');
  await toggle('START_TIME');
  const { startTime, duration } = newOrder('normal', await clone());
  expect([startTime, addMinutes(duration, startTime)]).toEqual([
    newOrder('normal').startTime,
    '22:00',
  ]);
});

test('copies requested interpreters and levels, also if their lists load late or fail', async () => {
  // With an empty list of levels and a failing request for it, the level can be copied only by its
  // id.
  session.store.dispatch({ type: 'TRANSLATORS_SET_TRANSLATOR_LEVELS', data: [] });
  session.server.fail('/translator-levels', 500);
  session.server.fail('/translators-all', 0, '', 1);
  const { id } = session.addBooking({ specific_translator_ids: [201], translator_level_ids: [2] });
  const listed = { id, type: 'phone', status_id: 1 } as Booking;
  await render(<BookingClone booking={listed} />, session.store);
  await fireEvent.press(await screen.findByRole('button', { name: get('REFRESH') }));
  await screen.findByText('Samira Haddad');
  const { preferences, specificTranslators } = newOrder('normal', await clone());
  expect([preferences!.levelIds, specificTranslators]).toMatchObject([[2], [{ id: 201 }]]);
});

test('copies only the selected details, and moves a past date to today', async () => {
  await open({ type: 'physical', due: '2025-03-03 10:00:00', address: 'Nygatan 1' });
  // Nothing is deselected yet, so this press deselects everything. The next two select the date
  // and address again.
  await toggle('SELECT_ALL');
  await toggle('DATE');
  await toggle('ADDRESS');
  expect(await clone()).toEqual({ dueDate: today, address: 'Nygatan 1' });
  await toggle('SELECT_ALL');
  expect(box('SELECT_ALL')).toBeChecked();
  // A physical booking adds address, city and instructions to the 14 details.
  expect(Object.keys(await clone())).toHaveLength(17);
});
