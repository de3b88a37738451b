import { call } from 'redux-saga/effects';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { roleAction } from '../role';
import { UserService } from '../services';
import { CustomerTypeService, type CustomerType } from '../services/customerTypeService';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, showSuccess, warning } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import { popFrom, sceneInFront } from '../../kit/popFrom';
import { loadUser, reloadUser, showSaved } from '../../session/reloadUser';

function* loadCustomerTypes() {
  const payload: CustomerType[] = yield call(CustomerTypeService.getAll);
  yield put({ type: 'USER_SET_CUSTOMER_TYPES', payload });
}

function* changeThenReload(change: (payload: any) => Promise<unknown>, payload: unknown) {
  yield call(change, payload);
  yield put({ type: 'USER_GET_USER_DETAILS' });
}

/** Employed interpreters change some things on a screen that goes on by itself, whatever comes of it. */
function* byTheWay(steps: Generator<any, void, any>) {
  try {
    yield* steps;
  } catch {}
}

export const profileSagas = [
  ...quiet({
    *USER_SET_USER_TYPE({ userType }) {
      yield put({ type: roleAction(userType), userType });
    },

    *USER_GET_USER_DETAILS({ payload }) {
      try {
        yield* busy('USER_SET_IS_FETCHING', reloadUser());
      } finally {
        // Also when a newer reload has taken over: somebody's spinner waits for it.
        payload?.onLoadFinished?.();
      }
    },

    *USER_INIT_PROFILE() {
      const both = function* () {
        yield* loadCustomerTypes();
        yield* loadUser();
      };
      yield* busy('USER_SET_LOADING', both());
    },

    *USER_GET_CUSTOMER_TYPES() {
      yield* busy('USER_SET_LOADING', loadCustomerTypes());
    },

    *USER_GET_USER_EMPLOYEMENT_STATUS({ id }) {
      const status = yield* fetchOwn(UserService.getUserEmploymentStatus, id);
      if (status)
        yield put({
          type: 'USER_SET_USER_EMPLOYEMENT_STATUS',
          payload: status.is_employed_translator,
        });
    },
  }),

  ...warning({
    *UPDATE_PROFILE({ payload: { isEmployedTranslator, ...changes } }) {
      const update = changeThenReload(UserService.updateProfileSettings, changes);
      if (isEmployedTranslator) return yield* byTheWay(update);
      yield* busy('USER_SET_LOADING', update);
      showSuccess();
    },

    *USER_BLOCK_TRANSLATOR({ payload }) {
      yield* busy('USER_SET_LOADING', changeThenReload(UserService.blockTranslator, payload));
    },
    *USER_UNBLOCK_TRANSLATOR({ payload }) {
      yield* busy('USER_SET_LOADING', changeThenReload(UserService.unBlockTranslator, payload));
    },

    *USER_SET_AVAILABILITY({ payload: { availability, onFinished } }) {
      const change = function* () {
        yield call(UserService.updateTranslatorAvailability, availability);
        yield* showSaved(({ translator_data: data }) => ({
          translator_data: data && {
            ...data,
            available: availability.available,
            available_until: null,
          },
        }));
      };
      yield* busy('USER_SET_LOADING', change());
      onFinished?.();
    },

    *USER_CHANGE_PASSWORD({ payload, cb }) {
      const scene = sceneInFront();
      yield* busy('USER_SET_LOADING', call(UserService.changePassword, payload));
      if (typeof cb === 'function') cb();
      showToast(get('SUCCESS_CHANGE_PASSWORD'));
      popFrom(scene);
    },
  }),
];
