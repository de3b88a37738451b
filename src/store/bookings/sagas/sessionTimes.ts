import { AppStore } from '@/core/appStore';
import { minutesOf, parseSessionTime, withoutSeconds, withSeconds } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { userError } from '@/core/http/serviceError';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import type { SessionEnd, SessionTimeReport } from '../forms';
import type { Booking } from '../records';
import { isCancelled, isCompleted } from '../rules';
import { BookingApi } from '../services';
import {
  withSpinner,
  fetchForAccount,
  WRITE_ONLY,
  fetchWithSpinner,
  reconcile,
  put,
  ignoreErrors,
  settled,
  showMessage,
  showSuccess,
  waitUntilInterruptible,
  type Change,
  type Saga,
} from '../../kit';
import { alertBookingErrors } from './alertBookingErrors';
import { changeIn, changeStatus, ensureUnchanged } from './changeStatus';
import { isNoLongerMine } from './decisions';
import { isInFront, reportOn } from './details';
import {
  historyLoadActions,
  reloadLists,
  sessionEndLoadActions,
  withListReload,
} from './reloadLists';

const { acceptSessionTime, customerEscaped, getBookingById, lastSession } = BookingApi;
const { salarySettings, sessionTime, translatorEscaped, updateSessionTime } = BookingApi;

/**
 * In minutes. If the measured session time differs by more than this from the booked or reported
 * time, the user checks it first.
 */
const TOLERANCE = 5;

/**
 * How often the user's side has reported the session time. The server's counter includes both
 * sides.
 */
const countReports = (booking: Booking) => {
  const byInterpreter = Number(booking.translator_reported_session_time ?? 0);
  const total = booking.session_time_report_counter ?? 0;
  return AppStore.getState().user.isTranslator ? byInterpreter : total - byInterpreter;
};

/** The registered length of a session, "HH:mm". */
const sessionTimeOf = ({ session_time }: Booking) =>
  withoutSeconds(session_time && parseSessionTime(session_time));

/**
 * The time and the break are merged as one field: if one side changes the time and the other one
 * the break, both must see the other's change.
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
    // Each side has to confirm the time after the session, even if it is already right.
    isConfirmed: !wasCompleted || countReports(version) > 0,
  });
  const breakMinutes = break_minutes ?? booking.break_minutes ?? 0;
  const time = withoutSeconds(session_time);
  return {
    key: ['session', booking.id, wasCompleted],
    desired: { session: { time, breakMinutes, isConfirmed: true }, comment },
    base: { session: sessionOf(booking), comment: '' },
    async fetchCurrent(_desired, attempts) {
      const current = await getBookingById(booking.id).catch((failure) => {
        // End a running session even if its current record can't be loaded, unless an earlier
        // attempt may have arrived.
        if (wasCompleted || attempts.length) throw failure;
        return booking;
      });
      return { session: sessionOf(current), comment: WRITE_ONLY, revision: countReports(current) };
    },
    send: ({ session }) =>
      updateSessionTime({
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

/** Ends a session once: a second report would replace the first, and use up a correction. */
const sessionEnd = (report: SessionTimeReport): Change<{ isOver: boolean }> => ({
  key: ['end', report.bookingId],
  desired: { isOver: true },
  fetchCurrent: async () => isCompleted(await getBookingById(report.bookingId)) && { isOver: true },
  send: () => updateSessionTime(report),
});

const isReport = (end: SessionEnd): end is SessionEnd & SessionTimeReport => !!end.session_time;

/** Whether the interpreter is paid for the journey to a meeting that has just ended. */
function* isTravelPaid({ id, type }: Booking): Saga<boolean> {
  const { isTranslator } = AppStore.getState().user;
  if (Config.TRAVEL_TIME_REPORT !== 'true' || !isTranslator || type !== BookingType.physical)
    return false;
  // If the request fails, go on without the journey: it can be reported later.
  const fetched = yield* fetchWithSpinner('BOOKING_SET_LOADING', settled(salarySettings), id);
  const setting = fetched.ok ? fetched.data.salaries_setting?.travel_setting : null;
  return !!setting?.pay_travel_time || !!setting?.pay_travel_distance;
}

const endAction = (payload: SessionEnd) => ({ type: 'BOOKING_END_SESSION', payload }) as const;

/** Shows the session time that the other side has registered, and lets the user correct it. */
function showRegisteredTime(booking: Booking) {
  const finish = () => AppStore.dispatch(endAction({ booking }));
  const correct = () =>
    Router.open('sessionAndTravelTime', {
      booking,
      isSessionTime: true,
      isTravelTime: false,
      onFinishedSessionTime: finish,
    });
  const closeAnd = (next: () => void) => () => {
    Router.pop();
    next();
  };
  showMessage('warning', `${get('SESSION_TIME_UPDATED')}: ${sessionTimeOf(booking)}`, {
    bookingIds: [booking.id],
    renderButtons: modalButtons(
      { title: get('EDIT_SESSION'), onPress: closeAnd(correct) },
      { title: get('OK'), onPress: closeAnd(finish), outline: true },
    ),
  });
}

