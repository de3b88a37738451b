import { app } from '@/core/testing/app';
import { feedbacks, FeedbackService } from './feedbacks';
import { setUpSession, until } from './testing/session';

const session = setUpSession({ modules: [feedbacks] });
const state = () => session.store.getState().feedbacks;

/** Signs a user in, and sends their feedback about a completed booking. Returns the booking. */
const review = async (userId: number, extraParams: object = {}) => {
  const user = await session.signIn(userId);
  const { data } = session.server;
  const booking = data.bookings.find(
    ({ id, status_id, customer_id, translator_id }) =>
      status_id === 4 &&
      [customer_id, translator_id].includes(user.id) &&
      !data.feedback.some((each) => each.booking_id === id),
  )!;
  const feedback = {
    review_to_id: user.id === booking.customer_id ? booking.translator_id! : booking.customer_id,
    booking_id: booking.id,
    rating: 1,
    comment: 'Kom aldrig',
    created_via: 'qm-mobile-ios' as const,
  };
  const params = { booking: { id: booking.id } };
  app.scenes.push({ key: 'subBookingDetails', params: { ...params } }, { key: 'feedback', params });
  session.store.dispatch(
    feedbacks.actions.sendFeedback({
      booking: booking as never,
      params: { feedback, ...extraParams },
    }),
  );
  expect(state().loading).toBe(true);
  await until(() => !state().loading);
  return booking;
};

const sentChanges = () => session.requestLines('POST').map((request) => request.split('/').at(-1));

test('sends feedback, closes its form and updates the booking', async () => {
  const { id } = await review(201);
  await session.store.waitForAction('BOOKING_GET_BOOKINGS_TO_REPORT');
  expect(sentChanges()).toEqual(['feedback']);
  expect(app.scenes).toEqual([
    {
      key: 'subBookingDetails',
      params: { booking: expect.objectContaining({ id, status_id: 4 }) },
    },
  ]);
  expect(session.store.types().filter((type) => type.startsWith('BOOKING_GET'))).toEqual([
    'BOOKING_GET_NEED_FEEDBACK',
    'BOOKING_GET_BOOKING_HISTORY',
    'BOOKING_GET_BOOKINGS_TO_REPORT',
  ]);
});

test("doesn't close a booking that the user has opened while feedback was being sent", async () => {
  const release = session.server.hold('GET /api/v3/core/bookings');
  await review(201);
  const opened = { key: 'subBookingDetails', params: { booking: { id: 1 } } };
  app.scenes.push({ ...opened });
  release();
  await session.store.waitForAction('BOOKING_GET_BOOKINGS_TO_REPORT');
  expect(app.scenes.at(-1)).toEqual(opened);
});

test('sends feedback together with a report that the customer didn’t need the interpreter', async () => {
  await review(201, { customerDidNotUse: { booking: { id: 5002 } } });
  expect(sentChanges()).toEqual(['feedback', 'invalidate']);
});

test('shows that the customer has ended the session before reporting them as absent', async () => {
  const booking = session.server.data.bookings.find(({ id }) => id === 5002)!;
  const shown = { ...booking };
  Object.assign(booking, { status_id: 4, session_time: '00:15:00' });
  const { id } = await review(201, { customerDidNotUse: { booking: shown } });
  await until(() => app.scenes.at(-1)!.key === 'notificationModal');
  expect(app.scenes.at(-1)!.params).toMatchObject({
    label: expect.stringContaining('00:15'),
    bookingIds: [id],
  });
  expect(sentChanges()).toEqual(['feedback']);
});

test('reports sent feedback as a success even if the booking can’t be reloaded', async () => {
  session.server.fail('GET /api/v3/core/bookings', 500);
  await review(201);
  await session.store.waitForAction('BOOKING_GET_BOOKINGS_TO_REPORT');
  expect(app.scenes.map(({ key }) => key)).toEqual(['subBookingDetails']);
});

const sentAction = () =>
  session.store.dispatched.find(({ type }) => type === 'FEEDBACK_SEND_FEEDBACK')!;

test('doesn’t send feedback again when the user only retries to block the interpreter', async () => {
  session.server.fail('blacklisted-users', 422, { message: 'Already blocked' }, 1);
  const block = { user_id: 101, translator_id: 201 };
  await review(101, { block });
  await until(() => app.scenes.length === 3);
  expect(sentChanges()).toEqual(['feedback', 'blacklisted-users']);
  expect(app.scenes.slice(1)).toEqual([
    { key: 'feedback', params: expect.anything() },
    { key: 'notificationModal', params: expect.objectContaining({ label: 'Already blocked' }) },
  ]);
  await session.store.waitForAction('BOOKING_GET_BOOKINGS_TO_REPORT');
  session.store.dispatch(sentAction());
  await until(() => app.scenes.every(({ key }) => key !== 'feedback'));
  expect(sentChanges()).toEqual(['feedback', 'blacklisted-users', 'blacklisted-users']);
});

test('saves feedback once if blocking the interpreter fails and the customer retries without it', async () => {
  session.server.fail('blacklisted-users', 422, { message: 'Already blocked' }, 1);
  const { id } = await review(101, { block: { user_id: 101, translator_id: 201 } });
  await until(() => app.scenes.length === 3);
  const { payload } = sentAction();
  const { feedback } = payload.params;
  session.store.dispatch(feedbacks.actions.sendFeedback({ ...payload, params: { feedback } }));
  await session.store.waitForAction('BOOKING_GET_BOOKINGS_TO_REPORT');
  expect(session.server.data.feedback.filter(({ booking_id }) => booking_id === id)).toHaveLength(
    1,
  );
  expect(sentChanges()).toEqual(['feedback', 'blacklisted-users']);
});

test('reports feedback as sent when only the responses were lost', async () => {
  session.server.dropResponses('/feedback', 1);
  session.server.dropResponses('blacklisted-users', 1);
  await review(101, { block: { user_id: 101, translator_id: 201 } });
  await until(() => app.scenes.every(({ key }) => key !== 'feedback'));
  expect(sentChanges()).toEqual(['feedback', 'blacklisted-users']);
});

test('sends feedback for a booking, and ends the reminders for it', async () => {
  const booking = session.server.data.bookings.find(
    ({ id, translator_id }) =>
      translator_id === 201 &&
      !session.server.data.feedback.some(
        (each) => each.booking_id === id && each.review_from_id === 201,
      ),
  )!;
  const feedback = {
    review_to_id: 101,
    booking_id: booking.id,
    rating: 5,
    comment: '',
    created_via: 'qm-mobile-ios' as const,
  };
  await FeedbackService.sendFeedback(feedback);
  expect(session.requests()[0]).toMatchObject({ body: feedback });
  expect(await FeedbackService.close(booking.id)).toMatchObject({ message: 'success' });
  expect(session.store.types()).not.toContain('AUTH_ON_LOGOUT');
});

test('loads only feedback that was not rejected', async () => {
  const { feedback: received } = await FeedbackService.allFeedbacks();
  expect(received.length).toBeGreaterThan(0);
  expect(session.requests().at(-1)!.query).toMatchObject({ 'filter[is_rejected]': '0' });
});
