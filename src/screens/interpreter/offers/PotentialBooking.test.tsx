/*
 * Runs the screen of offers against a simulated server, and checks what the interpreter sees and
 * which requests are sent. `show` prepares the data, opens the scene and waits for the first load;
 * the tests then tap and look at the logged requests and questions. Tests that answer an offer
 * also wait for `reloaded`, so that the load that follows the answer finishes inside the test.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { setUpInterpreter, pullToRefresh } from '../testing/interpreterSession';
import { PotentialBooking } from './PotentialBooking';

const session = setUpInterpreter();

/**
 * Keeps just the first booking and assigns it to translator 202, while the tests use 201 for the
 * interpreter. The added bookings are returned in the order of the arguments, so that tests can
 * destructure their ids.
 */
const show = async (...offers: Parameters<typeof session.addBooking>[0][]) => {
  session.server.data.bookings.length = 1;
  Object.assign(session.server.data.bookings[0], { status_id: 4, translator_id: 202 });
  const booked = offers.map((offer) => session.addBooking(offer));
  app.scenes.push({ key: 'subPotentialbooking' });
  await render(<PotentialBooking />, session.store);
  // Both conditions are needed: the fetching flag alone could also be off because the load hasn't
  // begun.
  await session.until(
    () =>
      session.requestLines('/potential').length && !session.state().bookings.isPotentialFetching,
  );
  return booked;
};
/**
 * Several tiles can have a button with the same name, so this takes the first one. It throws if
 * there is none.
 */
const press = (name: string) => fireEvent.press(screen.getAllByRole('button', { name })[0]);
/**
 * Gives a time in the format of `due`: at 10:00:00, `inMinutes(30)` returns today's date with
 * 10:30:00.
 */
const inMinutes = (minutes: number) =>
  dayjs().add(minutes, 'minutes').format('YYYY-MM-DD HH:mm:ss');

/** Waits for the reload after the interpreter has answered an offer. */
const reloaded = () =>
  session.until(
    () =>
      session.requestLines('/potential').length > 1 &&
      !session.state().bookings.isPotentialFetching,
  );

// `Config` is shared between the tests and one of them sets `SHOW_MISSED_BOOKINGS` to 'false', so
// these values are set again before each test.
beforeEach(() => {
  Object.assign(Config, { ENV: 'QMAPP', SHOW_MISSED_BOOKINGS: 'true', MULTIPLE_BOOKINGS: 'true' });
});

// Three days are 4320 minutes. The cases lie five minutes to either side: 4315 must cause one
// request for conflicts, 4325 none.
test.each([
  ['checks an offer within three days for conflicts before accepting it', 72 * 60 - 5, 1],
  ['accepts an offer more than three days ahead without checking for conflicts', 72 * 60 + 5, 0],
])('%s', async (_title, minutes, checks) => {
  const [{ id }] = await show({ due: inMinutes(minutes) });
  await press('Accept booking');
  // Wait for the acceptance before counting. Otherwise the case that expects no check could pass
  // just because the check hadn't been sent yet.
  await session.until(() => session.requestLines('/accept').length);
  expect(session.requestLines(`${id}/conflicts`)).toHaveLength(checks);
  await session.until(() => session.scenes().includes('translatorMyBooking'));
  await reloaded();
});

test('names the offer when it asks for confirmation, in case the list moved before the tap', async () => {
  await show({ due: '2039-01-03 10:00:00', type: 'phone' });
  await press('Accept booking');
  // Comparing the whole array also proves that exactly one question was asked.
  expect(session.questions).toEqual([
    expect.stringMatching(
      /^2039-01-03 10:00.*, Telephone, .*\n\nYou are about to accept this job$/,
    ),
  ]);
  await reloaded();
});

test('lists all sessions of a booking group before the interpreter accepts it', async () => {
  const group = { booking_group_id: 77, same_translator: true };
  const starts = ['2039-01-03 10:00', '2039-01-09 12:00'];
  await show(...starts.map((start) => ({ ...group, due: `${start}:00` })));
  await press('Accept booking');
  // The dash after the start ties the match to a time range, and both ranges must be in the first
  // question.
  for (const start of starts) expect(session.questions[0]).toContain(`${start}–`);
  await reloaded();
});

