import { runSaga, stdChannel } from '@redux-saga/core';
import { BookingStatus } from '@/core/constants';
import { EventBus } from '@/core/eventBus';
import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import { BlogService } from '../blogs';
import type { Booking } from '../bookings/records';
import { BookingApi } from '../bookings/services';
import { profiles } from '../session/profiles';
import type { Ticket } from '../user/records';
import { UserService } from '../user/service';
import { routeOpenedNotification } from './openedNotification';

beforeEach(async () => {
  jest.restoreAllMocks();
  jest.useRealTimers();
  app.reset();
  app.state.user = { language: 'en', isSignedIn: true, userDetails: { id: 1, survey: [] } };
  await AccountStore.setUserDetails({ id: 1, type: '2' });
});

const mockBooking = (status_id: number) =>
  jest.spyOn(BookingApi, 'getBookingById').mockResolvedValue({ id: 42, type: 'phone', status_id });

const startOpening = (type: unknown, payload?: unknown) => {
  const io = {
    dispatch: ({ type: name }: any) => app.actions.push(name),
    getState: () => app.state,
  };
  return runSaga(io, routeOpenedNotification, { data: { additionalData: { type, payload } } });
};

const open = async (type: unknown, payload?: unknown) => {
  jest.useFakeTimers();
  const task = startOpening(type, payload);
  await jest.advanceTimersByTimeAsync(10);
  const atOnce = app.scenes.map(({ key }) => key);
  await jest.advanceTimersByTimeAsync(1100);
  await task.toPromise();
  return { atOnce, scenes: app.scenes };
};

const details = {
  key: 'bookingDetailsModal',
  params: { booking: expect.objectContaining({ id: 42 }) },
};
const warning = (key: TextKey, bookingIds?: number[]) => ({
  key: 'notificationModal',
  params: expect.objectContaining({ notificationType: 'warning', label: get(key), bookingIds }),
});

test.each([
  ['the booking', 'booking-accepted-by-admin', 'assigned', details],
  ['the booking', 'booking-message-created', 'assigned', details],
  ['the booking', 'potential-booking', 'pending', details],
  ['a warning', 'potential-booking', 'expired', warning('BOOKING_EXPIRED_CANT_ACCEPT', [42])],
  ['a warning', 'potential-booking', 'lateCanceled', warning('BOOKING_CANCELLED', [42])],
  ['a warning', 'potential-booking', 'assigned', warning('BOOKING_TAKEN', [42])],
  ['nothing', 'potential-booking', 'toBePlanned', undefined],
  ['the booking', 'booking-accepted', 'assigned', details],
  ['a warning', 'booking-accepted', 'expired', warning('BOOKING_EXPIRED', [42])],
  ['a warning', 'booking-accepted', 'canceled', warning('BOOKING_CANCELLED', [42])],
] as const)(
  'opens %s for the notification %s when the booking is %s',
  async (_what, type, status, expected) => {
    mockBooking(BookingStatus[status]);
    const { atOnce, scenes } = await open(type, { id: 42 });
    expect(atOnce).toEqual([]);
    expect(scenes).toEqual(expected ? [expected] : []);
  },
);

test.each([
  ['all sessions of an offered group that has expired', 'expired', [42, 43]],
  ['only the session that somebody else has accepted', 'assigned', [42]],
] as const)('names %s meanwhile', async (_which, status, named) => {
  const sessions = [42, 43].map((id) => ({ id, type: 'phone', status_id: BookingStatus[status] }));
  jest.spyOn(BookingApi, 'getBookingById').mockResolvedValue({
    ...sessions[0],
    booking_group: { same_translator: true, bookings: sessions },
  } as Booking);
  const { scenes } = await open('potential-booking', { id: 42 });
  expect(scenes).toMatchObject([{ params: { bookingIds: named } }]);
});

test("opens a notification's booking in place of a list, but above an open form", async () => {
  mockBooking(BookingStatus.assigned);
  for (const key of ['subCustomerMyBooking', 'reportExpense']) {
    app.scenes.push({ key });
    await open('booking-accepted-by-admin', { id: 42 });
  }
  expect(app.scenes.map(({ key }) => key)).toEqual([
    'subCustomerMyBooking',
    'bookingDetails',
    'reportExpense',
    'bookingDetailsModal',
  ]);
});

test('opens the job of an offer notification if the interpreter has accepted it meanwhile', async () => {
  jest.spyOn(BookingApi, 'getBookingById').mockResolvedValue({
    id: 42,
    type: 'phone',
    status_id: BookingStatus.assigned,
    assigned_translator: { translator_id: 1 },
  });
  expect((await open('potential-booking', { id: 42 })).scenes).toEqual([details]);
});

