import { AppStore } from '@/core/appStore';
import { ensureOnline } from '@/core/http/connection';
import { parsedError, userError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { readContract } from '../contract';
import type { CancelAndConvey, ConveyOrder, OrderValidation } from '../forms';
import type { Booking } from '../records';
import { isCancelled } from '../rules';
import { BookingApi } from '../services';
import { errorDetails, errorSummary } from '../services/errorTexts';
import {
  type FailureMessage,
  withSpinner,
  callTyped,
  fetchForAccount,
  keyForAccount,
  put,
  alertErrors,
  ignoreErrors,
  waitUntilInterruptible,
} from '../../kit';
import { ensureUnchanged } from './changeStatus';
import { callUs, cancelOrWithdraw, isTooLate, cancellationErrorOptions } from './cancelBooking';
import { findDuplicates } from './duplicateOrders';
import { prepareConveying } from './orderRequests';
import { duplicatesQuestion, similarBookingQuestion } from './orderTexts';
import { reloadLists, withListReload } from './reloadLists';
import { createOrFind, forgetUnconfirmed } from './unconfirmedOrders';

const askInAlert = (question: string) =>
  new Promise<boolean>((answer) =>
    showAlert('', question, [
      { text: get('NO'), style: 'cancel', onPress: () => answer(false) },
      { text: get('YES'), style: 'destructive', onPress: () => answer(true) },
    ]),
  );

/**
 * Throws if the order lacks fields that the customer's contract requires: the form has no inputs
 * for them, and the server would reject the order.
 */
const ensureComplete = (order: ConveyOrder, { booking_field }: OrderValidation) => {
  const { needs, label } = readContract(booking_field);
  const required = [
    ['booker_name', get('BOOKER_NAME')],
    ['reference', get('REFERENCE')],
    ['staff_name', get('STAFF_NAME')],
    ['lma', 'LMA'],
    ['additional_field', label],
  ] as const;
  const missing = required.filter(([field]) => needs(field) && !order[field]);
  if (missing.length)
    throw userError(`${get('STILL_MISSING')}: ${missing.map(([, title]) => title).join(', ')}`);
};

/**
 * Meetings that the customer has replaced with a message, and that are already cancelled. If
 * ordering the message fails, the next attempt only orders the message.
 */
const cancelledMeetings = new Set<string>();
const wasCancelledHere = ({ id }: Pick<Booking, 'id'>) =>
  cancelledMeetings.has(keyForAccount([id]));

/**
 * The meetings that are being replaced with a message, by account and tenant. If the session ends
 * before the message is ordered, the form opens again after the next sign-in.
 */
const unfinished = new Map<string, Booking>();
const tenantKey = () => keyForAccount([AppStore.getState().user.tenant.id]);

/**
 * Throws if a colleague has already cancelled the meeting. They may have ordered a message as well,
 * which would then be conveyed twice.
 */
function* ensureNotCancelledByOthers(meeting: Booking) {
  if (wasCancelledHere(meeting)) return;
  const describeChanges = (current: Booking) =>
    isCancelled(current) ? get('BOOKING_CANCELLED') : '';
  yield* ensureUnchanged(meeting, describeChanges, { isCheckRequired: true });
}

function* validateMessage({ newBooking, currentBooking: meeting }: CancelAndConvey) {
  const { data: order } = newBooking;
  yield put({ type: 'CONVEY_SET_OPEN_NEXT_SHEET', payload: false });
  if (!wasCancelledHere(meeting))
    yield* fetchForAccount(ensureOnline, 'INTERNET_PROBLEM_CANCEL_BOOKING');
  const validation = yield* fetchForAccount(BookingApi.validate, newBooking);
  // Check the order for the message first: if it is incomplete, the meeting must not be cancelled.
  ensureComplete(order, validation);
  yield* ensureNotCancelledByOthers(meeting);
  const duplicates = yield* findDuplicates([order]);
  const question = similarBookingQuestion(validation) || duplicatesQuestion(duplicates);
  if (question && !(yield* callTyped(askInAlert, question))) {
    unfinished.delete(tenantKey());
    return;
  }
  forgetUnconfirmed(duplicates.map(({ earlier }) => earlier));
  yield put({ type: 'CONVEY_BOOKING_CANCEL_BOOKING', payload: meeting, newBooking: order });
}

function* cancelMeeting(meeting: CancelAndConvey['currentBooking'], order: ConveyOrder) {
  unfinished.set(tenantKey(), meeting);
  yield* cancelOrWithdraw(meeting);
  cancelledMeetings.add(keyForAccount([meeting.id]));
  yield* reloadLists(['BOOKING_GET_POTENTIAL_BOOKING', 'BOOKING_GET_BOOKING_HISTORY']);
  yield put({ type: 'CONVEY_BOOKING_CREATE_BOOKING', payload: order });
}

function* orderMessage(order: ConveyOrder) {
  const [request] = yield* callTyped(prepareConveying, [order]);
  const [created] = yield* createOrFind(request);
  return created;
}

const showCancellationError = (failure: unknown) => {
  unfinished.delete(tenantKey());
  const { message } = parsedError(failure);
  const { title, label }: FailureMessage = cancellationErrorOptions(failure);
  if (!isTooLate(message)) return showAlert(title ?? message, label ?? '');
  showAlert('', message, [
    { text: get('CALL_NOW'), onPress: callUs },
    // The style "cancel" lets the Escape key choose this button.
    { text: get('OK'), style: 'cancel' },
  ]);
};

/** Says that the meeting is cancelled, but that the customer's message may not have arrived. */
const showOrderError = (failure: unknown) =>
  showAlert(get('BOOKING_CANCELLED'), `${get('MESSAGE_UNCONFIRMED')}\n\n${errorDetails(failure)}`);

/**
 * For `alertErrors`: shows an alert instead of a message, because no scene can open over the
 * cancellation sheet.
 */
const inAlert = (show: (failure: unknown) => void) => (_action: unknown, failure: unknown) => {
  show(failure);
  return null;
};

const spinner = 'CONVEY_BOOKING_SET_LOADING';

/**
 * Cancels a meeting and orders a message instead. Each step starts the next one before its own
 * spinner ends, so that the button is never enabled in between.
 */
export const cancelAndConveySagas = [
  ...alertErrors(
    {
      CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING: ({ payload }) =>
        withSpinner(spinner, validateMessage(payload)),
    },
    inAlert((failure) => setTimeout(() => showAlert(errorSummary(failure), ''), 500)),
  ),

  ...alertErrors(
    {
      CONVEY_BOOKING_CANCEL_BOOKING: ({ payload: meeting, newBooking: order }) =>
        withSpinner(spinner, cancelMeeting(meeting, order)),
    },
    inAlert(showCancellationError),
  ),

  ...alertErrors(
    {
      CONVEY_BOOKING_CREATE_BOOKING: withListReload(
        ['BOOKING_GET_MY_BOOKING'],
        function* ({ payload: order }) {
          const created = yield* withSpinner(spinner, orderMessage(order));
          unfinished.delete(tenantKey());
          yield put({ type: 'SET_BOOKING_DETAILS', payload: created });
          yield put({ type: 'GET_BOOKING_DETAILS_BY_ID_NO_LOADING', payload: created });
          yield put({ type: 'CONVEY_SET_OPEN_NEXT_SHEET', payload: true });
        },
      ),
    },
    inAlert(showOrderError),
  ),

  ...ignoreErrors({
    /**
     * Runs after each sign-in and each change of the tenant. Opens the message form again if the
     * session ended while a meeting was being replaced with a message.
     */
    *SOCKETIO_INIT() {
      const booking = unfinished.get(tenantKey());
      if (!booking) return;
      yield* waitUntilInterruptible();
      unfinished.delete(tenantKey());
      Router.open('bookingDetails', { booking, isMessageUnsent: true });
      showAlert(get('MESSAGE_UNCONFIRMED'), '');
    },
  }),
];