test('lets the interpreter choose one of several times before accepting an offer', async () => {
  const due = '2039-01-03 10:00:00';
  const later = { date: '2039-01-04', start_time: '13:00:00', end_time: '13:30:00' };
  await show({ due, time_slots: [later] });
  await press('Accept booking');
  expect(session.questions).toEqual([]);
  // The second radio button is the added slot, which is why the request must contain 2039-01-04
  // 13:00 and not the offer's own `due`.
  await fireEvent.press(screen.getAllByRole('radio')[1]);
  await press('Accept');
  await reloaded();
  expect(session.requests('/accept')[0].body).toMatchObject({ time_slot: '2039-01-04 13:00' });
});

test('updates the offered times while the interpreter is choosing one', async () => {
  const slot = { date: '2039-01-04', start_time: '13:00:00', end_time: '13:30:00' };
  const [{ id }] = await show({ due: '2039-01-03 10:00:00', time_slots: [slot] });
  await press('Accept booking');
  // 240 minutes from 13:00 end at 17:00, so a radio button with that time proves that the open
  // sheet shows the new duration.
  session.server.data.bookings.find((each) => each.id === id)!.duration = 240;
  await act(() => session.store.dispatch({ type: 'BOOKING_GET_POTENTIAL_BOOKING' }));
  await waitUntil(() => screen.queryByRole('radio', { name: /17:00/ }));
});

test('reserves a missed offer when the interpreter still wants the job', async () => {
  await show({ missed_by: [201] });
  // `getByText` throws if nothing matches, so this line is a check: the missed offer must not be
  // under the first tab.
  screen.getByText(/no available bookings/);
  await fireEvent.press(screen.getByRole('tab', { name: 'Elapsed' }));
  await press('I want this job');
  await reloaded();
  expect(session.requestLines('/reserve')).toHaveLength(1);
});

test('turns the availability switch off when the chosen hours are over', async () => {
  Config.AVAILABILITY = 'true';
  // The spy must be in place before `show`, because the screen starts its timer while it loads.
  const timers = jest.spyOn(globalThis, 'setTimeout');
  await show({});
  const box = () => screen.getByRole('switch');
  await session.until(() => box().props.accessibilityState.checked);
  // Change the profile on the server before the timer's callback runs: the callback reloads it,
  // and the switch follows the result.
  const samira = session.server.data.people.find(({ id }) => id === 201)!;
  Object.assign(samira.translator_data!, { available: false, available_until: null });
  // Recognises the timer by its length, more than 7 hours or 25,200,000 ms, and calls its callback
  // directly instead of waiting.
  const [end] = timers.mock.calls.find(([, wait]) => wait! > 7 * 3_600_000)!;
  await act(async () => end());
  await session.until(() => !box().props.accessibilityState.checked);
  timers.mockRestore();
});

test('shows an error instead of "no available bookings" if the missed bookings can\'t be loaded', async () => {
  session.server.fail('/missed', 500, {}, 1);
  await show({});
  await fireEvent.press(screen.getByRole('tab', { name: 'Elapsed' }));
  await session.until(() => screen.queryByRole('alert'));
  expect(screen.queryByText(/no available bookings/)).toBeNull();
});

test('shows immediate offers in their own section if the brand has no tab for missed bookings', async () => {
  Config.SHOW_MISSED_BOOKINGS = 'false';
  const [regular, immediate] = await show({}, { is_immediate: true, due: inMinutes(30) });
  const toggle = (name: RegExp) => fireEvent.press(screen.getByRole('button', { name }));
  const isShown = ({ id }: { id: number }) => !!screen.queryByText(`${id}`);
  // Without tabs no section is open at first, so neither offer is visible although both are
  // loaded.
  expect([regular, immediate].map(isShown)).toEqual([false, false]);
  await toggle(/Emergency Booking, 1/);
  expect([regular, immediate].map(isShown)).toEqual([false, true]);
  await toggle(/Standard Bookings, 1/);
  expect([regular, immediate].map(isShown)).toEqual([true, false]);
  // A second press on the open section closes it and opens no other.
  await toggle(/Standard Bookings, 1/);
  expect([regular, immediate].map(isShown)).toEqual([false, false]);
});

test('shows the cached offers without a connection', async () => {
  const [{ id }] = await show({});
  // Resetting and signing in again empties the list, so that the offer found later can't be left
  // over from the first load.
  await act(() => session.store.dispatch({ type: 'BOOKING_RESET' }));
  await act(() => session.signIn(201));
  expect(screen.queryByText(`${id}`)).toBeNull();
  session.server.fail('/potential', 0);
  await pullToRefresh();
  await session.until(() => session.state().bookings.potentialBookings.normal.length);
  screen.getByText(`${id}`);
  screen.getByText(/problem with your connection/);
});
