/*
 * Sends a review of a booking and brings the app up to date afterwards. The one worker runs the
 * requests that `send` puts together behind the loading flag, then shows a toast, closes the
 * feedback scene, fetches the booking again and dispatches the list actions in `touched`. A failed
 * request throws out of the first step, so the toast and everything after it are skipped and the
 * worker doesn't close the scene.
 */
import type { ActionType } from '@/core/actionTypes';
import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import type { Booking } from '../bookings/records';
import { BookingApi } from '../bookings/services';
import { reloaded } from '../bookings/workers/reloaded';
import { busy } from '../kit/busy';
import { warning } from '../kit/endings';
import { inParts } from '../kit/inParts';
import { defineModule, put } from '../kit';
import { carrying, set } from '../kit/shapes';
import { UserService } from '../user/service';
import { FeedbackService, type Feedback } from './service';

type Review = {
  booking: Booking;
  params: {
    feedback: Feedback;
    /** The customer wants no more of this interpreter. */
    block?: { user_id: Id; translator_id: Id };
    customerDidNotUse?: { booking: Booking };
  };
};

const touched: ActionType[] = [
  'BOOKING_GET_NEED_FEEDBACK',
  'BOOKING_GET_BOOKING_HISTORY',
  'BOOKING_GET_BOOKINGS_TO_REPORT',
];

/**
 * Without `block` or `customerDidNotUse` the matching part resolves to undefined and makes no
 * request, so a plain rating comes down to `sendFeedback` alone.
 */
const send = (review: Review['params']) => {
  const { feedback, block, customerDidNotUse } = review;
  return inParts(
    review,
    () => FeedbackService.sendFeedback(feedback),
    async () => block && UserService.blockTranslator(block),
    async () => customerDidNotUse && BookingApi.customerEscaped(customerDidNotUse.booking),
  );
};

declare module '@/core/appStore' {
  interface Fields {
    FEEDBACK_SEND_FEEDBACK: { payload: Review };
    FEEDBACK_SET_LOADING: { payload: boolean };
  }
}

export const feedbacks = defineModule({
  name: 'feedbacks',
  state: { loading: false },
  actions: {
    sendFeedback: carrying('FEEDBACK_SEND_FEEDBACK'),
  },
  mutations: {
    FEEDBACK_SET_LOADING: set('loading'),
  },
  sagas: warning({
    *FEEDBACK_SEND_FEEDBACK({ payload: { booking, params } }) {
      yield* busy('FEEDBACK_SET_LOADING', send(params));
      showToast(get('FEEDBACK_SUCCESS'));
      Router.close('feedback');
      const reviewed = yield* reloaded(booking.id);
      // Whoever has gone on to another booking must not find this one in its place.
      if (reviewed && Router.params()?.booking?.id === booking.id)
        Router.refresh({ booking: reviewed });
      // `put` doesn't wait for the workers that these actions start, so the reloads don't hold up
      // one another.
      for (const type of touched) yield put({ type });
    },
  }),
});
