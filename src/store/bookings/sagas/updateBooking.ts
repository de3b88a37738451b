import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import {
  closeForm,
  fetchForAccount,
  fetchWithSpinner,
  inParallel,
  openLater,
  preview,
  put,
  reconcile,
  showSuccess,
  waitUntilInFront,
  withSpinner,
  type Saga,
} from '../../kit';
import type { BookingChange } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { errorSummary } from '../services/errorTexts';
import { uploadFiles, uploadOnce } from '../services/uploads';
import { alertBookingErrors } from './alertBookingErrors';
import { bookingUpdate, buildOrder } from './bookingUpdate';
import { tryFetchBooking } from './details';
import { reloadLists, reloadOnFailure } from './reloadLists';

/**
 * Below this number of matching interpreters, the customer is warned that the booking may not be
 * accepted.
 */
const MIN_INTERPRETERS = 50;

/** Validates a change. Returns what the customer has to confirm before it is saved, if anything. */
function* findConsequences(change: BookingChange, shownStatus: Booking['status_id']) {
  const pendingUpdate = yield* preview(bookingUpdate(change));
  if (!pendingUpdate) return undefined;
  const order = buildOrder(change, pendingUpdate.fields, pendingUpdate.record.current);
  const validation = yield* fetchForAccount(BookingApi.validateEditBooking, order);
  // As long as the booking has no interpreter, the customer can change it without a warning.
  if (shownStatus === BookingStatus.pending) return undefined;
  const consequences = {
    isPassedLateCancellation: validation.status_id !== BookingStatus.canceled,
    isFewTranslatorsMatching: validation.total_translators < MIN_INTERPRETERS,
  };
  return Object.values(consequences).includes(true) ? consequences : undefined;
}

function* save(change: BookingChange): Saga<Booking | undefined> {
  const { files, documentsToRemove, booking } = change;
  if (documentsToRemove?.length) logAction('Delete Attachments Permenantly', booking);
  const uploaded = yield call(uploadFiles, files, () => 'attachment', uploadOnce);
  yield* reconcile(bookingUpdate(change, uploaded));
  return yield* tryFetchBooking(booking.id);
}

/** After the return to the list, the details open first, then the message over them. */
const DETAILS_DELAY_MS = 500;
const MESSAGE_DELAY_MS = 2000;

const returnToList = (booking?: Booking) => {
  // Close the old details: in the tab of an order form, they would stay open.
  if (Router.currentScene() === 'subBookingDetails') Router.pop();
  Router.popTo('subCustomerMyBooking');
  if (booking) openLater('bookingDetails', { booking }, DETAILS_DELAY_MS);
};

const INVALID_ADDRESS = 'Vänligen ange en giltig mailadress.';

/**
 * The error text for a rejected change. If the server gives no reason, it is usually an invalid
 * e-mail address.
 */
const rejectionText = (failure: { status: number }) => {
  const text = errorSummary(failure);
  const hasReason = failure.status !== 422 || text !== get('SOMETHING_WENT_WRONG');
  return hasReason ? text : INVALID_ADDRESS;
};

/** The lists that show the changed booking. */
const lists = ['BOOKING_GET_MY_BOOKING'] as const;

export const updateSagas = [
  ...alertBookingErrors(
    {
      *BOOKING_VALIDATE_EDIT_BOOKING({ payload: change, bookingStatus }) {
        const steps = reloadOnFailure(lists, findConsequences(change, bookingStatus));
        const consequences = yield* withSpinner('BOOKING_SET_LOADING', steps);
        const update = { type: 'BOOKING_UPDATE_BOOKING', payload: change } as const;
        if (consequences)
          Router.open('editConfirmationModal', {
            ...consequences,
            proceed: () => AppStore.dispatch(update),
          });
        else yield put(update);
      },
    },
    (_change, failure) => ({ label: errorSummary(failure) }),
  ),

  ...alertBookingErrors(
    {
      BOOKING_UPDATE_BOOKING: inParallel(function* ({ payload: change }) {
        const steps = reloadOnFailure(lists, save(change));
        const booking = yield* withSpinner('BOOKING_SET_LOADING', steps);
        yield* reloadLists(lists);
        showSuccess('SUCCESS', { bookingIds: [change.booking.id], wait: MESSAGE_DELAY_MS });
        // Wait until the user has closed the message: returning to the list would close it unread.
        yield* waitUntilInFront(Router.uncoveredScene());
        if (closeForm(change.formId)) returnToList(booking);
      }),
    },
    (_change, failure) => ({ label: rejectionText(failure) }),
  ),

  ...alertBookingErrors({
    *BOOKING_UPDATE_PHYSICAL_VIDEO({ payload: booking }) {
      yield* fetchWithSpinner('BOOKING_SET_LOADING', BookingApi.editPhysicalVideo, booking);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      showSuccess('SUCCESS', { wait: 0 });
    },
  }),
];
