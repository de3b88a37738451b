import { call, spawn } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { LocationPermissionType } from '@/core/constants';
import { Router } from '@/core/router';
import { askLocationPermission, checkLocationPermission } from '@/platform/location';
import {
  cancelOnAccountChange,
  ignoreFailure,
  put,
  take,
  waitUntilInterruptible,
  type Saga,
} from '../kit';
import { reloadUser } from '../session/account';
import { unseenSlides } from '../user/profile';

const needsLocation = (roleId: number) =>
  Config.CHECKIN === 'true' && roleId === Number(Config.TRANSLATOR_ROLE_ID);

/** Interpreters need the location permission to check in at the place of work. */
function* askForLocation(): Saga {
  const { always, whenInUse } = LocationPermissionType;
  try {
    yield* ignoreFailure(() => askLocationPermission(always));
    for (const kind of [whenInUse, always])
      if ((yield call(checkLocationPermission, kind)) === 'authorized')
        yield put({ type: 'APP_SET_LOCATION_PERMISSION', payload: kind });
  } catch {
    // Ignore the error: each check-in checks the location permission again.
  }
}

function* showWelcomeSlides() {
  if (!unseenSlides(AppStore.getState().user.userDetails!)) return;
  if (Router.uncoveredScene() === 'tenants') yield take('USER_SET_TENANT');
  yield* waitUntilInterruptible();
  Router.open('slider');
}

export function* finishStart(roleId: number) {
  yield* reloadUser();
  yield spawn(cancelOnAccountChange, showWelcomeSlides);
  yield put({ type: 'SOCKETIO_INIT' });
  yield put({ type: 'BOOKING_GET_LAST_SESSION' });
  if (needsLocation(roleId)) yield spawn(askForLocation);
}
