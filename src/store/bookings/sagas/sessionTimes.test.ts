import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import { actions, open, press, scenes, session, state } from './testing/interpreter';
import {
  asShown,
  completed,
  isIdle,
  message,
  sendUnconfirmed,
  sessionTime,
  startedAgo,
  success,
} from './testing/reports';

const toasts: string[] = [];
beforeEach(() => {
  toasts.length = 0;
  plugInToast((text) => void toasts.push(text));
  Config.TRAVEL_TIME_REPORT = 'true';
});

test.each([
  ['the journey', 'a meeting with a paid journey', {}, 'sessionAndTravelTime'],
  ['the feedback', 'a meeting without a paid journey', { pays_travel: false }, 'feedback'],
  ['the feedback', 'a phone call', { type: 'phone' }, 'feedback'],
] as const)('opens %s after %s has ended in time', async (_form, _what, changes, scene) => {
  const booking = session.addBooking({ ...startedAgo(64), ...changes });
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
  ['end', '/end', (booking) => actions.endSession({ booking, ...sessionTime(booking) })],
  [
    'correction',
    '/end',
    (booking) => actions.updateSessionTime({ booking, ...sessionTime(booking) }),
  ],
  ['report that the customer didn’t come', '/invalidate', actions.customerEscaped],
])('names the booking when its %s fails', async (_what, path, report) => {
  // Use a new id: `reconcile` remembers failed requests by id, also in the next tests.
  const booking = session.addBooking({ ...startedAgo(64), id: 7001 });
  session.server.fail(path, 500);
  session.store.dispatch(report(asShown(booking)));
  await until(() => scenes().includes('notificationModal'));
  expect(app.scenes.at(-1)!.params).toMatchObject({
    notificationType: 'warning',
    bookingIds: [booking.id],
  });
});

