import { call, select, spawn } from 'redux-saga/effects';
import { Config } from '@/core/config';
import { LocationPermissionType } from '@/core/constants';
import { Router } from '@/core/router';
import { askLocationPermission, checkLocationPermission } from '@/platform/location';
import type { User } from '../../user/records';
import { reloadUser } from '../../session/reloadUser';
import { put } from '../../kit';
import { attempt } from '../../kit/attempt';

type Slide = { pivot?: { status: number | boolean } };

const hasUnseenSlides = ({ slider }: Partial<User>) =>
  Array.isArray(slider) &&
  slider.some(({ pivot }: Slide) => pivot?.status === 0 || pivot?.status === false);

const needsLocation = (roleId: number) =>
  Config.CHECKIN === 'true' && roleId === Number(Config.TRANSLATOR_ROLE_ID);

/** Interpreters check in where they work; what they answer now is looked up again when it matters. */
function* askForLocation(): Generator<any, void, any> {
  const { always, whenInUse } = LocationPermissionType;
  try {
    yield* attempt(() => askLocationPermission(always));
    for (const kind of [whenInUse, always])
      if ((yield call(checkLocationPermission, kind)) === 'authorized')
        yield put({ type: 'APP_SET_LOCATION_PERMISSION', payload: kind });
  } catch {
    // Without an answer the permission counts as not given.
  }
}

/** What follows the first loads, after a sign-in and after a restore alike. */
export function* settleIn({
  roleId,
  intro,
}: {
  roleId: number;
  /** Whether slides that the user hasn't seen may open now. */
  intro: boolean;
}): Generator<any, void, any> {
  const first = Router.currentScene();
  yield* reloadUser();
  const { userDetails } = yield select(({ user }) => user);
  // Nobody is called away from where they went meanwhile, or were led by a link.
  const isStillThere = Router.currentScene() === first;
  if (intro && isStillThere && hasUnseenSlides(userDetails)) Router.open('slider');
  yield put({ type: 'SOCKETIO_INIT' });
  yield put({ type: 'BOOKING_GET_LAST_SESSION' });
  if (needsLocation(roleId)) yield spawn(askForLocation);
}
