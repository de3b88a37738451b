/*
 * Saves a session time, a journey and a fee as one report through reportAll, then closes the form,
 * asks for fresh lists and goes on to the next step or the success message.
 */
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { LATER, put, showSuccess, warning } from '../../kit';
import { reportAll } from './reportingParts';
import { reportOn } from './reportingShown';

export const combinedSagas = warning(
  {
    *'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME.every'({ payload: report, cb }) {
      const { booking, sessionTime, travelTime } = report;
      const show = yield* reportOn(booking.id, reportAll(report));
      cb?.();
      yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
      Router.close('sessionAndTravelTime');
      yield put({ type: 'BOOKING_GET_BOOKINGS_TO_REPORT' });
      // Runs after the close, because it refreshes the scene in front, and only if that one holds
      // this booking.
      show();
      const goOn = sessionTime?.onFinishedSessionTime ?? travelTime?.onFinishedTravelTime;
      if (goOn) goOn();
      else showSuccess('SUCCESS', { booking, wait: LATER });
    },
  },
  ({ payload: { booking } }, { message }) => ({
    booking,
    wait: 0,
    ...(message === 'translator_did_report_session_time' && {
      label: get('SESSION_TIME_DID_REPORTED'),
    }),
  }),
);