/**
 * Ends a session that took about as long as booked. After a longer one, opens the form for its
 * time.
 */
function* endSession(listed: Booking): Saga {
  const [found, clock] = yield* fetchForAccount(() =>
    Promise.all([settled(getBookingById)(listed.id), settled(sessionTime)(listed)]),
  );
  const booking = found.ok ? found.data : listed;
  if (found.ok && isNoLongerMine(booking)) {
    if (isInFront(booking)) Router.refresh({ booking });
    yield* reloadLists(['BOOKING_GET_MY_BOOKING']);
    throw userError(get(isCancelled(booking) ? 'BOOKING_CANCELLED' : 'BOOKING_TAKEN'));
  }
  if (isCompleted(booking)) {
    const elapsed = clock.ok ? minutesOf(clock.data.data) : NaN;
    const isAsExpected = Math.abs(elapsed - minutesOf(sessionTimeOf(booking))) <= TOLERANCE;
    return isAsExpected ? yield put(endAction({ booking })) : showRegisteredTime(booking);
  }
  if (!clock.ok) throw clock.failure;
  const { data: session_time } = clock.data;
  if (minutesOf(session_time) - (booking.duration ?? 0) > TOLERANCE)
    Router.open('sessionAndTravelTime', {
      booking,
      isSessionTime: true,
      isTravelTime: false,
      sessionTime: session_time,
      onFinishedSessionTime: () => AppStore.dispatch(endAction({ booking })),
    });
  else
    yield put(
      endAction({ booking, bookingId: booking.id, session_time, comment: '', break_minutes: null }),
    );
}

export const describeSession = (booking: Booking) =>
  isCompleted(booking) ? `${get('SESSION_TIME')}: ${sessionTimeOf(booking)}` : get('STARTED');

export const sessionTimeSagas = [
  ...ignoreErrors({
    *BOOKING_GET_LAST_SESSION() {
      yield* fetchForAccount(lastSession);
    },
  }),

  ...alertBookingErrors({
    *'BOOKING_SESSION_TIME.every'({ payload: booking }) {
      // Keep the spinner until BOOKING_END_SESSION shows it again. Otherwise, the button would be
      // enabled between the two actions.
      yield* withSpinner('BOOKING_SET_LOADING', endSession(booking));
    },

    *'BOOKING_END_SESSION.every'({ payload }) {
      const { booking } = payload;
      const scene = Router.currentScene();
      if (isReport(payload))
        yield* withSpinner('BOOKING_SET_LOADING', reconcile(sessionEnd(payload)));
      showToast(get('SUCCESS'));
      yield* reloadLists(sessionEndLoadActions);
      const isPaid = yield* isTravelPaid(booking);
      yield* waitUntilInterruptible(scene);
      if (isPaid)
        Router.open('sessionAndTravelTime', {
          booking,
          isSessionTime: false,
          isTravelTime: true,
          onFinishedTravelTime: () => Router.open('feedback', { booking }),
        });
      else Router.open('feedback', { booking });
    },

    *'BOOKING_ACCEPT_SESSION_TIME.every'({ payload: booking }) {
      yield* fetchWithSpinner('BOOKING_SET_LOADING', acceptSessionTime, booking);
      showSuccess('SESSION_TIME_ACCEPTED_TRANSLATOR', { bookingIds: [booking.id], wait: 0 });
    },

    *'BOOKING_UPDATE_SESSION_TIME.every'({ payload: report }) {
      const { booking, bookingId } = report;
      yield* reportOn(bookingId, reconcile(sessionReport(booking, report)));
      yield* reloadLists(historyLoadActions);
      const { isCustomer } = AppStore.getState().user;
      showSuccess(isCustomer ? 'SESSION_TIME_UPDATED_CUSTOMER' : 'SESSION_TIME_UPDATED', {
        bookingIds: [booking.id],
        wait: 0,
      });
    },

    'BOOKING_CUSTOMER_ESCAPED.every': withListReload(
      sessionEndLoadActions,
      function* ({ payload: booking }) {
        const isDone = ({ status_id }: Booking) =>
          status_id === BookingStatus.notCarriedOutCustomer;
        function* report() {
          yield* ensureUnchanged(booking, changeIn(booking, describeSession), isDone);
          yield* changeStatus(booking.id, () => customerEscaped(booking), isDone);
        }
        yield* reportOn(booking.id, report());
        showToast(get('CUSTOMER_DID_NOT_NEED_TRANSLATOR'));
      },
    ),

    'BOOKING_TRANSLATOR_ESCAPED.every': withListReload(
      sessionEndLoadActions,
      function* ({ payload: booking }) {
        const steps = changeStatus(
          booking.id,
          () => translatorEscaped(booking),
          ({ status_id }) => status_id === BookingStatus.notCarriedOutTranslator,
        );
        yield* withSpinner('BOOKING_SET_LOADING', steps);
        showToast(get('SUCCESS'));
      },
    ),
  }),
];
