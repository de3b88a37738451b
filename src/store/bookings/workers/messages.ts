/*
 * Turns store actions about messages to be passed on into requests to the booking service, and
 * puts the results back as further actions or alerts. One group orders, starts and ends a message
 * that stands alone. The other swaps a booking for a message in three chained actions: check and
 * ask, cancel, then order. Each of these puts the next one as its last step, so a throw or a "No"
 * ends the chain there. Both groups order through orderMessage().
 */
import { call } from '@redux-saga/core/effects';
import { BookingStatus } from '@/core/constants';
import { parsedError, userError } from '@/core/http/serviceError';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { readContract } from '../contract';
import type { ConveyOrder, OrderValidation } from '../forms';
import type { Booking } from '../records';
import { isMine } from '../rules';
import { BookingApi } from '../services';
import { errorText, refusalText, uploadFiles } from '../services/orders';
import {
  type MessageOptions,
  withSpinner,
  fetchForAccount,
  put,
  showSuccess,
  alertErrors,
} from '../../kit';
import { changeStatus } from './changeStatus';
import { callUs, cancelOrWithdraw, isTooLate, whyNotCancelled } from './decisions';
import { unconfirmedOrders, questionAbout } from './unconfirmedOrders';
import { ordering, whyRefused } from './orders';
import { sessionEndLoadActions, withListReload } from './reloadLists';

const { createBooking, endConvey, startConvey } = BookingApi;

const { started, completed, notCarriedOutTranslator, notCarriedOutCustomer } = BookingStatus;
/**
 * Either status counts as an end without the job done. As number[], its includes() takes a
 * status_id of any value.
 */
const undone: number[] = [notCarriedOutTranslator, notCarriedOutCustomer];

/** Orders that a message is passed on, and gives the new booking. */
function* orderMessage(order: ConveyOrder): Generator<any, Booking, any> {
  const name = () => 'attachment';
  // Both uploads come before the request, which carries their results in place of the files. If
  // one throws, no booking is created.
  const convey_files = yield call(uploadFiles, order.convey_files, name);
  const message_files = yield call(uploadFiles, order.message_files, name);
  return (yield* fetchForAccount(createBooking, { ...order, convey_files, message_files })).booking;
}

const textsOf = ({ id, from_language_id, due }: Booking) => {
  const { language } = languageById(from_language_id);
  const label = [
    `${get('BOOKING_ID')}: ${id}`,
    `${get('LANGUAGE')}: ${language}`,
    `${get('DATE_AND_TIME')}:`,
    due,
  ];
  const spoken = [get('BOOKING_ID2'), id, get('LANGUAGE'), language];
  return { label: label.join('\n'), voLabel: spoken.join('') };
};

const conveying = [
  ...alertErrors(
    {
      'BOOKING_CREATE_CONVEYING_BOOKING.every': ordering<'BOOKING_CREATE_CONVEYING_BOOKING'>(
        function* ({ payload: order }) {
          const booking = yield* orderMessage(order);
          return { ...textsOf(booking), bookings: [booking] };
        },
      ),
    },
    whyRefused,
  ),

  ...alertErrors(
    {
      'BOOKING_START_CONVEY.every': withListReload(
        ['BOOKING_GET_MY_BOOKING'],
        function* ({ payload: { action, ...booking } }) {
          // The callback is split off from the payload, so that startConvey() gets the booking's
          // fields alone.
          const steps = changeStatus(
            booking.id,
            () => startConvey(booking),
            (now) => now.status_id === started && isMine(now),
          );
          yield* withSpinner('BOOKING_SET_LOADING', steps);
          // Reached only if the steps didn't throw: a failed start neither calls back nor shows
          // success.
          action?.();
          showSuccess('SUCCESS', { bookingIds: [booking.id], wait: 0 });
        },
      ),

      'BOOKING_END_CONVEY.every': withListReload(
        sessionEndLoadActions,
        function* ({ payload: { action, ...report } }) {
          // What counts as the end depends on the report. With job_done set, only completed will
          // do; without it, notCarriedOutCustomer passes and completed doesn't.
          const steps = changeStatus(
            report.id,
            () => endConvey(report),
            (now) =>
              isMine(now) &&
              (report.job_done ? now.status_id === completed : undone.includes(now.status_id)),
          );
          yield* withSpinner('BOOKING_SET_LOADING', steps);
          action?.();
        },
      ),
    },
    ({ payload: { id } }) => ({ bookingIds: [id] }),
  ),
];

/**
 * Makes an alert something a saga can wait for: call(ask, question) goes on with true or false
 * once a button is pressed.
 */
const ask = (question: string) =>
  new Promise<boolean>((answer) =>
    showAlert('', question, [
      { text: get('NO'), style: 'cancel', onPress: () => answer(false) },
      { text: get('YES'), style: 'destructive', onPress: () => answer(true) },
    ]),
  );

