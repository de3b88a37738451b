import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { actions, pressIn, scenes, session, state } from './testing/interpreter';
import {
  asShown,
  isIdle,
  sendUnconfirmed,
  sessionTime,
  startedMinutesAgo,
} from './testing/reports';

const toasts: string[] = [];
beforeEach(() => {
  toasts.length = 0;
  plugInToast((text) => void toasts.push(text));
  Config.TRAVEL_TIME_REPORT = 'true';
});

test.each([
  ['the travel report', 'a meeting with a paid journey', {}, 'sessionAndTravelTime'],
  ['the feedback form', 'a meeting without a paid journey', { pays_travel: false }, 'feedback'],
  ['the feedback form', 'a phone call', { type: 'phone' }, 'feedback'],
] as const)('opens %s after %s has ended in time', async (_form, _what, changes, scene) => {
  const booking = session.addBooking({ ...startedMinutesAgo(64), ...changes });
  const end = actions.getSessionTime(asShown(booking));
  session.store.dispatch(end);
  session.store.dispatch(end);
  await until(() => app.scenes.length);
  expect([booking.status_id, booking.session_time]).toEqual([4, expect.stringMatching('01:04:')]);
  expect(session.requestLines('/end')).toHaveLength(1);
  expect(toasts).toEqual([get('SUCCESS')]);
  expect(scenes()).toEqual([scene]);
  if (scene === 'feedback') return;
  expect(app.scenes[0].params).toMatchObject({ isSessionTime: false, isTravelTime: true });
  app.scenes[0].params!.onFinishedTravelTime();
  expect(scenes()).toEqual([scene, 'feedback']);
});

test.each<[string, string, (booking: Booking) => any]>([
  [
    'the end of a session',
    '/end',
    (booking) => actions.endSession({ booking, ...sessionTime(booking) }),
  ],
  [
    'the correction of a session time',
    '/end',
    (booking) => actions.updateSessionTime({ booking, ...sessionTime(booking) }),
  ],
  ['the report of an absent customer', '/invalidate', actions.customerEscaped],
  ['an invoice', '/invoice/pdf', (booking) => actions.getCosting({ booking })],
  [
    'the removal of a receipt',
    '/attachments',
    (booking) => actions.deleteExpenseAttachment({ booking, expense: { id: 1 }, attachmentId: 1 }),
  ],
])('names the booking in the error message when %s fails', async (_what, path, report) => {
  // Use a new id: `reconcile` remembers failed requests by id, also in the next tests.
  const booking = session.addBooking({ ...startedMinutesAgo(64), id: 7001 });
  session.server.fail(path, 500);
  session.store.dispatch(report(asShown(booking)));
  await until(() => scenes().includes('notificationModal'));
  expect(app.scenes.at(-1)!.params).toMatchObject({
    notificationType: 'warning',
    bookingIds: [booking.id],
  });
});

test('opens the feedback form only after the user has left the inbox conversation', async () => {
  const booking = session.addBooking({ ...startedMinutesAgo(64), type: 'phone' });
  const release = session.server.hold('/end');
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  await until(() => session.requestLines('/end').length);
  app.scenes.push({ key: 'thread' });
  release();
  await until(() => toasts.length && !state().loading);
  expect(scenes()).toEqual(['thread']);
  app.scenes.pop();
  await until(() => scenes().includes('feedback'));
});

test('doesn’t end a session again that the customer has already ended', async () => {
  const booking = session.addBooking({ ...startedMinutesAgo(64), type: 'phone' });
  const before = asShown(booking);
  Object.assign(booking, { status_id: 4, session_time: '01:02:03' });
  session.store.dispatch(actions.getSessionTime(before));
  await until(() => app.scenes.length);
  expect([scenes(), session.requestLines('/end')]).toEqual([['feedback'], []]);
  expect([booking.session_time, booking.session_time_report_counter]).toEqual(['01:02:03', 0]);
});

test('offers to correct a much too short session time that the other side reported', async () => {
  const booking = session.addBooking({ ...startedMinutesAgo(120), type: 'phone', duration: 120 });
  const before = asShown(booking);
  Object.assign(booking, { status_id: 4, session_time: '00:10:00' });
  session.store.dispatch(actions.getSessionTime(before));
  await until(() => app.scenes.length);
  const shown = app.scenes[0].params!;
  expect(shown.label).toMatch(/00:10$/);
  pressIn(get('EDIT_SESSION'), shown);
  expect([scenes(), toasts]).toEqual([['sessionAndTravelTime'], []]);
  app.scenes.pop()!.params!.onFinishedSessionTime();
  await until(() => scenes().includes('feedback'));
});

