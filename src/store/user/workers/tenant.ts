import { call, select } from 'redux-saga/effects';
import { AccountStore } from '@/core/storage';
import { getCurrentLanguage } from '@/i18n';
import { firstLoads } from '../../session/firstLoads';
import { storedLanguage } from '../language';
import type { Tenant } from '../records';
import { clearAccountData } from '../../session/clearAccountData';
import { put } from '../../kit';
import { lasting, quiet } from '../../kit/endings';

/**
 * Whether lists of another tenant may be about. A tenant that settles a sign-in or a restart by
 * itself finds none, and must not wipe out what is being loaded at the same time.
 */
function* replacesAnother({ id, userSelected }: Tenant): Generator<any, boolean, any> {
  const chosen = yield call(AccountStore.getUserTenant);
  const { tenant: held } = yield select(({ user }) => user);
  return id !== Number(chosen?.id ?? (userSelected ? held.id : id));
}

const languageSagas = lasting({
  *USER_GET_PREFERRED_LANGUAGE() {
    const payload = (yield call(storedLanguage)) ?? getCurrentLanguage();
    yield put({ type: 'USER_SET_PREFERRED_LANGUAGE', payload });
  },
});

const choiceSagas = quiet({
  *USER_ON_SELECT_TENANT({ payload }) {
    const tenant: Tenant = {
      ...payload,
      id: Number.parseInt(String(payload.id), 10),
      locale: getCurrentLanguage(),
    };
    const isAnother = yield* replacesAnother(tenant);
    if (isAnother) yield* clearAccountData();
    const language = yield call(storedLanguage);
    yield put({ type: 'USER_SET_TENANT', payload: tenant });
    yield put({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: language ?? tenant.locale });
    if (!isAnother || !tenant.userSelected) return;
    yield* firstLoads();
    // The realtime channel is one tenant's.
    yield put({ type: 'SOCKETIO_INIT' });
  },
});

export const tenantSagas = [...languageSagas, ...choiceSagas];
