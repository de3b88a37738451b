import { ApiEndpoints } from '@/core/http/endpoints';
import { FeedbackService } from '../feedbacks';
import {
  authorised,
  fetchForAccount,
  withSpinner,
  ignoreErrors,
  parsed,
  put,
  requireRecord,
} from '../kit';
import type { Statistics } from './records';

export const statisticsRequests = {
  /** `query` is a text such as "date_range=due,2024-01-01,2024-02-01". */
  statistics: parsed(async (query?: string): Promise<Statistics> => {
    const { data } = await authorised.get(ApiEndpoints.statistics + (query ? `?${query}` : ''));
    return requireRecord(data);
  }),
};

export const meanRating = (feedback: { rating: number }[] = []) => {
  const sum = feedback.reduce((total, { rating }) => total + rating, 0);
  return feedback.length ? Math.round((sum * 10) / feedback.length) / 10 : 0;
};

declare module '@/core/appStore' {
  interface ActionFields {
    /** `isReload` leaves out the spinner: it would also block the offers and details. */
    USER_GET_STATISTICS: { payload?: string; isReload?: boolean };
    USER_SET_STATISTICS: { payload: Statistics };
    GET_FEEDBACKS: { payload?: object };
    SET_RATINGS: { payload: number | null };
  }
}

export const statisticsSagas = ignoreErrors({
  *USER_GET_STATISTICS({ payload: query, isReload }) {
    const request = fetchForAccount(statisticsRequests.statistics, query);
    const payload = yield* isReload ? request : withSpinner('USER_SET_LOADING', request);
    yield put({ type: 'USER_SET_STATISTICS', payload: { ...payload, query } });
  },

  *GET_FEEDBACKS() {
    const { feedback } = yield* fetchForAccount(FeedbackService.allFeedbacks);
    yield put({ type: 'SET_RATINGS', payload: meanRating(feedback) });
  },
});
