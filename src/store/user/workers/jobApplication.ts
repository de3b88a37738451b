import { call, put } from 'redux-saga/effects';
import { Router } from '@/core/router';
import { showOutcomeSoon } from '../../outcomes';
import { UserService } from '../services';
import { busy } from '../../busy';
import { quiet } from '../../endings';

/** What the partner has against an application; nothing when it doesn't say. */
export const refusalText = (failure: any): string => {
  const { errors, message } = failure?.response?.data ?? {};
  return message ? (errors?.email?.[0] ?? message) : '';
};

export const jobApplicationSagas = quiet({
  *USER_GET_KALMEO_FIELDS() {
    const { data } = yield call(UserService.getKalmeoFields);
    yield put({ type: 'USER_SET_KALMEO_FIELDS', payload: data.candidate_fields });
  },

  *USER_SUBMIT_KALMEO_FORM({ payload: application }) {
    const submit = function* () {
      yield call(UserService.validateKalmeoApplication, application);
      yield call(UserService.submitKalmeoApplication, application);
      Router.open('kalmeoSuccess');
    };
    try {
      yield* busy('USER_SET_LOADING', submit());
    } catch (failure) {
      showOutcomeSoon('warning', refusalText(failure));
    }
  },
});
