import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import type { Booking } from '@/store/bookings/records';
import '@/store/testing/fastTimers';
import type { Booking as Kept } from '../../../../dev-server/seed/booking';
import { handleEvent } from '@/store/socketio';
import { setUpSession, until } from '@/store/testing/session';
import { BookingCounter } from './BookingCounter';

const session = setUpSession();
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();

beforeEach(async () => {
  alert.mockClear();
  await session.signIn(101);
});

const after = (seconds: number) => dayjs().add(seconds, 'seconds').format('YYYY-MM-DD HH:mm:ss');
const wait = async (seconds = 600, before = (_ordered: Kept) => {}) => {
  const due = after(seconds);
  const kept = session.addBooking({ is_immediate: true, due });
  const booking = { id: kept.id, due, language_name: 'Arabiska' } as Booking;
  before(kept);
  app.scenes.push({ key: 'subEmergencyBooking' }, { key: 'bookingCounter' });
  await render(<BookingCounter booking={booking} />, session.store);
  return kept;
};
/** The wait has asked how the booking stands. */
const looked = ({ id }: Kept, times = 1) =>
  act(() => until(() => session.requestLines(`/bookings/${id}`).length >= times));
const someone = { status_id: 2, translator_id: 201 };
const accept = (id: number) =>
  act(() => EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', { booking: { id } }));
const hear = handleEvent({ isCustomer: true, isTranslator: false });
const told = () => act(() => until(() => alert.mock.calls.length));
const counting = () => screen.queryByRole('timer') !== null;

test('only somebody who takes this booking ends the wait, and is shown', async () => {
  const kept = await wait();
  await looked(kept);
  await accept(kept.id + 1);
  await act(() => EventBus.emit('turnOffCounter', kept.id + 1));
  expect(counting()).toBe(true);

  Object.assign(kept, someone);
  await accept(kept.id);
  await told();
  expect(alert.mock.calls).toEqual([
    [get('BOOKING_ACCEPTED'), 'Samira Haddad', [{ text: get('OK') }]],
  ]);
  expect(counting()).toBe(false);
  await fireEvent.press(screen.getByRole('button', { name: get('OK') }));
  expect(app.scenes.map(({ key }) => key)).toEqual(['subEmergencyBooking', 'bookingDetails']);
});

test.each([
  ['nobody came', {}, 'APP_NAME'],
  ['somebody came unheard', someone, 'BOOKING_ACCEPTED'],
  ['the call is over already', { status_id: 4, translator_id: 201 }, 'BOOKING_ACCEPTED'],
])('when the time is up and %s, that is told once', async (_what, changes, title) => {
  Object.assign(await wait(1), changes);
  await told();
  expect(alert.mock.calls.map(([first]) => first)).toEqual([get(title)]);
});

/** What can be wrong with a look at the booking; some give what ends it. */
const troubles = {
  'comes late': (details: RegExp) => session.server.hold(details),
  'fails once': (details: RegExp) => session.server.fail(details, 500, {}, 1),
  'is older': (details: RegExp, { id }: Kept) =>
    session.server.fail(details, 200, { data: { booking: { id, status_id: 1 } } }, 1),
};
const miss = () => act(() => EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', {}));
/** When somebody accepts: the seconds that are left, and what makes the wait look, if it is there already. */
const moments = {
  'before the wait is there': [600, null],
  'and is heard': [600, accept],
  'while nothing is heard': [600, miss],
  'as the time is up': [1, () => {}],
} as const;

test.each(
  (Object.keys(troubles) as (keyof typeof troubles)[]).flatMap((what) =>
    (Object.keys(moments) as (keyof typeof moments)[]).map((when) => [when, what] as const),
  ),
)('who accepts %s is found, though a look %s', async (when, what) => {
  const [seconds, learn] = moments[when];
  let release = () => {};
  const meet = (kept: Kept) => {
    release = troubles[what](new RegExp(`GET .*/bookings/${kept.id}\\?`), kept) ?? release;
    Object.assign(kept, someone);
  };
  const kept = await wait(seconds, (ordered) => {
    // The agency's search goes on.
    ordered.due = after(600);
    if (!learn) meet(ordered);
  });
  if (learn) {
    await looked(kept);
    meet(kept);
    await learn(kept.id);
  }
  await act(() => new Promise((pass) => setTimeout(pass, 3000)));
  release();
  await told();
  expect(alert.mock.calls.map(([title]) => title)).toEqual([get('BOOKING_ACCEPTED')]);
  expect(screen.queryByText(get('FIND_INTERPRETER'))).toBeNull();
});

test('no end is told that couldn’t be checked, and the interpreter who came is', async () => {
  const kept = await wait(1);
  session.server.fail(`/bookings/${kept.id}`, 0, '', 3);
  Object.assign(kept, someone);
  await screen.findByText(get('NETWORK_ERROR'));
  expect([alert.mock.calls, screen.queryByText(get('BOOKING_EXPIRED'))]).toEqual([[], null]);
  await told();
  expect(alert.mock.calls.map(([title]) => title)).toEqual([get('BOOKING_ACCEPTED')]);
});

test('a phone whose clock is ahead ends no search that the back-end goes on with', async () => {
  const kept = await wait(1);
  kept.due = after(600);
  await looked(kept, 4);
  expect([alert.mock.calls, screen.queryByText(get('BOOKING_EXPIRED'))]).toEqual([[], null]);
  Object.assign(kept, someone);
  await told();
  expect(alert.mock.calls.map(([title]) => title)).toEqual([get('BOOKING_ACCEPTED')]);
});

test('who comes after the end was told takes its place', async () => {
  const kept = await wait(1);
  await told();
  screen.getByText(get('BOOKING_EXPIRED'));
  Object.assign(kept, someone);
  await accept(kept.id);
  await screen.findByText(/Samira Haddad/);
  expect(screen.queryByText(get('BOOKING_EXPIRED'))).toBeNull();
});

test.each([
  ['is heard', 600],
  ['is unheard until the time is up', 1],
])('that somebody else cancels the booking %s, and told as that', async (_when, seconds) => {
  const kept = await wait(seconds);
  kept.status_id = 5;
  if (seconds > 1) await act(() => hear('booking.cancelled', { booking: { id: kept.id } }));
  await told();
  expect(alert.mock.calls.map(([, text]) => text)).toEqual([get('BOOKING_CANCELLED')]);
  screen.getByText(get('BOOKING_CANCELLED'));
  expect(counting()).toBe(false);
});

test('who doesn’t want to wait any longer cancels', async () => {
  const kept = await wait();
  await fireEvent.press(screen.getByRole('button', { name: get('CANCEL') }));
  const [, question, answers] = alert.mock.calls[0];
  expect(question).toBe(get('CANCEL_BOOKING_CONFIRMATION'));
  await act(async () => {
    answers!.at(-1)!.onPress!();
    await until(() => kept.status_id === 5);
  });
  expect(app.scenes[1].key).toBe('customerMyBooking');
});
