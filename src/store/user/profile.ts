import type { ActionType } from '@/core/actionTypes';
import { Config } from '@/core/config';
import { hashOf } from '@/core/hashOf';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import {
  alertErrors,
  authorised,
  closeIfInFront,
  ignoreErrors,
  parsed,
  put,
  retryWrite,
  sendOrVerify,
  showSuccess,
  withSpinner,
} from '../kit';
import { loadUser } from '../session/account';
import { saveToProfile } from '../session/saveToProfile';
import { loadCustomerTypes } from './customerTypes';
import type { Id, ShownProfile, SlideSeries, User } from './records';

/** The first series of slides that the user hasn't seen yet. */
export const unseenSlides = ({ slider }: Partial<User>): SlideSeries | undefined =>
  slider?.find(({ pivot }) => pivot?.status === 0 || pivot?.status === false);

type Fields = Record<string, unknown>;

const changeProfile = (fields: Fields) => authorised.put(ApiEndpoints.profile, fields);

export const profileRequests = {
  updateProfileSettings: (fields: Fields) => retryWrite(() => changeProfile(fields)),
  settings: parsed((fields: Fields) => retryWrite(() => changeProfile(fields))),
  changePassword: parsed(changeProfile),

  hideSlider: parsed(({ id, param }: { id: Id; param: Fields }) =>
    authorised.put(`${ApiEndpoints.sliderSeen}/${pathSegment(id)}`, param),
  ),
};

const roleAction = (roleId: number): ActionType => {
  if (roleId === Number(Config.CUSTOMER_ROLE_ID)) return 'USER_SET_CUSTOMER';
  if (roleId === Number(Config.TRANSLATOR_ROLE_ID)) return 'USER_SET_TRANSLATOR';
  return 'USER_SET_NOAUTH';
};

declare module '@/core/appStore' {
  interface ActionFields {
    /** `shown` is the profile that the form was filled from. */
    UPDATE_PROFILE: { payload: Fields & { shown?: ShownProfile | null } };
    USER_GET_USER_DETAILS: {
      /** `isInBackground` shows no spinner, which would block the forms with settings. */
      payload?: { onLoadFinished?: () => void; isInBackground?: boolean };
    };
    USER_CHANGE_PASSWORD: { payload: Fields; cb?: () => void };
    USER_SET_USER_TYPE: { userType: number };
    USER_SET_CUSTOMER: { userType: number };
    USER_SET_TRANSLATOR: { userType: number };
    USER_SET_NOAUTH: { userType: number };
  }
}

export const profileSagas = [
  ...ignoreErrors({
    *USER_SET_USER_TYPE({ userType }) {
      yield put({ type: roleAction(userType), userType });
    },

    *USER_GET_USER_DETAILS({ payload }) {
      try {
        // Don't use `reloadUser`, which catches failures: some screens show them with
        // `useLoadFailure`.
        if (payload?.isInBackground) yield* loadUser();
        else yield* withSpinner('USER_SET_IS_FETCHING', loadUser());
      } finally {
        // Run the callback even if a newer reload cancels this one: a spinner may wait for the
        // callback.
        payload?.onLoadFinished?.();
      }
    },

    *USER_INIT_PROFILE() {
      yield* withSpinner('USER_SET_LOADING', function* () {
        yield* loadCustomerTypes();
        yield* loadUser();
      });
    },
  }),

  ...alertErrors({
    *UPDATE_PROFILE({ payload: { shown, ...changes } }) {
      const save = saveToProfile(changes, shown, profileRequests.updateProfileSettings);
      yield* withSpinner('USER_SET_LOADING', save);
      yield put({ type: 'USER_GET_USER_DETAILS' });
      // Reload the offers: they depend on the places and customers that the interpreter declines.
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      showSuccess();
    },

    *USER_CHANGE_PASSWORD({ payload, cb }) {
      const form = Router.sceneId();
      const { password } = payload;
      // If the response is lost, check whether the password was changed: repeat the request with
      // the new password as the current one, which the server only accepts after the change.
      const isChanged = () =>
        profileRequests.changePassword({ ...payload, current_password: password });
      const change = sendOrVerify(() => profileRequests.changePassword(payload), isChanged, [
        'password',
        hashOf(JSON.stringify(payload)),
      ]);
      yield* withSpinner('USER_SET_LOADING', change);
      if (typeof cb === 'function') cb();
      showToast(get('SUCCESS_CHANGE_PASSWORD'));
      closeIfInFront(form);
    },
  }),
];
