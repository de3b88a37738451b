import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession, until } from '../../testing/session';
import { bookings } from '..';
import type { Booking } from '../records';

const { actions } = bookings;
const session = setUpSession({ modules: [bookings] });
const state = () => session.store.getState().bookings;

test.each([
  ['the details', undefined, 0, 'bookingDetailsModal', {}],
  ['the feedback form', 'feedback', 45, 'feedback', {}],
  [
    'a message when it is too late for feedback',
    'feedback',
    46,
    'notificationModal',
    { label: get('FEEDBACK_DISABLE') },
  ],
  [
    'the form for the session time',
    'sessionAndTravelTime',
    0,
    'sessionAndTravelTime',
    { isSessionTime: true, isTravelTime: false },
  ],
] as const)('loads a booking, and opens %s', async (_what, route, days, scene, params) => {
  const { id } = session.server.data.bookings.find(({ translator_id }) => translator_id === 201)!;
  const due = dayjs().subtract(days, 'days').format('YYYY-MM-DD HH:mm:ss');
  session.server.data.bookings.find((each) => each.id === id)!.due = due;
  session.store.dispatch(actions.getBookingById({ id, route }));
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ key: scene, params }]);
  if (scene !== 'notificationModal') expect(app.scenes[0].params!.booking.id).toBe(id);
});

test('opens no feedback form for a booking that the user has reviewed', async () => {
  const [{ booking_id: id, review_from_id }] = session.server.data.feedback;
  await session.signIn(review_from_id);
  session.store.dispatch(actions.getBookingById({ id, route: 'feedback' }));
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ params: { label: get('FEEDBACK_SUCCESS') } }]);
});

test('doesn’t open a booking if the user has gone elsewhere while it was loading', async () => {
  const { id } = session.server.data.bookings[0];
  app.scenes.push({ key: 'tabnotification' });
  const release = session.server.hold(`/bookings/${id}`);
  session.store.dispatch(actions.getBookingById({ id }));
  app.scenes.push({ key: 'subCustomerBooking' });
  release();
  const spinner = () =>
    session.store.types().filter((type) => type === 'NOTIFICATIONS_SET_LOADING');
  await until(() => spinner().length === 2);
  expect(app.scenes.at(-1)).toEqual({ key: 'subCustomerBooking' });
});

test.each([
  ['doesn’t exist', undefined, 'There is no booking #4711'],
  ['is missing in the response', { data: { booking: null } }, get('SOMETHING_WENT_WRONG')],
])('shows a message if the booking %s', async (_why, body, label) => {
  if (body) session.server.respond('/bookings/4711', body);
  session.store.dispatch(actions.getBookingById({ id: 4711 }));
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ key: 'notificationModal', params: { label } }]);
});

test('shows a planned booking as assigned when opened, but as planned after a background reload', async () => {
  const { id } = session.server.data.bookings.find(({ status_id }) => status_id === 15)!;
  const code = () => state().bookingDetails?.status?.code;
  session.store.dispatch(actions.getBookingDetailsById({ id }));
  expect(state().loading).toBe(true);
  await until(() => code() === 'assigned');
  session.store.dispatch(actions.getBookingDetailsByIdWithoutLoading({ id }));
  expect(state().loading).toBe(false);
  await until(() => code() === 'planned');
});

test.each([
  ['was cancelled', { status_id: 5 }, undefined],
  ['was given to another interpreter', { translator_id: 202 }, undefined],
  ['starts later', { due: '2039-01-05 16:20:00' }, '2039-01-05 16:20:00'],
])('updates the list when the details show that a booking %s', async (_what, change, due) => {
  const booking = session.addBooking({ translator_id: 201, status_id: 2 });
  const listed = () => state().myBookings.normal.find(({ id }) => id === booking.id);
  session.store.dispatch(actions.getMyBooking());
  await until(listed);
  Object.assign(booking, change);
  session.store.dispatch(actions.getBookingDetailsByIdWithoutLoading({ id: booking.id }));
  await until(() => listed()?.due === due);
});

test.each([
  ['an offer', {}, actions.getPotentialBooking, () => state().potentialBookings.normal],
  [
    'a planned booking',
    { status_id: 15, translator_id: 201 },
    actions.getPlannedBookings,
    () => state().plannedBookings,
  ],
] as const)(
  'removes %s from its list when the details show that it was cancelled',
  async (_what, fields, load, list) => {
    const booking = session.addBooking(fields);
    const isListed = () => list().some(({ id }) => id === booking.id);
    session.store.dispatch(load());
    await until(isListed);
    booking.status_id = 5;
    session.store.dispatch(actions.getBookingDetailsByIdWithoutLoading({ id: booking.id }));
    await until(() => !isListed());
  },
);

test('doesn’t reload the lists when they only lack the interpreter', async () => {
  const booking = session.addBooking({ translator_id: 201, status_id: 2 });
  session.store.dispatch(actions.getMyBooking());
  await until(() => state().myBookings.normal.length);
  const normal = state().myBookings.normal.map((listed) => ({
    ...listed,
    assigned_translator: undefined,
  }));
  const bookings = { ...state().myBookings, normal };
  session.store.dispatch({ type: 'BOOKING_SET_MY_BOOKINGS', bookings });
  session.store.dispatch(actions.getBookingDetailsByIdWithoutLoading({ id: booking.id }));
  await until(() => state().bookingDetails?.id === booking.id);
  expect(session.store.types()).not.toContain('BOOKING_GET_POTENTIAL_BOOKING');
});

test('updates the past bookings when the details show that one got another status', async () => {
  const booking = session.server.data.bookings.find(({ id }) => id === 5036)!;
  const listed = () => state().historyBookings.data.bookings.find(({ id }) => id === booking.id);
  session.store.dispatch(actions.getHistory());
  await until(listed);
  booking.status_id = 5;
  session.store.dispatch(actions.getBookingDetailsByIdWithoutLoading({ id: booking.id }));
  await until(() => listed()?.status_id === 5);
});

test('clears the selected booking and its details in the store on `reset()`', () => {
  const booking = { ...session.addBooking() } as unknown as Booking;
  session.store.dispatch({ type: 'SET_BOOKING_DETAILS', payload: booking });
  session.store.dispatch({ type: 'SET_BOOKINGS_CONFLICT_WITH_BOOKING', payload: [booking] });
  session.store.dispatch(actions.setCurrentSelectedBooking(booking));
  session.store.dispatch(actions.reset());
  expect(state()).toMatchObject({
    bookingDetails: null,
    conflictedBookings: null,
    currentSelectedBooking: null,
  });
});
