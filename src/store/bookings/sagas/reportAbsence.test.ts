import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import { actions, open, session, state } from './testing/interpreter';
import { asShown, sendUnconfirmed, startedMinutesAgo, takeMessageText } from './testing/reports';

const toasts: string[] = [];
beforeEach(() => {
  toasts.length = 0;
  plugInToast((text) => void toasts.push(text));
  Config.TRAVEL_TIME_REPORT = 'true';
});

test.each([
  ['customer', 'customerEscaped', 10, 'CUSTOMER_DID_NOT_NEED_TRANSLATOR'],
  ['interpreter', 'translatorEscaped', 9, 'SUCCESS'],
] as const)('reports that the %s didn’t come', async (_who, action, status, notice) => {
  const booking = session.addBooking(startedMinutesAgo(20));
  open('bookingDetails', asShown(booking));
  session.store.dispatch(actions[action](asShown(booking)));
  await until(() => toasts.length);
  expect([toasts, booking.status_id]).toEqual([[get(notice)], status]);
  const shown = action === 'customerEscaped' ? status : 3;
  expect(app.scenes[0].params!.booking.status_id).toBe(shown);
});

test('shows that the customer ended the session instead of reporting them as absent', async () => {
  const booking = session.addBooking(startedMinutesAgo(20));
  const shown = asShown(booking);
  Object.assign(booking, { status_id: 4, session_time: '00:15:00' });
  session.store.dispatch(actions.customerEscaped(shown));
  expect(await takeMessageText()).toEqual(['warning', expect.stringContaining('00:15')]);
  expect(booking.status_id).toBe(4);
});

test('reports an absent customer only once when the response was lost', async () => {
  const booking = session.addBooking(startedMinutesAgo(20));
  const shown = asShown(booking);
  const report = () => session.store.dispatch(actions.customerEscaped(shown));
  await sendUnconfirmed(/\/invalidate/, report);
  report();
  await until(() => toasts.length);
  expect(session.requestLines('/invalidate')).toHaveLength(1);
});

test.each([
  ['an absent customer', '/invalidate', 'physical', actions.customerEscaped],
  ['an absent interpreter', '/no-show', 'physical', actions.translatorEscaped],
  [
    'a conveyed message',
    '/job-done',
    'convey',
    ({ id }: Booking) => actions.endConvey({ id, type: 'convey', job_done: 1 }),
  ],
] as const)(
  'removes the booking from the list when the response to the report of %s was lost',
  async (_what, path, type, report) => {
    const booking = session.addBooking({ ...startedMinutesAgo(20), type });
    const isMine = () => state().myBookings.normal.some(({ id }) => id === booking.id);
    session.store.dispatch(actions.getMyBooking());
    await until(isMine);
    session.server.dropResponses(path, 1);
    session.store.dispatch(report(asShown(booking)));
    await until(() => !isMine());
    expect(app.scenes).toEqual([]);
  },
);
