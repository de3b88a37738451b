import { put } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { get } from '@/i18n';
import { openFile } from '@/platform/files';
import { UserService } from '../services';
import { busy } from '../../busy';
import { quiet, warning } from '../../endings';
import { fetchOwn } from '../../fetchOwn';
import { showOutcome } from '../../outcomes';

const SPINNER_STAYS = 4000;
/** A viewer doesn't open over a spinner that is still fading. */
const SPINNER_FADES = 300;

const tellUnopened = () => showOutcome('warning', get('SOMETHING_WENT_WRONG'));

const setLoading = (payload: boolean) => ({ type: 'USER_SET_LOADING', payload });

export const payrollSagas = [
  ...quiet({
    *USER_GET_PAYROLL() {
      const payload = yield* busy('USER_SET_LOADING', fetchOwn(UserService.payroll));
      yield put({ type: 'USER_SET_PAYROLL', payload });
    },
  }),
  ...warning({
    *USER_GET_PAYROLL_PDF({ payload: payroll }) {
      yield put(setLoading(true));
      try {
        const path: string = yield* fetchOwn(UserService.downloadPayroll, payroll);
        setTimeout(() => {
          AppStore.dispatch(setLoading(false));
          setTimeout(() => openFile(path, 'application/pdf').catch(tellUnopened), SPINNER_FADES);
        }, SPINNER_STAYS);
      } catch (failure) {
        yield put(setLoading(false));
        throw failure;
      }
    },
  }),
];