/** A message has no fields for what the customer's contract asks for: without that, it is refused. */
const ensureComplete = (order: ConveyOrder, { booking_field }: OrderValidation) => {
  const { needs, label } = readContract(booking_field);
  // Pairs each order field with the title that names it to the user. "as const" keeps the field
  // names literal, so that they can index the order.
  const asked = [
    ['booker_name', get('BOOKER_NAME')],
    ['reference', get('REFERENCE')],
    ['staff_name', get('STAFF_NAME')],
    ['lma', 'LMA'],
    ['additional_field', label],
  ] as const;
  // An empty string counts as missing. If booker_name and reference are needed and the order has
  // '' and '4B', only the title of booker_name is left, since flatMap() drops the empty arrays.
  const titles = asked.flatMap(([field, title]) => (needs(field) && !order[field] ? title : []));
  if (titles.length) throw userError(`${get('STILL_MISSING')}: ${titles.join(', ')}`);
};

const sayWhyKept = (failure: unknown) => {
  const { message } = parsedError(failure);
  const { title, label }: MessageOptions = whyNotCancelled(failure);
  // Only a cancellation that comes too late offers a call; other failures get a plain alert, with
  // the raw message where there is no title.
  if (!isTooLate(message)) return showAlert(title ?? message, label ?? '');
  showAlert('', message, [
    { text: get('CALL_NOW'), onPress: callUs },
    // What Escape means.
    { text: get('OK'), style: 'cancel' },
  ]);
};

/** The sheet that asked shows these messages itself, over which no scene can open. */
const alerting = (say: (failure: unknown) => void) => (_action: unknown, failure: unknown) => {
  say(failure);
  return null;
};

/**
 * Cancels a booking and has a message passed on in its place. Each step begins only after the
 * success of the one before, and within its spinner, so that the button is never free in between.
 */
const conveyingInstead = [
  ...alertErrors(
    {
      *CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING({ payload: { newBooking, currentBooking } }) {
        function* steps(): Generator<any, void, any> {
          // Lowered first and raised only by the last worker of the chain, so it stays down
          // wherever the chain stops.
          yield put({ type: 'CONVEY_SET_OPEN_NEXT_SHEET', payload: false });
          const validation = yield* fetchForAccount(BookingApi.validate, newBooking);
          // Not once the meeting is off.
          ensureComplete(newBooking.data, validation);
          // The look for earlier orders is made only if the validation itself raises no question,
          // so at most one question is asked.
          const question =
            questionAbout(validation) ||
            unconfirmedOrders.questionOf(yield* unconfirmedOrders.findPlaced([newBooking.data]));
          // "No" ends the steps before anything is cancelled: the current booking stays as it is.
          if (question && !(yield call(ask, question))) return;
          // The order travels beside the payload, because the next worker cancels the payload and
          // hands newBooking on.
          yield put({
            type: 'CONVEY_BOOKING_CANCEL_BOOKING',
            payload: currentBooking,
            newBooking: newBooking.data,
          });
        }
        yield* withSpinner('CONVEY_BOOKING_SET_LOADING', steps());
      },
    },
    alerting((failure) => setTimeout(() => showAlert(refusalText(failure), ''), 500)),
  ),

  ...alertErrors(
    {
      *CONVEY_BOOKING_CANCEL_BOOKING({ payload: booking, newBooking }) {
        function* steps(): Generator<any, void, any> {
          // Must come first: if it throws, the message isn't ordered and the booking isn't
          // replaced.
          yield* cancelOrWithdraw(booking);
          yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
          yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
          yield put({ type: 'CONVEY_BOOKING_CREATE_BOOKING', payload: newBooking });
        }
        yield* withSpinner('CONVEY_BOOKING_SET_LOADING', steps());
      },
    },
    alerting(sayWhyKept),
  ),

  ...alertErrors(
    {
      *CONVEY_BOOKING_CREATE_BOOKING({ payload: order }) {
        let outcome;
        try {
          // orderMessage() only makes a generator here. Its uploads and request don't run until
          // place() or the spinner advances it.
          const placing = unconfirmedOrders.place([order], orderMessage(order));
          outcome = yield* withSpinner('CONVEY_BOOKING_SET_LOADING', placing);
        } catch (failure) {
          // The cancelled booking has left the list, and the new one may stand without its answer.
          yield put({ type: 'BOOKING_GET_MY_BOOKING' });
          // Thrown on so that the handler below can tell that the booking is cancelled but the
          // message unconfirmed.
          throw failure;
        }
        // One order went in, so the first booking found is the one that answers it.
        const created = 'found' in outcome ? outcome.found[0] : outcome.placed;
        // The new booking's details are set before the flag goes up that opens the next sheet.
        yield put({ type: 'SET_BOOKING_DETAILS', payload: created });
        yield put({ type: 'BOOKING_GET_MY_BOOKING' });
        yield put({ type: 'GET_BOOKING_DETAILS_BY_ID_NO_LOADING', payload: created });
        yield put({ type: 'CONVEY_SET_OPEN_NEXT_SHEET', payload: true });
      },
    },
    // Somebody may count on the meeting, or on the message.
    alerting((failure) =>
      showAlert(get('BOOKING_CANCELLED'), `${get('MESSAGE_UNCONFIRMED')}\n\n${errorText(failure)}`),
    ),
  ),
];

export const messageSagas = [...conveying, ...conveyingInstead];
