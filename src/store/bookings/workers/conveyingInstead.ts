import { call } from 'redux-saga/effects';
import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { type About, busy, fetchOwn, put, warning } from '../../kit';
import { errorText, refusalText } from '../errorText';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { cancelOnce } from './cancellation';
import { orderMessage } from './conveying';
import { lostAnswers } from './lostAnswers';
import { questionAbout } from './questionAbout';
import { callUs, isTooLate, whyNotCancelled } from './whyNotCancelled';

const ask = (question: string) =>
  new Promise<boolean>((answer) =>
    showAlert('', question, [
      { text: get('NO'), style: 'cancel', onPress: () => answer(false) },
      { text: get('YES'), style: 'destructive', onPress: () => answer(true) },
    ]),
  );

const sayWhyKept = (failure: unknown) => {
  const { message } = parsedError(failure);
  const { title, label }: About = whyNotCancelled(failure);
  if (!isTooLate(message)) return showAlert(title ?? message, label ?? '');
  showAlert('', message, [
    { text: get('CALL_NOW'), style: 'cancel', onPress: callUs },
    { text: get('OK'), style: 'destructive' },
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
export const conveyingInsteadSagas = [
  ...warning(
    {
      *CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING({ payload: { newBooking, currentBooking } }) {
        function* steps(): Generator<any, void, any> {
          yield put({ type: 'CONVEY_SET_OPEN_NEXT_SHEET', payload: false });
          const question =
            questionAbout(yield* fetchOwn(BookingApi.validate, newBooking)) ||
            (yield* lostAnswers.questionOfMessage(newBooking.data));
          if (question && !(yield call(ask, question))) return;
          yield put({
            type: 'CONVEY_BOOKING_CANCEL_BOOKING',
            payload: currentBooking,
            newBooking: newBooking.data,
          });
        }
        yield* busy('CONVEY_BOOKING_SET_LOADING', steps());
      },
    },
    alerting((failure) => setTimeout(() => showAlert(refusalText(failure), ''), 500)),
  ),

  ...warning(
    {
      *CONVEY_BOOKING_CANCEL_BOOKING({ payload: booking, newBooking }) {
        function* steps(): Generator<any, void, any> {
          yield* cancelOnce(booking);
          yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
          yield put({ type: 'CONVEY_BOOKING_CREATE_BOOKING', payload: newBooking });
        }
        yield* busy('CONVEY_BOOKING_SET_LOADING', steps());
      },
    },
    alerting(sayWhyKept),
  ),

  ...warning(
    {
      *CONVEY_BOOKING_CREATE_BOOKING({ payload: order }) {
        let created: Booking;
        try {
          created = yield* busy('CONVEY_BOOKING_SET_LOADING', orderMessage(order));
        } catch (failure) {
          lostAnswers.note([order], failure);
          // The cancelled booking has left the list, and the new one may stand without its answer.
          yield put({ type: 'BOOKING_GET_MY_BOOKING' });
          throw failure;
        }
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
