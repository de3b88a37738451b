import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { put } from '../../kit';
import { warning } from '../../kit/endings';
import { loading } from '../../kit/loading';
import { showOutcome } from '../../kit/outcomes';
import { isBackInFront } from '../../kit/popFrom';
import { refusalText } from '../errorText';
import { BookingApi } from '../services';
import { lostAnswers } from './lostAnswers';
import { questionAbout } from './questionAbout';

const { validate, validateEditBooking, validateRecurringBooking } = BookingApi;

/** With fewer interpreters than this an order may well find nobody. */
const MANY = 50;

/** The buttons that answer whether to order what looks the same as a booking that there is already. */
export const answers = (goOn: () => void, stop = () => {}) => {
  const closing = (then: () => void) => () => {
    Router.pop();
    then();
  };
  return modalButtons(
    { title: get('NO'), color: 'gray', onPress: closing(stop) },
    { title: get('YES'), onPress: closing(goOn) },
  );
};

/** What is asked before an order or a change of one is sent. */
export const orderCheckSagas = warning(
  {
    *BOOKING_VALIDATE_BOOKING({ payload: draft, advanceBooking }) {
      const form = Router.currentScene();
      const request = advanceBooking?.isRecurring ? validateRecurringBooking : validate;
      const validationResponse = yield* loading('BOOKING_SET_LOADING', request, draft);
      // If it stands already, that is asked now.
      lostAnswers.forget([draft.data]);
      // Whoever has left the form meanwhile doesn't order.
      if (!(yield* isBackInFront(form))) return;
      const { data: booking, rawData, prefills } = draft;
      const confirm = () =>
        Router.open('bookingConfirmation', {
          advanceBooking,
          validationResponse,
          booking,
          rawData,
          prefills,
        });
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
      const isFree =
        bookingStatus === BookingStatus.pending || !Object.values(consequences).includes(true);
      if (isFree) yield put(saving);
      else
        Router.open('editConfirmationModal', {
          ...consequences,
          proceed: () => AppStore.dispatch(saving),
        });
    },
  },
  (_draft, failure) => ({ label: refusalText(failure) }),
);
