/*
 * Asks the back-end for the invoice of a booking, after saving a corrected session time if one is
 * sent along, and either opens it as a PDF or leaves its path in the store.
 */
import { call, delay } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import {
  busy,
  fetchOwn,
  loading,
  openFetched,
  popFrom,
  put,
  quiet,
  sceneInFront,
  warning,
} from '../../kit';
import type { CostingRequest } from '../forms';
import { BookingApi } from '../services';
import { reportSessionTime } from './reportingSession';
import { reportOn } from './reportingShown';

const SPINNER_STAYS = 1000;
/** A viewer doesn't open over a spinner that is still fading. */
const SPINNER_FADES = 500;

/** Gives the invoice, which the back-end makes of the time that it holds. */
function* fetchInvoice({ booking, sessionTime }: CostingRequest): Generator<any, string, any> {
  if (sessionTime) {
    const check = sceneInFront();
    // A failure here ends the request: the scene stays open and no invoice of the old time is
    // fetched.
    const show = yield* reportOn(booking.id, reportSessionTime(sessionTime));
    popFrom(check);
    show();
  }
  const path = yield* fetchOwn(BookingApi.costing, booking);
  yield delay(SPINNER_STAYS);
  return path;
}

export const costingSagas = [
  ...warning({
    *'BOOKING_GET_COSTING.every'({ payload: request }) {
      const path = yield* busy('BOOKING_SET_LOADING', fetchInvoice(request));
      // With the second that fetchInvoice waits, the viewer opens 1.5 seconds after the path has
      // arrived at the earliest.
      yield delay(SPINNER_FADES);
      yield call(openFetched, path, 'application/pdf');
    },
  }),

  ...quiet({
    *BOOKING_DOWNLOAD_COSTING_FILE({ payload: booking }) {
      // Until it is there, there is none.
      AppStore.dispatch({ type: 'BOOKING_SET_IS_SUCCESS', payload: false });
      // If this throws, the false set above stays.
      const costingFilePath = yield* loading('BOOKING_SET_LOADING', BookingApi.costing, booking);
      yield put({ type: 'BOOKING_SET_COSTING_FILE_DATA', costingFilePath });
      yield put({ type: 'BOOKING_SET_IS_SUCCESS', payload: true });
    },
  }),
];
