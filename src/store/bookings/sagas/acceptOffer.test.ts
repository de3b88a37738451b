import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { Booking as ServerBooking } from '../../../../dev-server/seed/booking';
import { until } from '../../testing/session';
import { BookingApi } from '../services';
import { chooseSlot } from '../slots';
import {
  actions,
  waitForMessage,
  open,
  waitForScene,
  pressIn,
  SAMIRA,
  scenes,
  seen,
  session,
  state,
  YUSUF,
} from './testing/interpreter';

const { acceptBooking, getBookingsConflictWithBooking } = actions;

const due = '2039-01-05 19:00:00';
const addJob = (changes = {}) =>
  session.addBooking({ due, status_id: 2, translator_id: SAMIRA, ...changes });
const question = () => waitForScene('conflictedBookingConfirmationModal');
const idsOf = (listed: { id: number }[]) => listed.map(({ id }) => id);

const agree = async () => {
  const { booking, conflictedBookings: conflicts } = await question();
  session.store.dispatch(acceptBooking({ ...booking, withdraw_other_bookings: true, conflicts }));
};

test.each([
  ['the details', ['dashboard', 'bookingDetails'], ['dashboard', 'translatorMyBooking'], true],
  [
    'the question about conflicts',
    ['dashboard', 'subBookingDetails', 'conflictedBookingConfirmationModal'],
    ['dashboard', 'translatorMyBooking'],
    true,
  ],
  [
    'the question about conflicts above the details of a notification',
    ['dashboard', 'bookingDetailsModal', 'conflictedBookingConfirmationModal'],
    ['dashboard', 'translatorMyBooking'],
    true,
  ],
  [
    'the question about a group',
    ['dashboard', 'subBookingDetails', 'multiBookingConfirmationModal'],
    ['dashboard', 'multiBookingConfirmationModal'],
    false,
  ],
  [
    'the list of offers',
    ['subPotentialbooking'],
    ['subPotentialbooking', 'translatorMyBooking'],
    false,
  ],
  ['another screen, which stays open', ['contactForm'], ['contactForm'], false],
  [
    'a message above a video meeting, which goes on',
    ['jitsi', 'conflictedBookingConfirmationModal'],
    ['jitsi'],
    false,
  ],
] as const)(
  'accepts an offer only once after a double tap in %s',
  async (_where, from, to, isRoute) => {
    const offer = session.addBooking({ message_to_translator: 'Ring receptionen.' });
    for (const scene of from) open(scene, seen(offer));
    const accept = getBookingsConflictWithBooking(seen(offer));
    session.store.dispatch(accept);
    session.store.dispatch(accept);
    expect(await waitForMessage()).toMatchObject({
      notificationType: 'success',
      label: `${get('BOOKING_ACCEPTED')}\n\nRing receptionen.`,
      bookingIds: [offer.id],
    });
    expect(scenes()).toEqual([...to, 'notificationModal']);
    expect(session.store.types().includes('ROUTE_CHANGE')).toBe(isRoute);
    expect(session.requestLines('/accept')).toHaveLength(1);
    await until(() => state().myBookings.normal.some(({ id }) => id === offer.id));
    // The Accept button stays disabled from the check for conflicts to the end of the acceptance.
    const spinner = session.store.dispatched.filter(
      ({ type }) => type === 'BOOKING_SET_IS_POTENTIAL_LOADING',
    );
    expect(spinner.map(({ payload }) => payload)).toEqual([true, true, false]);
  },
);

