import { get } from '@/i18n';
import { actions, session } from './testing/interpreter';
import {
  asShown,
  completed,
  takeMessageText,
  sessionTime,
  startedMinutesAgo,
  success,
} from './testing/reports';

test('saves the interpreter’s comment although the customer has reported the same session time', async () => {
  const booking = session.addBooking({ ...startedMinutesAgo(70), type: 'phone' });
  const report = { ...sessionTime(booking), comment: 'The customer came late' };
  const payload = { booking: asShown(booking), sessionTime: report };
  session.server.fail(/POST .*\/end/, 0, '', 1);
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect((await takeMessageText())[0]).toBe('warning');
  // Some servers omit the leading zero of the session time.
  Object.assign(booking, { status_id: 4, session_time: '1:10:00' });
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await takeMessageText()).toEqual(success());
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
