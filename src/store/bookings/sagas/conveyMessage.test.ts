import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { actions, takeMessage, session, state } from './testing/customer';

const addMessage = (status_id: number) => {
  const convey = {
    message: 'Hej',
    phone: '0701740605',
    email: '',
    additional_info: null,
    files: [],
  };
  return session.addBooking({ type: 'convey', translator_id: 201, status_id, convey } as never);
};
const action = jest.fn();

beforeEach(async () => {
  action.mockClear();
  await session.signIn(201);
});

test('shows a message when the interpreter starts calling the recipient, but not when the call ends', async () => {
  const booking = addMessage(2);
  session.store.dispatch(actions.startConvey({ ...(booking as unknown as Booking), action }));
  const { notificationType, bookingIds } = await takeMessage();
  expect([notificationType, ...bookingIds, booking.status_id]).toEqual(['success', booking.id, 3]);

  const report = { id: booking.id, type: 'convey', job_done: 1, comment: '', action } as const;
  session.store.dispatch(actions.endConvey(report));
  await until(() => action.mock.calls.length === 2);
  expect([booking.status_id, app.scenes]).toEqual([4, []]);
});

test('shows the interpreter a changed phone number before a message is passed on', async () => {
  const booking = addMessage(2);
  const seen = await BookingApi.getBookingById(booking.id);
  booking.convey!.phone = '0701740608';
  session.store.dispatch(actions.startConvey({ ...seen, action }));
  expect((await takeMessage()).label).toContain('0701740608');
  expect(booking.status_id).toBe(2);
  session.store.dispatch(actions.startConvey({ ...seen, action }));
  await until(() => booking.status_id === 3);
  await takeMessage();
});

test('reports success when the responses to the start and the end of a call were lost', async () => {
  const booking = addMessage(2);
  session.server.dropResponses(/\/job-(started|done)/);
  session.store.dispatch(actions.startConvey({ ...(booking as unknown as Booking), action }));
  expect((await takeMessage()).notificationType).toBe('success');
  const report = { id: booking.id, type: 'convey', job_done: 0, comment: 'Ingen svarar', action };
  session.store.dispatch(actions.endConvey(report as never));
  await until(() => action.mock.calls.length === 2);
  expect([booking.status_id, app.scenes]).toEqual([10, []]);
});

test('warns if a message was taken by a colleague or cancelled by the customer', async () => {
  const booking = addMessage(2);
  const start = { ...(booking as unknown as Booking), action };
  Object.assign(booking, { status_id: 3, translator_id: 202 });
  session.store.dispatch(actions.startConvey(start));
  expect((await takeMessage()).notificationType).toBe('warning');
  const { id } = addMessage(5);
  const report = { id, type: 'convey', job_done: 0, comment: 'Ingen svarar', action } as const;
  session.store.dispatch(actions.endConvey(report));
  expect(await takeMessage()).toMatchObject({ notificationType: 'warning', bookingIds: [id] });
  expect(action).not.toHaveBeenCalled();
});

test("shows the booking and the reason if an undelivered message can't be reported", async () => {
  session.server.fail('/job-done', 0);
  const { id } = addMessage(3);
  session.store.dispatch(
    actions.endConvey({ id, type: 'convey', job_done: 0, comment: 'Ingen svarar', action }),
  );
  expect(await takeMessage()).toMatchObject({ bookingIds: [id], label: get('NETWORK_ERROR') });
  expect([state().loading, action.mock.calls]).toEqual([false, []]);
});

test('reports the end of two calls in a row, although the first report fails', async () => {
  const [first, second] = [addMessage(3), addMessage(3)];
  session.server.fail(`/${first.id}/job-done`, 422, { message: 'It was never made' }, 1);
  for (const { id } of [first, second])
    session.store.dispatch(actions.endConvey({ id, type: 'convey', job_done: 1 }));
  expect(await takeMessage()).toMatchObject({
    bookingIds: [first.id],
    label: 'It was never made',
  });
  await until(() => second.status_id === 4);
});
