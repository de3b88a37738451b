import { AppStore } from '@/core/appStore';
import { parseSessionTime, withoutSeconds, withSeconds } from '@/core/clockTimes';
import { get } from '@/i18n';
import {
  fetchWithSpinner,
  inParallel,
  reconcile,
  showSuccess,
  WRITE_ONLY,
  type Change,
} from '../../kit';
import type { SessionTimeReport } from '../forms';
import type { Booking } from '../records';
import { isCompleted } from '../rules';
import { BookingApi } from '../services';
import { alertBookingErrors } from './alertBookingErrors';
import { saveAndRefresh } from './details';
import { historyLoadActions, reloadLists } from './reloadLists';

/** The registered length of a session, "HH:mm". */
export const sessionTimeOf = ({ session_time }: Booking) =>
  withoutSeconds(session_time && parseSessionTime(session_time));

const describeSession = (booking: Booking) =>
  isCompleted(booking) ? `${get('SESSION_TIME')}: ${sessionTimeOf(booking)}` : get('STARTED');

/** For `ensureUnchanged`: describes the session if it has changed since the user saw the booking. */
export const sessionChangesSince = (seen: Booking) => (current: Booking) => {
  const session = describeSession(current);
  return session === describeSession(seen) ? '' : session;
};

/**
 * For interpreters: how often the interpreter has reported the session time. For customers: how
 * often the customer has reported it.
 */
const countReports = (booking: Booking) => {
  const byInterpreter = Number(booking.translator_reported_session_time ?? 0);
  const total = booking.session_time_report_counter ?? 0;
  return AppStore.getState().user.isTranslator ? byInterpreter : total - byInterpreter;
};

/**
 * The time and the break are merged as one field: if the interpreter changes the time while the
 * customer changes the break, this is a conflict.
 */
type Session = { time: string; breakMinutes: number; isConfirmed: boolean };

export const sessionReport = (
  booking: Booking,
  report: SessionTimeReport,
): Change<{ session: Session; comment: string }> => {
  const { session_time, break_minutes, comment } = report;
  const wasCompleted = isCompleted(booking);
  const sessionOf = (version: Booking): Session => ({
    time: isCompleted(version) ? sessionTimeOf(version) : '',
    breakMinutes: version.break_minutes ?? 0,
    // After the session, the customer and the interpreter must each confirm its time, even without
    // a change.
    isConfirmed: !wasCompleted || countReports(version) > 0,
  });
  const time = withoutSeconds(session_time);
  const breakMinutes = break_minutes ?? booking.break_minutes ?? 0;
  return {
    key: ['session', booking.id, wasCompleted],
    desired: { session: { time, breakMinutes, isConfirmed: true }, comment },
    base: { session: sessionOf(booking), comment: '' },
    async fetchCurrent(_desired, attempts) {
      const current = await BookingApi.getBookingById(booking.id).catch((failure) => {
        // If loading fails, a running session can still be ended with the known record. But after
        // an earlier attempt, report the failure: the server may already have saved the time.
        if (wasCompleted || attempts.length) throw failure;
        return booking;
      });
      // The end of a session doesn't count as a report. If the app took its comment for missing, it
      // would send the end again, which uses up the interpreter's only correction.
      const revision = [isCompleted(current), countReports(current)];
      return { session: sessionOf(current), comment: WRITE_ONLY, revision };
    },
    send: ({ session }) =>
      BookingApi.updateSessionTime({
        ...report,
        session_time: session.time === time ? session_time : withSeconds(session.time),
        break_minutes: break_minutes === null ? null : session.breakMinutes,
      }),
    describeConflict({ session }) {
      const lines = [`${get('SESSION_TIME')}: ${session!.time || '–'}`];
      if (session!.breakMinutes !== breakMinutes)
        lines.push(`${get('BREAK_TIME')}: ${session!.breakMinutes} min`);
      return lines.join('\n');
    },
  };
};

export const sessionTimeSagas = alertBookingErrors({
  BOOKING_ACCEPT_SESSION_TIME: inParallel(function* ({ payload: booking }) {
    yield* fetchWithSpinner('BOOKING_SET_LOADING', BookingApi.acceptSessionTime, booking);
    showSuccess('SESSION_TIME_ACCEPTED_TRANSLATOR', { bookingIds: [booking.id], wait: 0 });
  }),

  BOOKING_UPDATE_SESSION_TIME: inParallel(function* ({ payload: report }) {
    const { booking, bookingId } = report;
    yield* saveAndRefresh(bookingId, reconcile(sessionReport(booking, report)));
    yield* reloadLists(historyLoadActions);
    const { isCustomer } = AppStore.getState().user;
    showSuccess(isCustomer ? 'SESSION_TIME_UPDATED_CUSTOMER' : 'SESSION_TIME_UPDATED', {
      bookingIds: [booking.id],
      wait: 0,
    });
  }),
});
