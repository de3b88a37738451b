import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';
import { ApiEndpoints, type Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import type { Booking } from './bookings/records';
import { BookingApi } from './bookings/services';
import { reloaded } from './bookings/workers/single';
import {
  authorised,
  busy,
  carrying,
  defineModule,
  type Delivery,
  parsed,
  put,
  sendOnce,
  set,
  warning,
} from './kit';
import { profile } from './user/profile';

export type Feedback = {
  /** Whom it is about. */
  review_to_id: Id;
  booking_id: Id;
  rating: number;
  comment: string;
  created_via: 'qm-mobile-ios' | 'qm-mobile-android';
};

export type ReceivedFeedback = { id: number; rating: number; [field: string]: any };

export const FeedbackService = {
  sendFeedback: parsed(
    async (feedback: Feedback) =>
      (await authorised.post(ApiEndpoints.feedback(feedback.booking_id), feedback)).data,
  ),

  /** The user doesn't want to rate that booking, and won't be reminded. */
  close: parsed(async (bookingId: Id) => {
    const { data } = await authorised.post(`${ApiEndpoints.feedback(bookingId)}/close`);
    return { data, message: data.status };
  }),

  /** What others said of the signed-in user, the latest first. */
  allFeedbacks: parsed(async (): Promise<{ feedback?: ReceivedFeedback[] }> => {
    const { data } = await authorised.get(`${ApiEndpoints.feedbacks}&filter[is_rejected]=0`);
    return data.data;
  }),
};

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

const send = ({ feedback, block, customerDidNotUse }: Review['params']) => {
  const { booking_id } = feedback;
  const deliveries: Delivery[] = [
    {
      about: ['review', booking_id],
      says: feedback,
      send: () => FeedbackService.sendFeedback(feedback),
      find: async () => {
        const me = AppStore.getState().user.userDetails?.id;
        const { feedback: given } = await BookingApi.getBookingById(booking_id);
        return !!given?.some(({ review_from_id }) => review_from_id === me);
      },
    },
  ];
  if (block)
    deliveries.push({
      about: ['block', block.translator_id],
      send: () => profile.blockTranslator(block),
    });
  if (customerDidNotUse)
    deliveries.push({
      about: ['not used', booking_id],
      send: () => BookingApi.customerEscaped(customerDidNotUse.booking),
    });
  return sendOnce(...deliveries);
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
      for (const type of touched) yield put({ type });
    },
  }),
});
