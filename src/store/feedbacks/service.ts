import { ApiEndpoints, type Id } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { parsed } from '../kit/parsed';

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
