import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { minutesFromNow, formatDateTime } from '../../../../dev-server/clock';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import {
  actions,
  KARIN,
  waitForMessage,
  open,
  pressIn,
  SAMIRA,
  scenes,
  seen,
  session,
  state,
  YUSUF,
} from './testing/interpreter';

const { cancelBooking, rejectBooking, reserveBooking, unReserveBooking } = actions;
const rejectPlanned = (booking: Booking) => actions.rejectPlannedBooking({ booking });

const due = '2039-01-03 10:00:00';
const planned = { status_id: 15, planned_translator_id: SAMIRA };
const assigned = { status_id: 2, translator_id: SAMIRA };
const missed = { missed_by: [SAMIRA] };
const reserved = { ...missed, reserved_by: [SAMIRA] };

const messageAbout = ({ id }: { id: number }, notificationType: string, label: string) => ({
  notificationType,
  label,
  bookingIds: [id],
});

test.each([
  ['an offer', {}, rejectBooking, 'DENY_MESSAGE', '/reject'],
  ['a planned job', planned, rejectPlanned, 'SUCCESS', '/reject-planning'],
] as const)(
  'rejects %s, and removes it from the calendars only after a success',
  async (_what, changes, reject, notice, path) => {
    const booking = session.addBooking(changes);
    const isRemoved = () => session.store.types().includes('CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING');
    open('bookingDetails', seen(booking));
    session.server.fail(path, 500, { message: 'Not now' }, 1);
    session.store.dispatch(reject(seen(booking)));
    expect(await waitForMessage()).toMatchObject(messageAbout(booking, 'warning', 'Not now'));
    expect([isRemoved(), state().loading]).toEqual([false, false]);

    app.scenes.pop();
    session.store.dispatch(reject(seen(booking)));
    expect(await waitForMessage()).toMatchObject(messageAbout(booking, 'success', get(notice)));
    expect([isRemoved(), scenes()]).toEqual([true, ['notificationModal']]);
  },
);

test.each([
  ['an acceptance', actions.acceptBooking, 'INTERNET_PROBLEM_ACCEPT_BOOKING'],
  ['the Accept button', actions.getBookingsConflictWithBooking, 'INTERNET_PROBLEM_ACCEPT_BOOKING'],
  ['a cancellation', cancelBooking, 'INTERNET_PROBLEM_CANCEL_BOOKING'],
  ['a rejection', rejectBooking, 'NETWORK_ERROR'],
] as const)('says what has failed when the device is offline: %s', async (_what, decide, text) => {
  mockDevice.connected = false;
  session.store.dispatch(decide(seen(session.addBooking())));
  const { label } = await waitForMessage();
  mockDevice.connected = true;
  expect(label).toBe(get(text));
});

