import isEqual from 'fast-deep-equal';
import { call, select } from 'redux-saga/effects';
import { UserService } from '../services';
import { put } from '../../kit';
import { quiet } from '../../kit/endings';
import { loading } from '../../kit/loading';

export const referenceListSagas = quiet({
  *USER_GET_TRAININGS() {
    const { data } = yield call(UserService.getTrainings);
    yield put({ type: 'USER_SET_TRAININGS', payload: data });
  },

  *GET_VERBIAGES({ payload: language }) {
    const payload = yield call(UserService.getVerbiages, language);
    const { verbiages } = yield select(({ user }) => user);
    // Every screen asks as it opens, and other texts draw all notifications anew.
    if (!isEqual(payload, verbiages)) yield put({ type: 'SET_VERBIAGES', payload });
  },

  *USER_GET_MUNICIPALITIES() {
    const { data } = yield call(UserService.getMunicipalities);
    if (data?.municipalities)
      yield put({ type: 'USER_SET_MUNICIPALITIES', payload: data.municipalities });
  },

  *GET_USER_DEPARTMENT_CUSTUMER({ payload: departmentId, cb }) {
    const customers = yield* loading(
      'USER_SET_LOADING',
      UserService.getUsersDepartCustomers,
      departmentId,
    );
    yield put({ type: 'SET_USER_DEPARTMENT_CUSTOMER', payload: customers });
    if (typeof cb === 'function') cb(customers);
  },
});
