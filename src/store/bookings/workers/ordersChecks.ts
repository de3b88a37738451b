/*
 * Has an order or a change checked by the server before it goes further. A new order goes on to
 * its confirmation, after a question if a similar booking exists. A change is either handed on at
 * once as the action that saves it, or first shown with its consequences in a modal whose callback
 * sends that same action.
 */
import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { Router } from '@/core/router';
import { isBackInFront, loading, put, showOutcome, warning } from '../../kit';
import { refusalText } from '../errorText';
import { BookingApi } from '../services';
import { lostAnswers } from './lostAnswers';
import { answers, questionAbout } from './questionAbout';

const { validate, validateEditBooking, validateRecurringBooking } = BookingApi;

/** With fewer interpreters than this an order may well find nobody. */
const MANY = 50;

/** What is asked before an order or a change of one is sent. */
export const orderCheckSagas = warning(
  {
    *BOOKING_VALIDATE_BOOKING({ payload: draft, advanceBooking }) {
      // Taken before the request, to compare with what is in front once the answer is there.
      const form = Router.uncoveredScene();
      const request = advanceBooking?.isRecurring ? validateRecurringBooking : validate;
      const validationResponse = yield* loading('BOOKING_SET_LOADING', request, draft);
      // If it stands already, that is asked now.
      lostAnswers.forget([draft.data]);
      // Whoever has left the form meanwhile doesn't order.
      if (!(yield* isBackInFront(form))) return;
      const { data: booking, ...entered } = draft;
      const order = { advanceBooking, validationResponse, booking, ...entered };
      const confirm = () => Router.open('bookingConfirmation', order);
      const question = questionAbout(validationResponse);
      if (question) showOutcome('warning', question, { renderButtons: answers(confirm) });
      else confirm();
    },

    *BOOKING_VALIDATE_EDIT_BOOKING({ payload: change, bookingStatus }) {
      const answer = yield* loading('BOOKING_SET_LOADING', validateEditBooking, change);
      const consequences = {
        isPassedLateCancellation: answer.status_id !== BookingStatus.canceled,
        isFewTranslatorsMatching: answer.total_translators < MANY,
      };
      const saving = { type: 'BOOKING_UPDATE_BOOKING', payload: change } as const;
      // A pending booking is saved whatever the answer says. Any other needs both flags false:
      // with a canceled status in the answer, 50 translators save at once, while 49 open the
      // modal.
      const isFree =
        bookingStatus === BookingStatus.pending || !Object.values(consequences).includes(true);
      if (isFree) yield put(saving);
      else
        Router.open('editConfirmationModal', {
          ...consequences,
          // Runs after this worker has ended, so it dispatches to the store where a yielded put
          // would no longer be possible.
          proceed: () => AppStore.dispatch(saving),
        });
    },
  },
  (_draft, failure) => ({ label: refusalText(failure) }),
);
