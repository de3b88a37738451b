import { AppStore } from '@/core/appStore';
import { minutesOf } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BookingType } from '@/core/constants';
import { ensureOnline } from '@/core/http/connection';
import { userError } from '@/core/http/serviceError';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import {
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  inParallel,
  isRejectedByServer,
  put,
  reconcile,
  settled,
  showMessage,
  waitUntilInterruptible,
  withSpinner,
  type Change,
  type Saga,
} from '../../kit';
import type { SessionEnd, SessionTimeReport } from '../forms';
import type { Booking } from '../records';
import { isCancelled, isCompleted } from '../rules';
import { BookingApi } from '../services';
import { alertBookingErrors } from './alertBookingErrors';
import { isNoLongerMine } from './changeStatus';
import { isInFront } from './details';
import { reloadLists, sessionEndLoadActions } from './reloadLists';
import { sessionTimeOf } from './sessionTimes';

/**
 * By how much the measured session time may exceed the booked time, or differ from the reported
 * time, before the user has to check it.
 */
const TOLERANCE_MINUTES = 5;

const isSimilar = (time: string, other: string) =>
  Math.abs(minutesOf(time) - minutesOf(other)) <= TOLERANCE_MINUTES;

const endAction = (payload: SessionEnd) => ({ type: 'BOOKING_END_SESSION', payload }) as const;

/** Opens the form for the session time. When the user has saved it, the session ends. */
const openTimeForm = (booking: Booking, sessionTime?: string) =>
  Router.open('sessionAndTravelTime', {
    booking,
    isSessionTime: true,
    isTravelTime: false,
    sessionTime,
    onFinishedSessionTime: () => AppStore.dispatch(endAction({ booking })),
  });

/**
 * Shows the session time that the other participant (customer or interpreter) has reported, and
 * lets the user correct it.
 */
function showRegisteredTime(booking: Booking) {
  const correct = () => {
    Router.pop();
    openTimeForm(booking);
  };
  const accept = () => {
    Router.pop();
    AppStore.dispatch(endAction({ booking }));
  };
  showMessage('warning', `${get('SESSION_TIME_UPDATED')}: ${sessionTimeOf(booking)}`, {
    bookingIds: [booking.id],
    renderButtons: modalButtons(
      { title: get('EDIT_SESSION'), onPress: correct },
      { title: get('OK'), onPress: accept, outline: true },
    ),
  });
}

function* ensureStillMine(current: Booking) {
  if (!isNoLongerMine(current)) return;
  if (isInFront(current)) Router.refresh({ booking: current });
  yield* reloadLists(['BOOKING_GET_MY_BOOKING']);
  throw userError(get(isCancelled(current) ? 'BOOKING_CANCELLED' : 'BOOKING_TAKEN'));
}

/**
 * Ends a session with the time that the server has measured. If this time is missing or much longer
 * than booked, opens a form to enter it.
 */
function* endSession(listed: Booking): Saga {
  yield* fetchForAccount(ensureOnline);
  const [found, measured] = yield* fetchForAccount(() =>
    Promise.all([
      settled(BookingApi.getBookingById)(listed.id),
      settled(BookingApi.sessionTime)(listed),
    ]),
  );
  const booking = found.ok ? found.data : listed;
  if (found.ok) yield* ensureStillMine(booking);
  const session_time = (measured.ok && measured.data.data) || '';
  if (isCompleted(booking)) {
    if (isSimilar(session_time, sessionTimeOf(booking))) yield put(endAction({ booking }));
    else showRegisteredTime(booking);
    return;
  }

  if (!measured.ok && isRejectedByServer(measured.failure)) throw measured.failure;
  const isInTime = minutesOf(session_time) - (booking.duration ?? 0) <= TOLERANCE_MINUTES;
  if (isInTime)
    yield put(
      endAction({ booking, bookingId: booking.id, session_time, comment: '', break_minutes: null }),
    );
  else openTimeForm(booking, session_time);
}

const isReport = (end: SessionEnd): end is SessionEnd & SessionTimeReport => !!end.session_time;

/**
 * Reports the end of a session only once: the server would treat a second report as a correction of
 * the session time, and it accepts only one correction.
 */
const sessionEnd = (report: SessionTimeReport): Change<{ time: string }> => ({
  key: ['end', report.bookingId],
  desired: { time: report.session_time },
  async fetchCurrent({ time }, attempts) {
    const current = await BookingApi.getBookingById(report.bookingId);
    if (!isCompleted(current)) return false;
    const registered = sessionTimeOf(current);
    const isOwn = [{ time }, ...attempts].some((sent) => isSimilar(sent.time!, registered));
    // If the registered time is very different, the other participant has reported it: return it,
    // so that the user sees the conflict.
    return { time: isOwn || !registered ? time : registered };
  },
  send: () => BookingApi.updateSessionTime(report),
  describeConflict: ({ time }) => `${get('SESSION_TIME')}: ${time}`,
});

function* hasPaidTravel({ id, type }: Booking): Saga<boolean> {
  const { isTranslator } = AppStore.getState().user;
  if (Config.TRAVEL_TIME_REPORT !== 'true' || !isTranslator || type !== BookingType.physical)
    return false;
  const request = settled(BookingApi.salarySettings);
  const fetched = yield* fetchWithSpinner('BOOKING_SET_LOADING', request, id);
  // If the request fails, end the session without asking for a travel report: the interpreter can
  // send it later.
  const setting = fetched.ok ? fetched.data.salaries_setting?.travel_setting : null;
  return !!setting?.pay_travel_time || !!setting?.pay_travel_distance;
}

export const sessionEndSagas = [
  ...ignoreErrors({
    *BOOKING_GET_LAST_SESSION() {
      yield* fetchForAccount(BookingApi.lastSession);
    },
  }),

  ...alertBookingErrors({
    BOOKING_SESSION_TIME: inParallel(function* ({ payload: booking }) {
      // Keep the spinner until BOOKING_END_SESSION shows it again. Otherwise, the user could press
      // a button between the two actions.
      yield* withSpinner('BOOKING_SET_LOADING', endSession(booking));
    }),

    BOOKING_END_SESSION: inParallel(function* ({ payload: end }) {
      const { booking } = end;
      const scene = Router.currentScene();
      if (isReport(end)) yield* withSpinner('BOOKING_SET_LOADING', reconcile(sessionEnd(end)));
      showToast(get('SUCCESS'));
      yield* reloadLists(sessionEndLoadActions);

      const openFeedback = () => Router.open('feedback', { booking });
      const isTravelPaid = yield* hasPaidTravel(booking);
      yield* waitUntilInterruptible(scene);
      if (isTravelPaid)
        Router.open('sessionAndTravelTime', {
          booking,
          isSessionTime: false,
          isTravelTime: true,
          onFinishedTravelTime: openFeedback,
        });
      else openFeedback();
    }),
  }),
];