test('shows what has changed in an offer, with its current values, and reloads the offers', async () => {
  mockBooking(BookingStatus.offered);
  const changes = { type: { from: 'physical', to: 'video' }, floor: { from: 1, to: 2 } };
  const { atOnce } = await open('booking-updated-potential-booking', { id: 42, changes });
  expect(atOnce).toEqual(['editedBookingModal']);
  const shown = { ...changes, type: { from: 'physical', to: 'phone' } };
  expect(app.scenes[0].params!.changes).toEqual(shown);
  expect(app.actions).toEqual(['BOOKING_GET_POTENTIAL_BOOKING']);
});

test.each([
  [
    'booking-expired',
    { id: 5 },
    'bookingNotificationModal',
    { bookingId: 5, notificationType: 'expired' },
  ],
  ['birthday-card', undefined, 'birthday', undefined],
  ['new-survey-assigned', undefined, 'surveys', undefined],
  ['messaging-centre-push', { title: 'Hi' }, 'customNotificationModal', { data: { title: 'Hi' } }],
  [
    'translator-withdrawn-due-to-customer-change-booking-within-late-cancel-time',
    { id: 5, due: 'd', type: 'phone' },
    'bookingCancellationModal',
    { bookingId: 5, due: 'd', bookingType: 'phone', isLateWithdrawal: true },
  ],
  [
    'translator-withdrawn-due-to-customer-change-booking-prior-to-late-cancel-time',
    { id: 5, due: 'd', type: 'phone' },
    'bookingCancellationModal',
    { bookingId: 5, due: 'd', bookingType: 'phone', isLateWithdrawal: false },
  ],
])('opens the right scene for the notification %s', async (type, payload, key, params) => {
  expect((await open(type, payload)).scenes).toEqual([{ key, params }]);
});

test('opens the conversation of an inbox message, or the inbox when the conversation is missing', async () => {
  const thread = { id: 7 };
  jest.spyOn(UserService, 'getInbox').mockResolvedValue([thread] as any);
  await open('new-inbox-item', { ticket_id: 7 });
  expect(app.scenes).toEqual([{ key: 'thread', params: { thread } }]);
  // The inbox only opens after the user has left the open conversation.
  jest.useFakeTimers();
  startOpening('new-inbox-item', { ticket_id: 8 });
  await jest.advanceTimersByTimeAsync(1000);
  expect(app.scenes).toHaveLength(1);
  app.scenes[0] = { key: 'dashboard' };
  await jest.advanceTimersByTimeAsync(1000);
  expect(app.scenes).toEqual([{ key: 'dashboard' }, { key: 'subInbox' }]);
});

test("doesn't open the notification's scene after the account has changed", async () => {
  app.scenes.push({ key: 'profileSettings' });
  jest.useFakeTimers();
  const channel = stdChannel();
  const io = { channel, dispatch: () => {}, getState: () => app.state };
  const data = { additionalData: { type: 'new-survey-assigned' } };
  runSaga(io, routeOpenedNotification, { data });
  await jest.advanceTimersByTimeAsync(2000);
  expect(app.scenes).toHaveLength(1);
  channel.put({ type: 'ACCOUNT_LEFT' });
  app.scenes[0] = { key: 'dashboard' };
  await jest.advanceTimersByTimeAsync(2000);
  expect(app.scenes).toEqual([{ key: 'dashboard' }]);
});

test('opens no conversation when the user signs out while it is loading', async () => {
  jest.spyOn(UserService, 'getInbox').mockImplementation(async () => {
    await AccountStore.logout(1);
    return [{ id: 7 } as Ticket];
  });
  expect((await open('new-inbox-item', { ticket_id: 7 })).scenes).toEqual([]);
});

test('opens no booking from a notification when the account changes meanwhile', async () => {
  mockBooking(BookingStatus.assigned);
  jest.useFakeTimers();
  startOpening('booking-accepted', { id: 42 });
  await jest.advanceTimersByTimeAsync(500);
  app.state.user.userDetails = { id: 2 };
  await jest.advanceTimersByTimeAsync(1100);
  expect(app.scenes).toEqual([]);
});

