import { act, fireEvent, screen } from '@testing-library/react-native';
import { come } from '@/components/testing/come';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { openInterpreter, pull } from '../testing/phone';
import { PotentialBooking } from './PotentialBooking';

const phone = openInterpreter();

/** Opens the list with nothing on it but these offers. */
const show = async (...offers: Parameters<typeof phone.book>[0][]) => {
  phone.agency.data.bookings.length = 1;
  Object.assign(phone.agency.data.bookings[0], { status_id: 4, translator_id: 202 });
  const booked = offers.map((offer) => phone.book(offer));
  app.scenes.push({ key: 'subPotentialbooking' });
  await render(<PotentialBooking />, phone.store);
  await phone.until(
    () => phone.requests('/potential').length && !phone.state().bookings.isPotentialFetching,
  );
  return booked;
};
const press = (name: string) => fireEvent.press(screen.getAllByRole('button', { name })[0]);
const inMinutes = (minutes: number) =>
  dayjs().add(minutes, 'minutes').format('YYYY-MM-DD HH:mm:ss');

/** After a decision the list is loaded anew. */
const reloaded = () =>
  phone.until(
    () => phone.requests('/potential').length > 1 && !phone.state().bookings.isPotentialFetching,
  );

beforeEach(() => {
  Object.assign(Config, { ENV: 'QMAPP', SHOW_MISSED_BOOKINGS: 'true', MULTIPLE_BOOKINGS: 'true' });
});

test.each([
  ['soon is compared with the other jobs first', 72 * 60 - 5, 1],
  ['in more than three days is not', 72 * 60 + 5, 0],
])('an offer that starts %s', async (_when, minutes, checks) => {
  const [{ id }] = await show({ due: inMinutes(minutes) });
  await press('Accept booking');
  await phone.until(() => phone.requests('/accept').length);
  expect(phone.questions).toEqual(['You are about to accept this job']);
  expect(phone.requests(`${id}/conflicts`)).toHaveLength(checks);
  await phone.until(() => phone.scenes().includes('translatorMyBooking'));
  await reloaded();
});

test('of several times one is chosen first', async () => {
  const due = '2039-01-03 10:00:00';
  const later = { date: '2039-01-04', start_time: '13:00:00', end_time: '13:30:00' };
  await show({ due, time_slots: [later] });
  await press('Accept booking');
  expect(phone.questions).toEqual([]);
  await fireEvent.press(screen.getAllByRole('radio')[1]);
  await press('Accept');
  await reloaded();
  expect(phone.asked('/accept')[0].body).toMatchObject({ time_slot: '2039-01-04 13:00' });
});

test('whoever chooses a time sees how long it takes by now', async () => {
  const slot = { date: '2039-01-04', start_time: '13:00:00', end_time: '13:30:00' };
  const [{ id }] = await show({ due: '2039-01-03 10:00:00', time_slots: [slot] });
  await press('Accept booking');
  phone.agency.data.bookings.find((each) => each.id === id)!.duration = 240;
  await act(() => phone.store.dispatch({ type: 'BOOKING_GET_POTENTIAL_BOOKING' }));
  await come(() => screen.queryByRole('radio', { name: /17:00/ }));
});

test('what was missed can still be asked for', async () => {
  await show({ missed_by: [201] });
  screen.getByText(/no available bookings/);
  await fireEvent.press(screen.getByRole('tab', { name: 'Elapsed' }));
  await press('I want this job');
  await reloaded();
  expect(phone.requests('/reserve')).toHaveLength(1);
});

test('whoever was available for some hours is shown as it is when those are over', async () => {
  Config.AVAILABILITY = 'true';
  const timers = jest.spyOn(globalThis, 'setTimeout');
  await show({});
  const box = () => screen.getByRole('switch');
  await phone.until(() => box().props.accessibilityState.checked);
  const samira = phone.agency.data.people.find(({ id }) => id === 201)!;
  Object.assign(samira.translator_data!, { available: false, available_until: null });
  const [end] = timers.mock.calls.find(([, wait]) => wait! > 7 * 3_600_000)!;
  await act(async () => end());
  await phone.until(() => !box().props.accessibilityState.checked);
  timers.mockRestore();
});

test('where nobody could say what was missed, nothing is claimed of it', async () => {
  phone.agency.fail('/missed', 500, {}, 1);
  await show({});
  await fireEvent.press(screen.getByRole('tab', { name: 'Elapsed' }));
  await phone.until(() => screen.queryByRole('alert'));
  expect(screen.queryByText(/no available bookings/)).toBeNull();
});

test('without missed bookings, the immediate ones stand in a section of their own', async () => {
  Config.SHOW_MISSED_BOOKINGS = 'false';
  const [regular, immediate] = await show({}, { is_immediate: true, due: inMinutes(30) });
  const toggle = (name: RegExp) => fireEvent.press(screen.getByRole('button', { name }));
  const isShown = ({ id }: { id: number }) => !!screen.queryByText(`${id}`);
  expect([regular, immediate].map(isShown)).toEqual([false, false]);
  await toggle(/Emergency Booking, 1/);
  expect([regular, immediate].map(isShown)).toEqual([false, true]);
  await toggle(/Standard Bookings, 1/);
  expect([regular, immediate].map(isShown)).toEqual([true, false]);
  await toggle(/Standard Bookings, 1/);
  expect([regular, immediate].map(isShown)).toEqual([false, false]);
});

test('without a connection, what the device has kept can be read', async () => {
  const [{ id }] = await show({});
  await act(() => phone.store.dispatch({ type: 'BOOKING_RESET' }));
  await act(() => phone.signIn(201));
  expect(screen.queryByText(`${id}`)).toBeNull();
  phone.agency.fail('/potential', 0);
  await pull();
  await phone.until(() => phone.state().bookings.potentialBookings.normal.length);
  screen.getByText(`${id}`);
  screen.getByText(/problem with your connection/);
});
