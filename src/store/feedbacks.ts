import { AppStore } from '@/core/appStore';
import { ApiEndpoints, type Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { writtenText } from '@/core/serverValues';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import type { Booking, Review as StoredReview } from './bookings/records';
import { alertBookingErrors } from './bookings/sagas/alertBookingErrors';
import { tryFetchBooking } from './bookings/sagas/details';
import { historyLoadActions, reloadLists } from './bookings/sagas/reloadLists';
import { reportAbsentCustomer } from './bookings/sagas/reportAbsence';
import { BookingApi } from './bookings/services';
import {
  authorised,
  closeScenesOf,
  defineModule,
  fetchForAccount,
  inParallel,
  parsed,
  payloadAction,
  put,
  reconcile,
  recordsIn,
  requireData,
  set,
  settled,
  withSpinner,
} from './kit';
import { blockOnce } from './user/blocking';

export type Feedback = {
  /** The user that the feedback is about. */
  review_to_id: Id;
  booking_id: Id;
  rating: number;
  comment: string;
  created_via: 'qm-mobile-ios' | 'qm-mobile-android';
};

export type ReceivedFeedback = StoredReview & { id: number; rating: number; booking: Booking };

export const FeedbackService = {
  sendFeedback: parsed((feedback: Feedback) =>
    authorised.post(ApiEndpoints.feedback(feedback.booking_id), feedback),
  ),

  /** Stops the reminders to rate a booking. */
  close: parsed(async (bookingId: Id) => {
    const data = await authorised.post(`${ApiEndpoints.feedback(bookingId)}/close`);
    return { data, message: data.status };
  }),

  allFeedbacks: parsed(async () => {
    const response = await authorised.get(`${ApiEndpoints.feedbacks}&filter[is_rejected]=0`);
    const received = recordsIn<ReceivedFeedback>(requireData(response).feedback ?? []);
    // The feedback of a deleted booking only contains the booking's id: create a record with this
    // id.
    const bookingOf = ({ booking, booking_id }: ReceivedFeedback) =>
      booking ?? ({ id: booking_id } as Booking);
    return { feedback: received.map((each) => ({ ...each, booking: bookingOf(each) })) };
  }),
};

export type Review = {
  booking: Booking;
  params: {
    feedback: Feedback;
    block?: { user_id: Id; translator_id: Id };
    customerDidNotUse?: { booking: Booking };
  };
};

type AcceptedFeedback = Pick<Feedback, 'booking_id' | 'rating'>;

declare module '@/core/appStore' {
  interface RootState {
    feedbacks: typeof state;
  }
  interface ActionFields {
    FEEDBACK_SEND_FEEDBACK: { payload: Review };
    FEEDBACK_SET_LOADING: { payload: boolean };
    FEEDBACK_SET_ACCEPTED: { payload: AcceptedFeedback | null };
  }
}

const state = {
  loading: false,
  /**
   * Saved feedback for which a further step failed, such as blocking the interpreter. A retry
   * doesn't send the feedback again.
   */
  accepted: null as AcceptedFeedback | null,
};

const fetchOwnFeedback = async (bookingId: Id) => {
  const userId = AppStore.getState().user.userDetails?.id;
  const { feedback } = await BookingApi.getBookingById(bookingId);
  const own = feedback?.find(({ review_from_id }) => review_from_id === userId);
  return own && { rating: Number(own.rating), comment: writtenText(own.comment).trim() };
};

function* sendFeedback(feedback: Feedback) {
  const { booking_id, rating } = feedback;
  const comment = feedback.comment.trim();
  yield* reconcile({
    key: ['review', booking_id],
    desired: { rating, comment },
    fetchCurrent: () => fetchOwnFeedback(booking_id),
    send: () => FeedbackService.sendFeedback({ ...feedback, comment }),
    isFinal: true,
    describeConflict: (saved) => [`${saved.rating}/5`, saved.comment].filter(Boolean).join('\n'),
  });
}

function* sendAll({ booking, params }: Review) {
  const { feedback, block, customerDidNotUse } = params;
  try {
    const { accepted } = AppStore.getState().feedbacks;
    if (accepted?.booking_id !== booking.id) yield* sendFeedback(feedback);
    if (block) yield* blockOnce(block);
    if (customerDidNotUse) yield* reportAbsentCustomer(customerDidNotUse.booking);
  } catch (failure) {
    // The feedback may be saved, although a later step such as blocking the interpreter has failed.
    // Load it from the server, so that a retry only sends what has failed.
    const saved = yield* fetchForAccount(settled(fetchOwnFeedback), booking.id);
    if (saved.ok && saved.data) {
      const { rating } = saved.data;
      // A retry may only skip the feedback if a later step can have failed. Otherwise, sending the
      // feedback has failed, and `saved` is from another device.
      const hasLaterStep = !!block || !!customerDidNotUse;
      if (hasLaterStep)
        yield put({ type: 'FEEDBACK_SET_ACCEPTED', payload: { booking_id: booking.id, rating } });
      yield* reloadLists(historyLoadActions);
    }
    throw failure;
  }
}

export const feedbacks = defineModule({
  name: 'feedbacks',
  state,
  actions: {
    sendFeedback: payloadAction('FEEDBACK_SEND_FEEDBACK'),
  },
  reducers: {
    FEEDBACK_SET_LOADING: set('loading'),
    FEEDBACK_SET_ACCEPTED: set('accepted'),
  },
  sagas: alertBookingErrors({
    FEEDBACK_SEND_FEEDBACK: inParallel(function* ({ payload: review }) {
      const { booking } = review;
      yield* withSpinner('FEEDBACK_SET_LOADING', sendAll(review));
      yield put({ type: 'FEEDBACK_SET_ACCEPTED', payload: null });
      showToast(get('FEEDBACK_SUCCESS'));
      closeScenesOf(booking, 'feedback');
      const current = yield* tryFetchBooking(booking.id);
      // Only refresh the screen if it still shows this booking.
      if (current && Router.params()?.booking?.id === booking.id)
        Router.refresh({ booking: current });
      yield* reloadLists(historyLoadActions);
      if (review.params.block) yield put({ type: 'USER_GET_USER_DETAILS' });
    }),
  }),
});