test('opens the question about a booking from a reminder, unless it was already answered', async () => {
  const issue = (booking_id: number, actions = '') => ({
    actions,
    booking_issue: { booking_id, type: { type: 'low', type_name: 'Low' } },
  });
  const answered = issue(1, 'issue_replied');
  jest.spyOn(UserService, 'myIssues').mockResolvedValue([answered, issue(2)] as any);
  await open('booking-issue-reminder', { booking_id: 1, type: { type: 'low' } });
  expect(app.scenes).toEqual([warning('ALREADY_RESPONEDED_ISSUE')]);
  for (const booking_id of [2, '2']) {
    app.scenes.length = 0;
    await open('booking-issue-reminder', { booking_id, type: { type: 'low' } });
    expect(app.scenes).toEqual([{ key: 'replyToIssue', params: { issue: issue(2) } }]);
  }
});

test('opens the surveys when the reminder is about surveys', async () => {
  await open('booking-issue-reminder', { type: { type: 'surveys' } });
  expect(app.scenes).toEqual([{ key: 'surveys' }]);
});

test('opens the offers and switches availability off when a notification says so', async () => {
  jest.spyOn(profiles, 'user').mockResolvedValue({ user: { id: 1 } } as any);
  const changed = jest.fn();
  EventBus.on('EVENT_AVAILABILITY_IS_OFF', changed);
  const { atOnce } = await open('availability-turned-off');
  expect(atOnce).toEqual(['tabpotentialbooking']);
  expect(app.actions).toEqual(['USER_SET_USER_DETAILS']);
  expect(changed).toHaveBeenCalledWith(true);
});

test('closes the loading screen of a notification when the user opens a newer one', async () => {
  jest.spyOn(BookingApi, 'getBookingById').mockReturnValue(new Promise(() => {}));
  jest.useFakeTimers();
  const task = startOpening('booking-accepted', { id: 42 });
  await jest.advanceTimersByTimeAsync(10);
  expect(app.scenes).toEqual([{ key: 'loadingScreen' }]);
  task.cancel();
  expect(app.scenes).toEqual([]);
});

test('loads the announcement or rating of a notification before it opens the scene', async () => {
  jest.spyOn(BlogService, 'blog').mockResolvedValue({ id: 3 } as any);
  mockBooking(BookingStatus.completed);
  app.scenes.push({ key: 'dashboard' });
  await open('blog-announcement', { id: 3 });
  await open('positive-rating-to-customer', { booking_id: 42, rating: 5, comment: 'Good' });
  expect(app.scenes).toEqual([
    { key: 'dashboard' },
    { key: 'announcementModal', params: { blog: { id: 3 } } },
    {
      key: 'feedbackNotificationModal',
      params: expect.objectContaining({ ratedFrom: 'translator', rating: 5, comment: 'Good' }),
    },
  ]);
});

test("shows an error when the booking of a notification can't be loaded", async () => {
  jest.spyOn(BookingApi, 'getBookingById').mockRejectedValue({ status: 404, message: 'Gone' });
  app.scenes.push({ key: 'dashboard' });
  const { scenes } = await open('booking-accepted', { id: 42 });
  expect(scenes).toEqual([
    { key: 'dashboard' },
    { key: 'notificationModal', params: expect.objectContaining({ label: 'Gone' }) },
  ]);
});

test.each([
  ['ignores', 'without a type', undefined, undefined],
  ['ignores', 'whose type is an object', { evil: true }, {}],
  ['ignores', 'of an unknown type', 'unheard-of', { id: 42 }],
  ['shows a warning for', 'about a booking without data', 'booking-accepted', undefined],
  ['shows a warning for', 'with an invalid booking id', 'booking-accepted', { id: '../users' }],
  ['shows a warning for', 'without a booking id', 'booking-expired', {}],
  ['shows a warning for', 'about news without data', 'blog-announcement', null],
])('%s a notification %s', async (outcome, _which, type, payload) => {
  const { scenes } = await open(type, payload);
  expect(scenes).toEqual(outcome === 'ignores' ? [] : [warning('SOMETHING_WENT_WRONG')]);
});

test('opens the notification that started the app only once the session is restored', async () => {
  app.state.user.isSignedIn = false;
  const opening = open('new-inbox-item', { ticket_id: 7 });
  setTimeout(() => {
    app.state.user.isSignedIn = true;
    Router.open('todaysDashboard');
  }, 300);
  jest.spyOn(UserService, 'getInbox').mockResolvedValue([]);
  await opening;
  expect(app.scenes).toEqual([{ key: 'todaysDashboard' }, { key: 'subInbox' }]);
});

test('opens no scene for a notification when nobody is signed in, but closes open menus', async () => {
  await AccountStore.logout(1);
  const clicked = jest.fn();
  EventBus.on('ON_CLICKED_PUSH_NOTIFICATION', clicked);
  expect((await open('birthday-card')).scenes).toEqual([]);
  expect(clicked).toHaveBeenCalledWith(true);
});
