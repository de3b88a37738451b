import { call, delay, spawn } from 'redux-saga/effects';
import { UserService } from '../services';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, warning } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import { openFetched } from '../../kit/openFetched';
import { untilLeft } from '../../kit/untilLeft';
import { loading } from '../../kit/loading';

const SPINNER_STAYS = 4000;
/** A viewer doesn't open over a spinner that is still fading. */
const SPINNER_FADES = 300;

function* waitBehindSpinner() {
  yield delay(SPINNER_STAYS);
}

function* openSoon(path: string) {
  yield* busy('USER_SET_LOADING', waitBehindSpinner());
  yield delay(SPINNER_FADES);
  yield call(openFetched, path, 'application/pdf');
}

function* fetchPayslip(payroll: Parameters<typeof UserService.downloadPayroll>[0]) {
  const path = yield* fetchOwn(UserService.downloadPayroll, payroll);
  // It also opens when another is asked for by then, but never to another account.
  yield spawn(untilLeft, () => openSoon(path));
}

export const payrollSagas = [
  ...quiet({
    *USER_GET_PAYROLL() {
      const payload = yield* loading('USER_SET_LOADING', UserService.payroll);
      yield put({ type: 'USER_SET_PAYROLL', payload });
    },
  }),
  ...warning({
    *USER_GET_PAYROLL_PDF({ payload: payroll }) {
      yield* busy('USER_SET_LOADING', fetchPayslip(payroll));
    },
  }),
];
