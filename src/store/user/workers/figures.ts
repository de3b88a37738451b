import { FeedbackService } from '../../feedbacks/service';
import { meanRating } from '../ratings';
import { UserService } from '../services';
import { put } from '../../kit';
import { quiet } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import { loading } from '../../kit/loading';

export const figureSagas = quiet({
  *USER_GET_STATISTICS({ payload: query }) {
    const payload = yield* loading('USER_SET_LOADING', UserService.statistics, query);
    yield put({ type: 'USER_SET_STATISTICS', payload });
  },

  *GET_FEEDBACKS() {
    const { feedback } = yield* fetchOwn(FeedbackService.allFeedbacks);
    yield put({ type: 'SET_RATINGS', payload: meanRating(feedback) });
  },
});
