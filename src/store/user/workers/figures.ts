import { FeedbackService } from '../../feedbacks/service';
import { meanRating } from '../ratings';
import { UserService } from '../services';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';

export const figureSagas = quiet({
  *USER_GET_STATISTICS({ payload: query }) {
    const payload = yield* busy('USER_SET_LOADING', fetchOwn(UserService.statistics, query));
    yield put({ type: 'USER_SET_STATISTICS', payload });
  },

  *GET_FEEDBACKS() {
    const { feedback } = yield* fetchOwn(FeedbackService.allFeedbacks);
    yield put({ type: 'SET_RATINGS', payload: meanRating(feedback) });
  },
});
