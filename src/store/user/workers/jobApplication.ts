import { call } from 'redux-saga/effects';
import { Router } from '@/core/router';
import { parsedError } from '@/core/http/serviceError';
import { put } from '../../kit';
import { showOutcomeSoon } from '../../kit/outcomes';
import { UserService } from '../services';
import { busy } from '../../kit/busy';
import { quiet } from '../../kit/endings';

/** Why an application didn't get through; nothing when the partner refuses it without a word. */
export const refusalText = (failure: any): string => {
  const { status = 0, data } = failure?.response ?? {};
  const isRefused = status >= 400 && status < 500;
  if (!isRefused) return parsedError(failure).message;
  const { errors, message } = data ?? {};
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