test('opens the feedback form only after the user has left the inbox conversation', async () => {
  const booking = session.addBooking({ ...startedAgo(64), type: 'phone' });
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

test('doesn’t end a session again that the other side has ended', async () => {
  const booking = session.addBooking({ ...startedAgo(64), type: 'phone' });
  const before = asShown(booking);
  Object.assign(booking, { status_id: 4, session_time: '01:02:03' });
  session.store.dispatch(actions.getSessionTime(before));
  await until(() => app.scenes.length);
  expect([scenes(), session.requestLines('/end')]).toEqual([['feedback'], []]);
  expect([booking.session_time, booking.session_time_report_counter]).toEqual(['01:02:03', 0]);
});

test('offers to correct a much too short session time that the other side reported', async () => {
  const booking = session.addBooking({ ...startedAgo(120), type: 'phone', duration: 120 });
  const before = asShown(booking);
  Object.assign(booking, { status_id: 4, session_time: '00:10:00' });
  session.store.dispatch(actions.getSessionTime(before));
  await until(() => app.scenes.length);
  const shown = app.scenes[0].params!;
  expect(shown.label).toMatch(/00:10$/);
  press(get('EDIT_SESSION'), shown);
  expect([scenes(), toasts]).toEqual([['sessionAndTravelTime'], []]);
  app.scenes.pop()!.params!.onFinishedSessionTime();
  await until(() => scenes().includes('feedback'));
});

test.each([3, 4])(
  'doesn’t end a session that now belongs to another interpreter (status %i)',
  async (status_id) => {
    const booking = session.addBooking(startedAgo(64));
    const before = asShown(booking);
    Object.assign(booking, { status_id, translator_id: 202, session_time: '01:02:03' });
    session.store.dispatch(actions.getSessionTime(before));
    await until(() => app.scenes.length);
    expect(app.scenes[0].params).toMatchObject({
      notificationType: 'warning',
      label: get('BOOKING_TAKEN'),
    });
    expect([session.requestLines('/end'), toasts]).toEqual([[], []]);
  },
);

test.each([
  ['as long as booked', 62],
  ['longer than booked', 90],
])('ends a session that took %s although the booking can’t be loaded', async (_what, minutes) => {
  const booking = session.addBooking({ ...startedAgo(minutes), type: 'phone' });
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

test('asks for the time of a longer session, and then for the journey', async () => {
  const booking = session.addBooking(startedAgo(67));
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

test('saves a comment although the customer has ended the session with the same time', async () => {
  const booking = session.addBooking({ ...startedAgo(70), type: 'phone' });
  const report = { ...sessionTime(booking), comment: 'The customer came late' };
  const payload = { booking: asShown(booking), sessionTime: report };
  session.server.fail(/POST .*\/end/, 0, '', 1);
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect((await message())[0]).toBe('warning');
  // Some servers omit the leading zero of the session time.
  Object.assign(booking, { status_id: 4, session_time: '1:10:00' });
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await message()).toEqual(success());
  expect(booking.session_comment).toBe(report.comment);
});

test.each([
  ['at once when the customer has reported the same time', '01:10:00', 1],
  ['after a message when the customer has corrected the time', '00:45:00', 2],
])('reports the interpreter’s session time %s', async (_when, time, presses) => {
  const booking = session.addBooking({ ...completed, session_time: '01:10:00' });
  const report = {
    ...sessionTime(booking),
    booking: asShown(booking),
    comment: 'The lift was slow',
  };
  Object.assign(booking, { session_time: time, session_time_report_counter: 1 });
  for (let press = 1; press < presses; press++) {
    session.store.dispatch(actions.updateSessionTime(report));
    expect(await message()).toEqual([
      'warning',
      expect.stringContaining(`${get('SESSION_TIME')}: ${time.slice(0, 5)}`),
    ]);
    expect(booking).toMatchObject({ session_time: time, translator_reported_session_time: 0 });
  }
  session.store.dispatch(actions.updateSessionTime(report));
  expect(await message()).toEqual(success('SESSION_TIME_UPDATED'));
  expect(booking).toMatchObject({
    session_time: '01:10:00',
    session_comment: 'The lift was slow',
    translator_reported_session_time: 1,
  });
});

test('doesn’t end a session twice when the response was lost', async () => {
  const booking = session.addBooking({ ...startedAgo(62), type: 'phone' });
  const asSeen = asShown(booking);
  const end = () => session.store.dispatch(actions.getSessionTime(asSeen));
  await sendUnconfirmed(/\/end/, end);
  booking.due = startedAgo(63).due;
  end();
  await until(() => scenes().at(-1) === 'feedback');
  expect(session.requestLines('/end')).toHaveLength(1);
  expect([booking.session_time, booking.translator_reported_session_time]).toEqual([
    expect.stringMatching('01:02:'),
    0,
  ]);
});

test.each([
  ['customer', 'customerEscaped', 10, 'CUSTOMER_DID_NOT_NEED_TRANSLATOR'],
  ['interpreter', 'translatorEscaped', 9, 'SUCCESS'],
] as const)('reports that the %s didn’t come', async (_who, action, status, notice) => {
  const booking = session.addBooking(startedAgo(20));
  open('bookingDetails', asShown(booking));
  session.store.dispatch(actions[action](asShown(booking)));
  await until(() => toasts.length);
  expect([toasts, booking.status_id]).toEqual([[get(notice)], status]);
  const shown = action === 'customerEscaped' ? status : 3;
  expect(app.scenes[0].params!.booking.status_id).toBe(shown);
});

test('shows that the customer has ended the session when they are reported as absent', async () => {
  const booking = session.addBooking(startedAgo(20));
  const shown = asShown(booking);
  Object.assign(booking, { status_id: 4, session_time: '00:15:00' });
  session.store.dispatch(actions.customerEscaped(shown));
  expect(await message()).toEqual(['warning', expect.stringContaining('00:15')]);
  expect(booking.status_id).toBe(4);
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
    const booking = session.addBooking({ ...startedAgo(20), type });
    const isMine = () => state().myBookings.normal.some(({ id }) => id === booking.id);
    session.store.dispatch(actions.getMyBooking());
    await until(isMine);
    session.server.dropResponses(path, 1);
    session.store.dispatch(report(asShown(booking)));
    await until(() => !isMine());
    expect(app.scenes).toEqual([]);
  },
);
