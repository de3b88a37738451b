import { call, delay } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import type { CostingRequest } from '../forms';
import { BookingApi } from '../services';
import {
  closeIfInFront,
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  inParallel,
  openDownload,
  put,
  reconcile,
  withSpinner,
  type Saga,
} from '../../kit';
import { alertBookingErrors } from './alertBookingErrors';
import { ensureUnchanged } from './changeStatus';
import { isInFront, saveAndRefresh, tryFetchBooking } from './details';
import { historyLoadActions, reloadLists } from './reloadLists';
import { sessionChangesSince, sessionReport } from './sessionTimes';

const SPINNER_DURATION_MS = 1000;
/** The file viewer opens after this time, when the spinner has faded out. */
const FADE_DURATION_MS = 500;

/**
 * Saves the session time first if the user has corrected it: the server makes the invoice from it.
 */
function* fetchInvoice(request: CostingRequest): Saga<string> {
  const { booking, sessionTime, isTimeAgreed } = request;
  if (isTimeAgreed)
    yield* ensureUnchanged(booking, sessionChangesSince(booking), { isCheckRequired: true });
  if (sessionTime) {
    const form = Router.sceneId();
    const steps = reconcile(sessionReport(booking, sessionTime));
    try {
      yield* saveAndRefresh(booking.id, steps, () => closeIfInFront(form));
    } catch (failure) {
      // Somebody else may have changed the session time: show the current one in the form.
      const current = yield* tryFetchBooking(booking.id);
      if (current && isInFront(current, 'editSessionTimeModal'))
        Router.refresh({ booking: current });
      throw failure;
    }
    yield* reloadLists(historyLoadActions);
  }
  const path = yield* fetchForAccount(BookingApi.costing, booking);
  yield delay(SPINNER_DURATION_MS);
  return path;
}

export const invoiceSagas = [
  ...alertBookingErrors({
    BOOKING_GET_COSTING: inParallel(function* ({ payload: request }) {
      const path = yield* withSpinner('BOOKING_SET_LOADING', fetchInvoice(request));
      yield delay(FADE_DURATION_MS);
      yield call(openDownload, path, 'application/pdf');
    }),
  }),

  ...ignoreErrors({
    *BOOKING_DOWNLOAD_COSTING_FILE({ payload: booking }) {
      AppStore.dispatch({ type: 'BOOKING_SET_IS_SUCCESS', payload: false });
      const costingFilePath = yield* fetchWithSpinner(
        'BOOKING_SET_LOADING',
        BookingApi.costing,
        booking,
      );
      yield put({ type: 'BOOKING_SET_COSTING_FILE_DATA', costingFilePath });
      yield put({ type: 'BOOKING_SET_IS_SUCCESS', payload: true });
    },
  }),
];
