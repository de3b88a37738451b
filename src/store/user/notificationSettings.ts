/*
 * Saves and loads a user's notification settings and sounds. The two saving sagas show a spinner,
 * save, ask for a reload of the user details and then call `onFinish`; an error on the way skips
 * the remaining steps and goes to `alertErrors`. Preferences and sounds pass through
 * `savePreferences`, which hands them to `saveToProfile` or merges them into the separate record
 * that `preferencesOf` fetches. The loading saga puts that same record into the state, and its
 * errors are ignored.
 */
import { Config } from '@/core/config';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import {
  alertErrors,
  authorised,
  fetchForAccount,
  ignoreErrors,
  mergeAndSend,
  parsed,
  put,
  retryWrite,
  showSuccess,
  withSpinner,
} from '../kit';
import { saveToProfile } from '../session/saveToProfile';
import { profileRequests } from './profile';
import type { Id, ShownProfile } from './records';
import type { UserState } from './slice';

type Fields = Record<string, unknown>;

/**
 * `retryWrite` gets a function instead of a promise, so that it can start the request itself.
 */
const sendPreferences = parsed((preferences: Fields) =>
  retryWrite(() => authorised.post(ApiEndpoints.userNotificationPreference, preferences)),
);

export const preferenceRequests = {
  saveNotifPreference: sendPreferences,
  saveNotifSounds: sendPreferences,
  notifPreferences: parsed(async (userId: Id) => {
    const path = `${ApiEndpoints.userNotificationPreference}/${pathSegment(userId)}`;
    return (await authorised.get(path)).data;
  }),
};

type Preferences = Record<string, any>;

/**
 * The config decides which field counts. With the new preferences on, `{ templates: {} }` has 0
 * keys and gives false, and so does `{ preferences: { a: 1 } }`, because only `templates` is read.
 * Undefined also gives false.
 */
export const hasPreferences = (preferences?: Preferences): preferences is Preferences => {
  const field = Config.NEW_NOTIFICATION_PREFERENCE === 'true' ? 'templates' : 'preferences';
  return Object.keys(preferences?.[field] ?? {}).length > 0;
};

/** ZEBAPP has no preferences for single types of notifications, only for all of them. */
export const shownPreferences = (response?: Preferences | null): Preferences => {
  if (Config.ENV !== 'ZEBAPP') return response ?? {};
  // Copies the remaining fields, so the response itself keeps `specific_templates`. A null
  // response gives an empty object.
  const { specific_templates: _, ...shown } = response ?? {};
  return shown;
};

/**
 * A response without `item` or `preferences` ends up as an empty object, so callers needn't check
 * for null.
 */
const preferencesOf = async (userId: Id) =>
  shownPreferences((await preferenceRequests.notifPreferences(userId)).item?.preferences);

/** Depending on the brand, notification preferences are in the profile or a record of their own. */
function* savePreferences(changes: Preferences, shown?: ShownProfile | null) {
  // `owner` is whatever identifies the record: `{ user_id: 7, preferences: p }` gives `{ user_id:
  // 7 }`. It has to be split off here, because only the preferences are merged.
  const { preferences, ...owner } = changes;
  if (!preferences)
    return yield* saveToProfile(changes, shown, preferenceRequests.saveNotifPreference);
  // `base` is what the form showed and `fetchCurrent` is what the server has now. `send` adds the
  // owner's fields again, since the merged value doesn't contain them.
  yield* mergeAndSend<Preferences>({
    key: ['notification preferences'],
    desired: preferences,
    base: shown?.preferences,
    fetchCurrent: () => preferencesOf(owner.user_id),
    send: (whole) => preferenceRequests.saveNotifPreference({ ...owner, preferences: whole }),
  });
  // Reached only after the save has succeeded, so a failed save leaves the preferences in the
  // state alone.
  yield put({ type: 'USER_SET_NOTIFICATION_PREFERENCES', payload: preferences });
}

/** `shown` is the profile that the form was filled from. */
type FormBase = { shown?: ShownProfile | null };

declare module '@/core/appStore' {
  interface ActionFields {
    USER_SET_SETTINGS: {
      payload: FormBase & {
        settings?: Fields;
        notification_preferences?: Preferences;
        onFinish?: () => void;
      };
    };
    USER_SAVE_NOTIFICATION_SOUND: {
      payload: FormBase & {
        /** The new sound settings by the name of the notification, such as "potential_booking". */
        templates?: Record<string, { template_id?: Id }>;
        onFinish?: () => void;
        [field: string]: unknown;
      };
    };
    USER_GET_NOTIFICATION_PREFERENCES: { payload: { id: Id; onFinish?: () => void } };
    USER_SET_NOTIFICATION_PREFERENCES: { payload: UserState['notificationPreferences'] };
  }
}

export const settingsSagas = [
  ...alertErrors({
    *USER_SET_SETTINGS({ payload }) {
      const { settings, notification_preferences: preferences, shown, onFinish } = payload;
      yield* withSpinner('USER_SET_LOADING', function* () {
        // The saves run one after the other. If this one throws, the preferences aren't sent.
        if (settings) yield* saveToProfile(settings, shown, profileRequests.settings);
        if (hasPreferences(preferences)) yield* savePreferences(preferences, shown);
      });
      yield put({ type: 'USER_GET_USER_DETAILS' });
      onFinish?.();
      showSuccess('NOTIFICATION_SETTINGS_SUCCESS');
    },

    *USER_SAVE_NOTIFICATION_SOUND({ payload: { shown, onFinish, ...sounds } }) {
      // Without `templates`, the check below is skipped and the sounds are saved. An empty
      // `templates` object returns early, because `some` is false for an empty list.
      const { templates } = sounds;
      // The server stores the sounds in the notification templates of the profile. Some profiles
      // have no templates, so there is nothing to save.
      if (templates && !Object.values(templates).some((each) => each.template_id)) return;
      yield* withSpinner('USER_SET_LOADING', savePreferences(sounds, shown));
      yield put({ type: 'USER_GET_USER_DETAILS' });
      onFinish?.();
      showSuccess();
    },
  }),

  ...ignoreErrors({
    *USER_GET_NOTIFICATION_PREFERENCES({ payload: { id, onFinish } }) {
      const payload = yield* fetchForAccount(preferencesOf, id);
      yield put({ type: 'USER_SET_NOTIFICATION_PREFERENCES', payload });
      onFinish?.();
    },
  }),
];
