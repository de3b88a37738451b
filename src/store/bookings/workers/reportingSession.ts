import { select } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { minutesOf } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { busy, fetchOwn, loading, put, quiet, settled, showSuccess, warning } from '../../kit';
import type { SessionEnd, SessionTimeReport } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { reloading } from './reloading';
import { sendOnce } from './reportingOnce';
import { reportOn } from './reportingShown';

const { acceptSessionTime, customerEscaped, getBookingById, lastSession } = BookingApi;
const { salarySettings, sessionTime, translatorEscaped, updateSessionTime } = BookingApi;

/** Minutes that a session may take longer before the interpreter is asked about its time. */
const GRACE = 5;

/** Whether the booking holds what is reported, and not from before. */
const hasSessionTime = async (report: SessionTimeReport): Promise<boolean> => {
  const { booking: before, bookingId, session_time, break_minutes, comment } = report;
  const now = await getBookingById(bookingId);
  const isSame =
    now.status_id === BookingStatus.completed &&
    now.session_time?.slice(0, 5) === session_time.slice(0, 5) &&
    (break_minutes === null || break_minutes === now.break_minutes);
  const isNew =
    before?.status_id !== BookingStatus.completed ||
    (now.session_time_report_counter ?? 0) > (before.session_time_report_counter ?? 0);
  // Interpreters report it once. Who says the same again has nothing left to say.
  const isRepeated =
    !comment && AppStore.getState().user.isTranslator && !!now.translator_reported_session_time;
  return isSame && (isNew || isRepeated);
};

const sendSessionTime = (report: SessionTimeReport, what: unknown): Generator<any, void, any> =>
  sendOnce(
    [['session', report.bookingId], what],
    () => updateSessionTime(report),
    () => hasSessionTime(report),
  );

export const reportSessionTime = (report: SessionTimeReport) => {
  const { session_time, break_minutes, comment } = report;
  return sendSessionTime(report, [session_time, break_minutes, comment]);
};

/** Its clock runs on: a later time doesn't make it another end. */
const endSession = (report: SessionTimeReport) => sendSessionTime(report, 'end');

const isReport = (end: SessionEnd): end is SessionEnd & SessionTimeReport => !!end.session_time;

/** Whether the way to a meeting that just ended is to be reported. */
function* isTravelPaid({ id, type }: Booking): Generator<any, boolean, any> {
  const isTranslator: boolean = yield select(({ user }) => user.isTranslator);
  if (Config.TRAVEL_TIME_REPORT !== 'true' || !isTranslator || type !== BookingType.physical)
    return false;
  // The session has ended, whether this is known or not; the way can still be reported later.
  const found = yield* loading('BOOKING_SET_LOADING', settled(salarySettings), id);
  const setting = found.ok ? found.answer.salaries_setting?.travel_setting : null;
  return !!setting?.pay_travel_time || !!setting?.pay_travel_distance;
}

/** Ends a session that took about as long as booked; otherwise the interpreter looks at its time. */
function* endOrAsk(booking: Booking): Generator<any, void, any> {
  const { data: session_time } = yield* fetchOwn(sessionTime, booking);
  const end = (payload: SessionEnd) => ({ type: 'BOOKING_END_SESSION', payload }) as const;
  if (minutesOf(session_time) - (booking.duration ?? 0) > GRACE)
    Router.open('sessionAndTravelTime', {
      booking,
      isSessionTime: true,
      isTravelTime: false,
      sessionTime: session_time,
      onFinishedSessionTime: () => AppStore.dispatch(end({ booking })),
    });
  else
    yield put(
      end({ booking, bookingId: booking.id, session_time, comment: '', break_minutes: null }),
    );
}

const noticeOfChange = () =>
  AppStore.getState().user.isCustomer ? 'SESSION_TIME_UPDATED_CUSTOMER' : 'SESSION_TIME_UPDATED';

export const sessionSagas = [
  ...quiet({
    *BOOKING_GET_LAST_SESSION() {
      yield* fetchOwn(lastSession);
    },
  }),

  ...warning(
    {
      *'BOOKING_SESSION_TIME.every'({ payload: booking }) {
        // The end begins under the same spinner: in between, the button would be free.
        yield* busy('BOOKING_SET_LOADING', endOrAsk(booking));
      },
    },
    ({ payload: booking }) => ({ booking }),
  ),

  ...warning({
    *'BOOKING_END_SESSION.every'({ payload }) {
      const { booking } = payload;
      if (isReport(payload)) yield* busy('BOOKING_SET_LOADING', endSession(payload));
      showToast(get('SUCCESS'));
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      if (yield* isTravelPaid(booking))
        Router.open('sessionAndTravelTime', {
          booking,
          isSessionTime: false,
          isTravelTime: true,
          onFinishedTravelTime: () => Router.open('feedback', { booking }),
        });
      else Router.open('feedback', { booking });
    },

    *'BOOKING_ACCEPT_SESSION_TIME.every'({ payload: booking }) {
      yield* loading('BOOKING_SET_LOADING', acceptSessionTime, booking);
      showSuccess('SESSION_TIME_ACCEPTED_TRANSLATOR', { wait: 0 });
    },

    *'BOOKING_UPDATE_SESSION_TIME.every'({ payload: report }) {
      const show = yield* reportOn(report.bookingId, reportSessionTime(report));
      show();
      yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
      showSuccess(noticeOfChange(), { wait: 0 });
    },

    // Under way it stands among the user's bookings, and over in the history.
    'BOOKING_CUSTOMER_ESCAPED.every': reloading(
      'BOOKING_GET_MY_BOOKING',
      'BOOKING_GET_BOOKING_HISTORY',
    )(function* ({ payload: booking }) {
      const show = yield* reportOn(booking.id, fetchOwn(customerEscaped, booking));
      show();
      showToast(get('CUSTOMER_DID_NOT_NEED_TRANSLATOR'));
    }),

    'BOOKING_TRANSLATOR_ESCAPED.every': reloading('BOOKING_GET_MY_BOOKING')(function* ({
      payload: booking,
    }) {
      yield* loading('BOOKING_SET_LOADING', translatorEscaped, booking);
      showToast(get('SUCCESS'));
    }),
  }),
];