test('shows the time that the customer has reported when the interpreter’s own report fails', async () => {
  const booking = session.addBooking({ ...startedMinutesAgo(120), type: 'phone', duration: 120 });
  session.server.fail('/end', 500, {}, 1);
  const release = session.server.hold('/end');
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  await until(() => session.requestLines('/end').length);
  Object.assign(booking, { status_id: 4, session_time: '00:10:00' });
  release();
  await until(() => app.scenes.length);
  expect([app.scenes[0].params!.label, toasts]).toEqual([expect.stringMatching('00:10'), []]);
});

test.each([
  ['started', 3],
  ['completed', 4],
])('doesn’t end a session that another interpreter has already %s', async (_what, status_id) => {
  const booking = session.addBooking(startedMinutesAgo(64));
  const before = asShown(booking);
  Object.assign(booking, { status_id, translator_id: 202, session_time: '01:02:03' });
  session.store.dispatch(actions.getSessionTime(before));
  await until(() => app.scenes.length);
  expect(app.scenes[0].params).toMatchObject({
    notificationType: 'warning',
    label: get('BOOKING_TAKEN'),
  });
  expect([session.requestLines('/end'), toasts]).toEqual([[], []]);
});

test.each([
  ['the interpreter’s id as text', { translator_id: '201' }],
  ['no interpreter', null],
])('ends a session although the server sends %s', async (_what, assigned_translator) => {
  const booking = session.addBooking({ ...startedMinutesAgo(62), type: 'phone' });
  const loaded = { ...(await BookingApi.getBookingById(booking.id)), assigned_translator };
  session.server.respond(`/bookings/${booking.id}?`, { data: { booking: loaded } });
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  await until(() => booking.status_id === 4);
});

test.each([
  ['as long as booked', 62],
  ['longer than booked', 90],
])('ends a session that took %s although the booking can’t be loaded', async (_what, minutes) => {
  const booking = session.addBooking({ ...startedMinutesAgo(minutes), type: 'phone' });
  session.server.fail(/GET .*\/core\/bookings\/\d+\?/, 500);
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  await until(() => app.scenes.length);
  if (booking.status_id === 3)
    session.store.dispatch(
      actions.saveSessionAndTravelTime({
        booking: asShown(booking),
        sessionTime: sessionTime(booking, '01:30:00'),
      }),
    );
  await until(() => booking.status_id === 4);
});

test('asks for the session time, then the journey, when a session took longer than booked', async () => {
  const booking = session.addBooking(startedMinutesAgo(67));
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  await until(() => app.scenes.length);
  const { onFinishedSessionTime, ...shown } = app.scenes[0].params!;
  expect(shown).toMatchObject({ isSessionTime: true, sessionTime: expect.stringMatching('01:07') });
  expect([booking.status_id, isIdle()]).toEqual([3, true]);

  const report = { ...sessionTime(booking), onFinishedSessionTime };
  const payload = { booking: asShown(booking), sessionTime: report };
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  await until(() => app.scenes[0]?.params?.isTravelTime);
  expect([scenes(), booking.session_time]).toEqual([['sessionAndTravelTime'], '01:10:00']);
  expect(session.requestLines('/end')).toHaveLength(1);
});

test.each<[string, (path: string) => void]>([
  ['is empty', (path) => session.server.respond(path, { data: '' })],
  ['is missing', (path) => session.server.respond(path, { data: null })],
  ['can’t be loaded', (path) => session.server.fail(path, 500)],
])('asks for the session time when the measured one %s', async (_what, answer) => {
  const booking = session.addBooking(startedMinutesAgo(60));
  answer('/current-session-time');
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  await until(() => app.scenes.length);
  expect([scenes(), toasts]).toEqual([['sessionAndTravelTime'], []]);
});

test.each([
  ['the device is offline', () => (mockDevice.connected = false), get('NETWORK_ERROR')],
  [
    'the server rejects the request',
    () => session.server.fail('/current-session-time', 422, { message: 'Too early' }),
    'Too early',
  ],
])(
  'shows the reason instead of asking for the session time when %s',
  async (_when, fail, label) => {
    const booking = session.addBooking(startedMinutesAgo(60));
    fail();
    session.store.dispatch(actions.getSessionTime(asShown(booking)));
    await until(() => app.scenes.length);
    expect(app.scenes).toMatchObject([{ key: 'notificationModal', params: { label } }]);
  },
);

test('doesn’t end a session twice when the response was lost', async () => {
  const booking = session.addBooking({ ...startedMinutesAgo(62), type: 'phone' });
  const asSeen = asShown(booking);
  const end = () => session.store.dispatch(actions.getSessionTime(asSeen));
  await sendUnconfirmed(/\/end/, end);
  booking.due = startedMinutesAgo(63).due;
  end();
  await until(() => scenes().at(-1) === 'feedback');
  expect(session.requestLines('/end')).toHaveLength(1);
  expect([booking.session_time, booking.translator_reported_session_time]).toEqual([
    expect.stringMatching('01:02:'),
    0,
  ]);
});