test('keeps the list open when a planned job is rejected in it', async () => {
  open('subPlannedBookings');
  session.store.dispatch(rejectPlanned(seen(session.addBooking(planned))));
  expect((await waitForMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['subPlannedBookings', 'notificationModal']);
});

test.each([
  ['cancels a booking for a customer', KARIN, '/cancel', ['bookingDetails']],
  ['withdraws an interpreter from a booking, and closes its details', SAMIRA, '/withdraw', []],
])('%s', async (_what, id, path, openScenes) => {
  await session.signIn(id);
  const booking = session.addBooking({ ...assigned, due });
  open('bookingDetails', seen(booking));
  const cancel = cancelBooking({ ...seen(booking), emails: ['anna@example.com'] });
  session.store.dispatch(cancel);
  session.store.dispatch(cancel);
  expect(await waitForMessage()).toMatchObject(
    messageAbout(booking, 'success', get('BOOKING_CANCELLED')),
  );
  expect(scenes()).toEqual([...openScenes, 'notificationModal']);
  expect(session.requestLines(path)).toHaveLength(1);
  expect(session.store.types()).toContain('UPDATE_CALENDER_EVENTS');
  if (id === KARIN) expect(session.server.data.mails.at(-1)!.to).toBe('anna@example.com');
});

test.each([
  ['a rejection', SAMIRA, {}, rejectBooking, '/reject', 'DENY_MESSAGE'],
  ['the rejection of a missed offer', SAMIRA, missed, rejectBooking, '/reject', 'DENY_MESSAGE'],
  ['the rejection of a planned job', SAMIRA, planned, rejectPlanned, '/reject-planning', 'SUCCESS'],
  ['a reservation', SAMIRA, missed, reserveBooking, '/reserve', 'RERSERVED_MESSAGE'],
  [
    'the end of a reservation',
    SAMIRA,
    reserved,
    unReserveBooking,
    '/unreserve',
    'UNRESERVED_MESSAGE',
  ],
  ['a withdrawal', SAMIRA, assigned, cancelBooking, '/withdraw', 'BOOKING_CANCELLED'],
  ['a cancellation', KARIN, {}, cancelBooking, '/cancel', 'BOOKING_CANCELLED'],
])('reports %s as successful although its response was lost', async (...row) => {
  const [_what, id, changes, decide, path, notice] = row;
  await session.signIn(id);
  const booking = session.addBooking({ customer_id: KARIN, due, ...changes });
  session.server.dropResponses(path, 1);
  session.store.dispatch(decide(seen(booking)));
  expect(await waitForMessage()).toMatchObject(messageAbout(booking, 'success', get(notice)));
});

/** The app remembers by id which changes of a booking it has shown: use a new id in each test. */
let lastId = 7000;

const decisions = [
  ['cancels a booking', KARIN, assigned, cancelBooking],
  ['withdraws from a job', SAMIRA, assigned, cancelBooking],
  ['rejects an offer', SAMIRA, {}, rejectBooking],
  ['rejects a planned job', SAMIRA, planned, rejectPlanned],
  ['reserves an offer', SAMIRA, missed, reserveBooking],
] as const;

test.each(decisions)(
  'shows a warning the first time if the booking was moved before the user %s',
  async (_what, id, changes, decide) => {
    await session.signIn(id);
    const booking = session.addBooking({ id: ++lastId, due, ...changes });
    const shown = seen(booking);
    booking.due = '2039-01-03 18:00:00';
    const before = { ...booking };
    session.store.dispatch(decide(shown));
    expect((await waitForMessage()).label).toContain('2039-01-03 18:00');
    expect(booking).toEqual(before);
    expect(session.requestLines('POST')).toEqual([]);
    app.scenes.pop();
    session.store.dispatch(decide(shown));
    expect((await waitForMessage()).notificationType).toBe('success');
    expect(session.requestLines('POST')).toHaveLength(1);
  },
);

test.each(decisions)(
  '%s at the second attempt although the booking can’t be loaded',
  async (_what, id, changes, decide) => {
    await session.signIn(id);
    const booking = session.addBooking({ id: ++lastId, due, ...changes });
    session.server.fail(new RegExp(`GET .*/bookings/${booking.id}\\?`), 500);
    session.store.dispatch(decide(seen(booking)));
    expect((await waitForMessage()).label).toBe(get('UNCHECKED_FOR_CHANGES'));
    expect(session.requestLines('POST')).toEqual([]);
    app.scenes.pop();
    session.store.dispatch(decide(seen(booking)));
    expect((await waitForMessage()).notificationType).toBe('success');
    expect(session.requestLines('POST')).toHaveLength(1);
  },
);

test.each([
  ['read a conveyed message', actions.startConvey],
  [
    'confirm a session time',
    (booking: Booking) => actions.getCosting({ booking, isTimeAgreed: true }),
  ],
])('never lets interpreters %s while the booking can’t be loaded', async (_what, decide) => {
  const booking = session.addBooking({ id: ++lastId, due, ...assigned });
  session.server.fail(new RegExp(`GET .*/bookings/${booking.id}\\?`), 500, { message: 'Not now' });
  for (const _attempt of [1, 2]) {
    session.store.dispatch(decide(seen(booking)));
    expect((await waitForMessage()).label).toBe('Not now');
    app.scenes.pop();
  }
});

test("shows the booking's current start instead of cancelling it if the user saw another one", async () => {
  await session.signIn(KARIN);
  const booking = session.addBooking({ id: ++lastId, due: '2039-01-03 18:00:00', ...assigned });
  for (const shownDue of [due, '2039-01-03 20:00:00']) {
    session.store.dispatch(cancelBooking({ ...seen(booking), due: shownDue }));
    expect((await waitForMessage()).label).toContain('2039-01-03 18:00');
    app.scenes.pop();
  }
  expect(session.requestLines('POST')).toEqual([]);
});

test.each([
  ['accept', 'cancelled', { ...assigned, status_id: 5 }, actions.acceptBooking],
  ['reject', 'accepted by others', { ...assigned, translator_id: YUSUF }, rejectBooking],
  ['reject', 'assigned to them', assigned, rejectPlanned],
])('shows a warning if interpreters %s a booking that was %s', async (...row) => {
  const [_action, _what, changes, decide] = row;
  session.store.dispatch(decide(seen(session.addBooking(changes))));
  expect((await waitForMessage()).notificationType).toBe('warning');
});

test('withdraws no reservation if the job was assigned to the interpreter meanwhile', async () => {
  const job = session.addBooking(reserved);
  const shown = { ...seen(job), status_id: job.status_id };
  session.server.advance(job.id, 'assigned', SAMIRA);
  session.store.dispatch(unReserveBooking(shown));
  expect((await waitForMessage()).label).toContain(
    get('BOOKING_ASSIGNED_TITLE', { number: job.id }),
  );
  expect(session.requestLines('/unreserve')).toEqual([]);
});

test('tells the customer that an interpreter has accepted meanwhile, instead of cancelling the booking', async () => {
  await session.signIn(KARIN);
  const booking = session.addBooking({ id: ++lastId, due, customer_id: KARIN });
  const shown = { ...seen(booking), status_id: booking.status_id };
  session.server.advance(booking.id, 'assigned', SAMIRA);
  session.store.dispatch(cancelBooking(shown));
  expect((await waitForMessage()).label).toContain(
    get('BOOKING_ACCEPTED_TITLE', { number: booking.id }),
  );
  expect(booking.status_id).toBe(2);
  app.scenes.pop();
  session.store.dispatch(cancelBooking(shown));
  expect((await waitForMessage()).notificationType).toBe('success');
});

// Returns a start at which it is already too late to cancel: less than 24 hours from now.
const soon = () => formatDateTime(minutesFromNow(180));

test('offers to call the agency if it is too late to cancel a booking', async () => {
  Config.SMSNUMBER = '031-390 06 05';
  session.store.dispatch(cancelBooking(seen(session.addBooking({ ...assigned, due: soon() }))));
  const refusal = await waitForMessage();
  expect(refusal.label).toContain('inom 24 timmar');
  pressIn(get('CALL_NOW'), refusal);
  pressIn(get('OK'), refusal);
  expect(app.scenes).toEqual([]);
});

test("tells employed interpreters why they can't cancel a booking", async () => {
  await session.signIn(YUSUF);
  const job = session.addBooking({ ...assigned, translator_id: YUSUF, due: soon() });
  session.store.dispatch(cancelBooking(seen(job)));
  expect(await waitForMessage()).toMatchObject({
    title: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_TITLE'),
    label: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_MESSAGE'),
  });
});

test("clears a booking's late-cancellation rules when those of another booking are requested", async () => {
  session.store.dispatch(actions.getBookingLcr(session.addBooking().id));
  await until(() => state().lateCanelationRules);
  session.server.fail('/invoice-lcr', 500);
  session.store.dispatch(actions.getBookingLcr(session.addBooking().id));
  expect(state().lateCanelationRules).toBeNull();
});

test('withdraws from a job although the server doesn’t send who has it', async () => {
  const job = session.addBooking({ ...assigned, due });
  const booking = { ...(await BookingApi.getBookingById(job.id)), assigned_translator: null };
  session.server.respond(`/bookings/${job.id}?`, { data: { booking } });
  session.store.dispatch(cancelBooking(booking));
  expect((await waitForMessage()).notificationType).toBe('success');
  expect(job.translator_id).toBeNull();
});
