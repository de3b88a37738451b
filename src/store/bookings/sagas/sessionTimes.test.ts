/*
 * Checks how a session time is corrected and confirmed once the session has ended, from the
 * interpreter's side and the customer's. The tests change the server's record behind the app's
 * copy, dispatch a report, and compare the message with the stored time and counters. These
 * counters decide whether a report is still needed.
 */
import { get } from '@/i18n';
import { actions, KARIN, session } from './testing/interpreter';
import {
  asShown,
  completed,
  sendUnconfirmed,
  takeMessageText,
  sessionTime,
  startedMinutesAgo,
  success,
} from './testing/reports';

test('lets the interpreter correct a session time whose first response was lost', async () => {
  const booking = session.addBooking({ ...startedMinutesAgo(70), type: 'phone' });
  const report = { ...sessionTime(booking), comment: 'The customer came late' };
  const payload = { booking: asShown(booking), sessionTime: report };
  const end = () => session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  await sendUnconfirmed(/POST .*\/end/, end);
  // Repeats the same payload. The server already has the end, so sending it again would use up the
  // correction that follows.
  end();
  expect(await takeMessageText()).toEqual(success());

  const correction = { ...sessionTime(booking, '01:05:00'), booking: asShown(booking) };
  session.store.dispatch(actions.updateSessionTime(correction));
  expect(await takeMessageText()).toEqual(success('SESSION_TIME_UPDATED'));
  // The correction has no comment of its own.
  expect(booking).toMatchObject({ session_time: '01:05:00', session_comment: report.comment });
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
  // Comes after the copy in `report`, so the app learns of the customer's time only when it loads
  // the booking.
  Object.assign(booking, { session_time: time, session_time_report_counter: 1 });
  // No round for one press, one round for two: the first press only shows the customer's 00:45.
  for (let press = 1; press < presses; press++) {
    session.store.dispatch(actions.updateSessionTime(report));
    expect(await takeMessageText()).toEqual([
      'warning',
      expect.stringContaining(`${get('SESSION_TIME')}: ${time.slice(0, 5)}`),
    ]);
    expect(booking).toMatchObject({ session_time: time, translator_reported_session_time: 0 });
  }
  session.store.dispatch(actions.updateSessionTime(report));
  expect(await takeMessageText()).toEqual(success('SESSION_TIME_UPDATED'));
  expect(booking).toMatchObject({
    session_time: '01:10:00',
    session_comment: 'The lift was slow',
    translator_reported_session_time: 1,
  });
});

test('sends the customer’s confirmation of the session time that the interpreter has reported', async () => {
  const booking = session.addBooking({
    ...completed,
    session_time: '01:10:00',
    session_time_report_counter: 1,
    translator_reported_session_time: 1,
  });
  await session.signIn(KARIN);
  // Nothing changes in the time, yet it must be sent: `countReports` gives the customer 1 - 1 = 0
  // reports, so their confirmation is outstanding. Sending it raises the total to 2.
  const confirmation = { ...sessionTime(booking), booking: asShown(booking) };
  session.store.dispatch(actions.updateSessionTime(confirmation));
  expect(await takeMessageText()).toEqual(success('SESSION_TIME_UPDATED_CUSTOMER'));
  expect(booking.session_time_report_counter).toBe(2);
});
