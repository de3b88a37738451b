import { call } from 'redux-saga/effects';
import { hasPreferences, shownPreferences } from '../notificationPreferences';
import { UserService } from '../services';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, showSuccess, warning } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import { reloadUser } from '../../session/reloadUser';

export const settingsSagas = [
  ...warning({
    *USER_SET_SETTINGS({ payload: { settings, notification_preferences, onFinish } }) {
      const save = function* () {
        if (settings) yield call(UserService.settings, settings);
        if (hasPreferences(notification_preferences))
          yield call(UserService.saveNotifPreference, notification_preferences);
        yield* reloadUser();
      };
      yield* busy('USER_SET_LOADING', save());
      onFinish?.();
      showSuccess('NOTIFICATION_SETTINGS_SUCCESS');
    },

    *USER_SAVE_NOTIFICATION_SOUND({ payload }) {
      const save = function* () {
        yield call(UserService.saveNotifPreference, payload);
        yield* reloadUser();
      };
      yield* busy('USER_SET_LOADING', save());
      showSuccess();
    },
  }),

  ...quiet({
    *USER_GET_NOTIFICATION_PREFERENCES({ payload: { id, onFinish } }) {
      const { item } = yield* fetchOwn(UserService.notifPreferences, id);
      const payload = shownPreferences(item?.preferences);
      yield put({ type: 'USER_SET_NOTIFICATION_PREFERENCES', payload });
      onFinish?.();
    },
  }),
];