test('asks before it withdraws from a job that conflicts with the offer', async () => {
  const [offer, job] = [session.addBooking({ due }), addJob()];
  session.store.dispatch(getBookingsConflictWithBooking(seen(offer)));
  await until(() => app.scenes.length);
  const { key, params } = app.scenes[0];
  expect([key, params!.booking]).toEqual(['conflictedBookingConfirmationModal', seen(offer)]);
  expect(params!.conflictedBookings).toMatchObject([{ id: job.id }]);
  expect([state().isPotentialLoading, session.requestLines('/accept').length]).toEqual([false, 0]);

  await agree();
  expect((await waitForMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['translatorMyBooking', 'notificationModal']);
  expect([offer.translator_id, job.translator_id]).toEqual([SAMIRA, null]);
  expect(session.store.dispatched).toContainEqual({
    type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR',
    payload: job.id,
  });
});

test('removes a filter that would hide the accepted job in the list', async () => {
  session.store.dispatch({
    type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE',
    payload: { bookingTypes: ['convey'] },
  });
  const offer = session.addBooking();
  session.store.dispatch(acceptBooking(seen(offer)));
  await until(() => state().myBookings.normal.some(({ id }) => id === offer.id));
});

test('shows the changes before it accepts an offer that was moved meanwhile', async () => {
  const offer = session.addBooking();
  const shown = seen(offer);
  offer.due = due;
  // Open the dialog about conflicting jobs. The app must close it, because it shows the old time.
  open('conflictedBookingConfirmationModal', shown);
  session.store.dispatch(acceptBooking({ ...shown, withdraw_other_bookings: true }));
  await waitForScene('editedBookingModal');
  const [{ params }, ...others] = app.scenes;
  expect([params!.changes.due.to, others]).toEqual(['2039-01-05 19:00', []]);
  expect([session.requestLines('/accept'), offer.translator_id]).toEqual([[], null]);

  session.store.dispatch(acceptBooking(params!.booking));
  expect((await waitForMessage()).notificationType).toBe('success');
});

test.each([
  ['and how to give it back', SAMIRA, 3, true],
  ['without a way to give it back for employed interpreters', YUSUF, 66, false],
])(
  'says that the customer has rescheduled the accepted job, %s',
  async (_what, id, from_language_id, isFree) => {
    await session.signIn(id);
    const offer = session.addBooking({
      from_language_id,
      message_to_translator: 'Ring receptionen.',
    });
    const release = session.server.hold('/accept');
    session.store.dispatch(acceptBooking(seen(offer)));
    await until(() => session.requestLines('/accept').length);
    offer.due = due;
    release();
    const { notificationType, label } = await waitForMessage();
    expect([notificationType, offer.translator_id]).toEqual(['success', id]);
    const changed = get('CHANGED_BY_CUSTOMER', {
      what: `${get('DATE_AND_TIME')}: 2039-01-05 19:00`,
    });
    const hint = get('CAN_BE_GIVEN_BACK', { list: 'My Bookings' });
    const lines = [changed, isFree && hint, 'Ring receptionen.'];
    expect(label).toBe([get('BOOKING_ACCEPTED'), ...lines].filter(Boolean).join('\n\n'));
  },
);

test('shows the changes before accepting an offer if another session of its group was moved', async () => {
  Config.MULTIPLE_BOOKINGS = 'true';
  const group = { booking_group_id: 77, same_translator: true };
  const [first, second] = [session.addBooking(group), session.addBooking({ ...group, due })];
  const shown = await BookingApi.getBookingById(first.id);
  second.due = '2039-01-07 19:00:00';
  session.store.dispatch(acceptBooking(shown));
  const { booking, changes } = await waitForScene('editedBookingModal');
  expect(changes.booking_group.to).toEqual([expect.stringContaining('2039-01-07 19:00')]);
  session.store.dispatch(acceptBooking(booking));
  expect((await waitForMessage()).notificationType).toBe('success');
  expect([first.translator_id, second.translator_id]).toEqual([SAMIRA, SAMIRA]);
});

test('accepts two offers in a row', async () => {
  const offers = [session.addBooking(), session.addBooking({ due: '2039-01-03 10:00:00' })];
  for (const offer of offers) session.store.dispatch(acceptBooking(seen(offer)));
  const answered = () => app.scenes.filter(({ params }) => params?.notificationType === 'success');
  await until(() => answered().length === 2);
  expect(offers.map(({ translator_id }) => translator_id)).toEqual([SAMIRA, SAMIRA]);
});

test('doesn’t accept an offer if the check for conflicting jobs fails', async () => {
  const offer = session.addBooking();
  session.server.fail('/conflicts', 500);
  session.store.dispatch(getBookingsConflictWithBooking(seen(offer)));
  expect(await waitForMessage()).toMatchObject({
    notificationType: 'warning',
    bookingIds: [offer.id],
  });
  expect([state().isPotentialLoading, session.requestLines('/accept')]).toEqual([false, []]);
});

test('accepts an offer at an alternative time although a job conflicts with its original time', async () => {
  const job = addJob();
  const slot = { date: '2039-01-04', start_time: '10:00:00', end_time: '11:00:00' };
  const offer = session.addBooking({ due, time_slots: [slot] });
  session.store.dispatch(
    getBookingsConflictWithBooking({
      id: offer.id,
      is_flexible_booking: true,
      time_slot: '2039-01-04 10:00',
      translator_id: SAMIRA,
    }),
  );
  expect((await waitForMessage()).notificationType).toBe('success');
  expect([offer.due, job.translator_id]).toEqual(['2039-01-04 10:00:00', SAMIRA]);
});

test.each([
  ['success if only the response was lost', 0, true, 'BOOKING_ACCEPTED'],
  ['an error if the request was lost', 0, false, 'NETWORK_ERROR'],
  ['an error if the response was empty', 200, false, 'SOMETHING_WENT_WRONG'],
])('shows %s after the user has accepted an offer', async (_what, status, isAccepted, key) => {
  const offer = session.addBooking();
  if (isAccepted) session.server.advance(offer.id, 'assigned', SAMIRA);
  session.server.fail('/accept', status, '');
  session.store.dispatch(acceptBooking(seen(offer)));
  expect((await waitForMessage()).label).toBe(get(key));
  const list = () => state()[isAccepted ? 'myBookings' : 'potentialBookings'].normal;
  await until(() => list().some(({ id }) => id === offer.id));
});

test('says that the offer may be accepted until the app can check it after a lost response', async () => {
  const offer = session.addBooking();
  const accept = acceptBooking(seen(offer));
  const hint = get('ACCEPTANCE_UNCONFIRMED', { list: 'My Bookings' });
  const uncertain = `${get('NETWORK_ERROR')}\n\n${hint}`;
  await session.sendWithLostResponse(/\/accept/, () => session.store.dispatch(accept));
  expect((await waitForMessage()).label).toBe(uncertain);

  mockDevice.connected = false;
  for (const retry of [accept, getBookingsConflictWithBooking(seen(offer))]) {
    app.scenes.pop();
    session.store.dispatch(retry);
    expect((await waitForMessage()).label).toBe(uncertain);
  }

  mockDevice.connected = true;
  session.server.clearFaults();
  app.scenes.pop();
  session.store.dispatch(accept);
  expect((await waitForMessage()).label).toBe(get('BOOKING_ACCEPTED'));
  expect(offer.translator_id).toBe(SAMIRA);
});

test('says only the reason if the server has rejected an acceptance', async () => {
  const offer = session.addBooking();
  const release = session.server.hold(/\/accept/);
  session.store.dispatch(acceptBooking(seen(offer)));
  await until(() => session.server.requests(/\/accept/).length);
  session.server.fail(/\/accept/, 422, { message: 'Too late' });
  session.server.fail(/GET .*\/core\/bookings/, 0);
  release();
  expect((await waitForMessage()).label).toBe('Too late');
});

test.each([
  [
    'was accepted by another interpreter',
    'assigned',
    'The booking has already been taken by another interpreter.',
  ],
  ['has expired', 'expired', 'The booking has expired.'],
  ['was cancelled', 'cancelled', 'The booking has been cancelled.'],
] as const)('removes an offer from the list if it %s', async (_what, status, label) => {
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
  const offer = session.addBooking();
  const isOffered = () => state().potentialBookings.normal.some(({ id }) => id === offer.id);
  session.store.dispatch(actions.getPotentialBooking());
  await until(isOffered);
  session.server.advance(offer.id, status, YUSUF);
  open('bookingDetailsModal', seen(offer));
  session.store.dispatch(acceptBooking(seen(offer)));
  expect(await waitForMessage()).toMatchObject({
    notificationType: 'warning',
    label,
    bookingIds: [offer.id],
  });
  expect([scenes(), state().message]).toEqual([['notificationModal'], label]);
  await until(() => !isOffered());
});

test('lets an interpreter reserve an offer that others get first, and end the reservation', async () => {
  const offer = session.addBooking({ missed_by: [SAMIRA] });
  session.store.dispatch(acceptBooking(seen(offer)));
  pressIn(get('I_WANT_THIS_JOB'), await waitForMessage());
  expect((await waitForMessage()).label).toBe(get('RERSERVED_MESSAGE'));
  expect(offer.reserved_by).toEqual([SAMIRA]);
  app.scenes.length = 0;
  session.store.dispatch(actions.unReserveBooking(seen(offer)));
  expect((await waitForMessage()).label).toBe(get('UNRESERVED_MESSAGE'));
  expect(offer.reserved_by).toEqual([]);
});

test.each<[string, (offer: ServerBooking, job: ServerBooking) => unknown, boolean]>([
  [
    'withdraws from the conflicting job if the offer was assigned to the interpreter before',
    ({ id }) => session.server.advance(id, 'assigned', SAMIRA),
    false,
  ],
  [
    'keeps the conflicting job if it was moved meanwhile',
    (_offer, job) => (job.due = '2039-01-06 10:00:00'),
    true,
  ],
  [
    'gives up the conflicting job if the response to the acceptance is lost',
    () => session.server.dropResponses('/accept', 1),
    false,
  ],
])('%s', async (_title, change, isKept) => {
  const [offer, job] = [session.addBooking({ due }), addJob()];
  session.store.dispatch(getBookingsConflictWithBooking(seen(offer)));
  await question();
  change(offer, job);
  await agree();
  const { notificationType, label } = await waitForMessage();
  await until(() => (job.translator_id === SAMIRA) === isKept);
  expect([notificationType, offer.translator_id]).toEqual(['success', SAMIRA]);
  expect(label.includes(get('JOB_KEPT', { number: job.id }))).toBe(isKept);
});

test('asks again before it accepts an offer if another job conflicts with it meanwhile', async () => {
  const [offer, job, moved] = [
    session.addBooking({ due }),
    addJob(),
    addJob({ due: '2039-01-06 10:00:00' }),
  ];
  session.store.dispatch(getBookingsConflictWithBooking(seen(offer)));
  await question();
  moved.due = due;
  await agree();
  await until(() => app.scenes.at(-1)?.params?.conflictedBookings?.length === 2);
  expect([offer.translator_id, session.requestLines('/accept')]).toEqual([null, []]);
  await agree();
  await waitForMessage();
  expect([job, moved].map(({ translator_id }) => translator_id)).toEqual([null, null]);
});

describe('a group for one interpreter', () => {
  const group = { booking_group_id: 77, same_translator: true };
  const later = '2039-01-07 19:00:00';
  beforeEach(() => void (Config.MULTIPLE_BOOKINGS = 'true'));

  test('lists the jobs that conflict with any session of an offered group', async () => {
    const offer = session.addBooking({ ...group, due });
    session.addBooking({ ...group, due: later });
    const jobs = [addJob(), addJob({ due: later })];
    session.store.dispatch(
      getBookingsConflictWithBooking(await BookingApi.getBookingById(offer.id)),
    );
    expect(idsOf((await question()).conflictedBookings)).toEqual(idsOf(jobs));
  });

  test.each([
    ['was cancelled', { status_id: 5 }],
    ['the interpreter has rejected', { rejected_by: [SAMIRA] }],
    ['is only for men', { gender: 'male' }],
  ])('accepts only the other sessions, and says so, if one %s', async (_what, changes) => {
    const accepted = [due, '2039-01-06 19:00:00'].map((start) =>
      session.addBooking({ ...group, due: start }),
    );
    session.addBooking({ ...group, due: later, ...changes });
    const job = addJob({ due: later });
    const offer = await BookingApi.getBookingById(accepted[0].id);
    session.store.dispatch(getBookingsConflictWithBooking(offer));
    expect(await waitForMessage()).toMatchObject({
      notificationType: 'success',
      label: get('BOOKING_ACCEPTED'),
      bookingIds: idsOf(accepted),
    });
    expect([...accepted, job].map(({ translator_id }) => translator_id)).toEqual([
      SAMIRA,
      SAMIRA,
      SAMIRA,
    ]);
  });
});

test('still withdraws from the conflicting job if the offer changes and the interpreter accepts it again', async () => {
  const [offer, job] = [session.addBooking({ due }), addJob()];
  session.store.dispatch(getBookingsConflictWithBooking(await BookingApi.getBookingById(offer.id)));
  await question();
  offer.duration = 90;
  await agree();
  const { booking, agreedTo } = await waitForScene('editedBookingModal');
  session.store.dispatch(acceptBooking({ ...booking, ...agreedTo }));
  await waitForMessage();
  expect([offer, job].map(({ translator_id }) => translator_id)).toEqual([SAMIRA, null]);
});

test('doesn’t accept an offer if its current version can’t be loaded', async () => {
  const offer = session.addBooking({ due });
  session.server.fail(/GET .*\/core\/bookings\/\d+/, 500);
  session.store.dispatch(acceptBooking(seen(offer)));
  expect((await waitForMessage()).notificationType).toBe('warning');
  expect(session.requestLines('/accept')).toEqual([]);
});

test('asks before it reserves a missed offer at its original time instead of the chosen one', async () => {
  const ask = jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, [, yes] = []) => {
    yes.onPress?.();
  });
  const slot = { date: '2039-01-06', start_time: '10:00:00', end_time: '11:00:00' };
  const { id } = session.addBooking({ due, time_slots: [slot], missed_by: [SAMIRA] });
  session.store.dispatch(acceptBooking(chooseSlot(await BookingApi.getBookingById(id), slot)));
  pressIn(get('I_WANT_THIS_JOB'), await waitForMessage());
  expect(await waitForMessage()).toMatchObject({ label: get('RERSERVED_MESSAGE') });
  expect(ask.mock.calls.map(([, text]) => text)).toEqual([
    expect.stringMatching(/2039-01-05.*19:00/),
  ]);
});
