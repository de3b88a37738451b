import type { ActionType } from '@/core/actionTypes';
import { Config } from '@/core/config';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { HttpClient } from '@/core/http/httpClient';
import { hashOf } from '@/core/hashOf';
import { showToast } from '@/core/toast';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { readBase64 } from '@/platform/files';
import {
  authorised,
  withSpinner,
  fetchForAccount,
  fetchWithSpinner,
  locale,
  reconcile,
  createStaleGuard,
  parsed,
  closeIfInFront,
  put,
  ignoreErrors,
  retryWrite,
  sendOrVerify,
  mergeAndSend,
  settled,
  showSuccess,
  alertErrors,
} from '../kit';
import { loadUser } from '../session/account';
import { saveToProfile } from '../session/saveToProfile';
import { profiles, storedAccount } from '../session/profiles';
import type { Block, Blocked, Id, Picture, ShownProfile, SlideSeries, User } from './records';
import { loadCustomerTypes } from './registration';

/** The first series of slides that the user hasn't seen yet. */
export const unseenSlides = ({ slider }: Partial<User>): SlideSeries | undefined =>
  slider?.find(({ pivot }) => pivot?.status === 0 || pivot?.status === false);

type Fields = Record<string, unknown>;

const changeProfile = (fields: Fields) => authorised.put(ApiEndpoints.profile, fields);

const sendPreferences = parsed((preferences: Fields) =>
  retryWrite(() => authorised.post(ApiEndpoints.userNotificationPreference, preferences)),
);

export const profile = {
  updateProfileSettings: (fields: Fields) => retryWrite(() => changeProfile(fields)),
  settings: parsed((fields: Fields) => retryWrite(() => changeProfile(fields))),
  changePassword: parsed(changeProfile),

  blockTranslator: parsed((request: Block) =>
    authorised.post(ApiEndpoints.blocklistedUsers, request),
  ),
  /** `id` is that of the list entry, not of the interpreter. */
  unBlockTranslator: parsed((id: Id) =>
    authorised.delete(`${ApiEndpoints.blocklistedUsers}/${pathSegment(id)}`),
  ),

  saveNotifPreference: sendPreferences,
  saveNotifSounds: sendPreferences,
  notifPreferences: parsed(async (userId: Id) => {
    const path = `${ApiEndpoints.userNotificationPreference}/${pathSegment(userId)}`;
    return (await authorised.get(path)).data;
  }),

  hideSlider: parsed(({ id, param }: { id: Id; param: Fields }) =>
    authorised.put(`${ApiEndpoints.sliderSeen}/${pathSegment(id)}`, param),
  ),
};

/** The action that shows the app for customers, for interpreters, or for other users. */
const roleAction = (roleId: number): ActionType => {
  if (roleId === Number(Config.CUSTOMER_ROLE_ID)) return 'USER_SET_CUSTOMER';
  if (roleId === Number(Config.TRANSLATOR_ROLE_ID)) return 'USER_SET_TRANSLATOR';
  return 'USER_SET_NOAUTH';
};

/** The interpreters that a customer has blocked. */
export const blockedBy = ({ blacklisted_users: blocked }: Partial<User>): Blocked[] =>
  blocked ?? [];

const fetchBlocked = async () => blockedBy((await profiles.user()).user);

/** Blocks an interpreter once: of two list entries, unblocking would only remove one. */
export const blockOnce = (request: Block) =>
  reconcile({
    key: ['block', request.translator_id],
    desired: { isBlocked: true },
    base: { isBlocked: false },
    fetchCurrent: async () =>
      (await fetchBlocked()).some(({ translator }) => translator?.id === request.translator_id) && {
        isBlocked: true,
      },
    send: () => profile.blockTranslator(request),
  });

const unblock = (entryId: Id) =>
  sendOrVerify<unknown>(
    () => profile.unBlockTranslator(entryId),
    async () => (await fetchBlocked()).every(({ id }) => id !== entryId),
  );

const sagas = [
  ...ignoreErrors({
    *USER_SET_USER_TYPE({ userType }) {
      yield put({ type: roleAction(userType), userType });
    },

    *USER_GET_USER_DETAILS({ payload }) {
      try {
        // Don't use `reloadUser` here: it hides failures, which some screens read with
        // `useLoadFailure`.
        yield* withSpinner('USER_SET_IS_FETCHING', loadUser());
      } finally {
        // Call the callback even if a newer reload has cancelled this one: a spinner may wait for
        // it.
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
      const save = saveToProfile(changes, shown, profile.updateProfileSettings);
      yield* withSpinner('USER_SET_LOADING', save);
      yield put({ type: 'USER_GET_USER_DETAILS' });
      // Reload the offers: they depend on the places and customers that the interpreter declines.
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      showSuccess();
    },

    *USER_BLOCK_TRANSLATOR({ payload }) {
      yield* withSpinner('USER_SET_LOADING', blockOnce(payload));
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },
    *USER_UNBLOCK_TRANSLATOR({ payload }) {
      yield* withSpinner('USER_SET_LOADING', unblock(payload));
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },

    *USER_CHANGE_PASSWORD({ payload, cb }) {
      const form = Router.sceneId();
      const { password } = payload;
      // If only the response to an earlier attempt was lost, the new password is already the
      // current one.
      const isChanged = () => profile.changePassword({ ...payload, current_password: password });
      const change = sendOrVerify(() => profile.changePassword(payload), isChanged, [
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

type Preferences = Record<string, any>;

/** Whether there are preferences to save. */
export const hasPreferences = (preferences?: Preferences): preferences is Preferences => {
  const field = Config.NEW_NOTIFICATION_PREFERENCE === 'true' ? 'templates' : 'preferences';
  return Object.keys(preferences?.[field] ?? {}).length > 0;
};

/** The preferences that the settings screen shows: in ZEBAPP, none about single interpreters. */
export const shownPreferences = (response?: Preferences | null): Preferences => {
  if (Config.ENV !== 'ZEBAPP') return response ?? {};
  const { specific_templates: _, ...shown } = response ?? {};
  return shown;
};

const preferencesOf = async (userId: Id) =>
  shownPreferences((await profile.notifPreferences(userId)).item?.preferences);

/** Saves the channels of notifications: in the profile, or in a record of their own. */
function* savePreferences(wanted: Preferences, shown?: ShownProfile | null) {
  const { preferences, ...owner } = wanted;
  if (!preferences) return yield* saveToProfile(wanted, shown, profile.saveNotifPreference);
  yield* mergeAndSend<Preferences>({
    key: ['notification preferences'],
    desired: preferences,
    base: shown?.preferences,
    fetchCurrent: () => preferencesOf(owner.user_id),
    send: (whole) => profile.saveNotifPreference({ ...owner, preferences: whole }),
  });
  yield put({ type: 'USER_SET_NOTIFICATION_PREFERENCES', payload: preferences });
}

const settingsSagas = [
  ...alertErrors({
    *USER_SET_SETTINGS({ payload }) {
      const { settings, notification_preferences: preferences, shown, onFinish } = payload;
      yield* withSpinner('USER_SET_LOADING', function* () {
        if (settings) yield* saveToProfile(settings, shown, profile.settings);
        if (hasPreferences(preferences)) yield* savePreferences(preferences, shown);
      });
      yield put({ type: 'USER_GET_USER_DETAILS' });
      onFinish?.();
      showSuccess('NOTIFICATION_SETTINGS_SUCCESS');
    },

    *USER_SAVE_NOTIFICATION_SOUND({ payload: { shown, onFinish, ...sounds } }) {
      const { templates } = sounds;
      // Stop if the profile has no templates, in which sounds are stored.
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

const photoPath = async () => ApiEndpoints.userPhoto((await storedAccount()).id);

const downloadPhoto = parsed(HttpClient.downloadFromS3);

export const picture = {
  /** Loads the profile picture. Rejects with a text if the user has none. */
  async badge() {
    // Read the account from the device: this runs before the role is set in the store.
    const { type, translator_data, customer_data } = await parsed(storedAccount)();
    const isTranslator = Number(type) === Number(Config.TRANSLATOR_ROLE_ID);
    const photo = (isTranslator ? translator_data : customer_data)?.photo;
    if (!photo) throw 'User doesnt have a photo. Please upload a new one';
    return downloadPhoto(photo);
  },

  uploadBadge: parsed(async (file: Picture) => {
    const { key } = await FileTransferService.upload(file);
    const path = `${await photoPath()}?locale=${locale()}`;
    return retryWrite(() => authorised.post(path, { name: 'file.jpg', type: 'photo', key }));
  }),

  deleteBadge: parsed(async () => authorised.delete(await photoPath())),
};

const pictures = createStaleGuard();

const pictureSagas = [
  ...ignoreErrors({
    *USER_GET_USER_BADGE() {
      const isNews = pictures.start();
      const payload = yield* fetchWithSpinner('USER_SET_LOADING_PROFILE', picture.badge);
      if (isNews()) yield put({ type: 'USER_SET_TRANSLATOR_BADGE', payload });
    },
  }),

  ...alertErrors({
    *USER_UPLOAD_BADGE({ payload: file }) {
      yield* withSpinner('USER_SET_LOADING', fetchForAccount(picture.uploadBadge, file));
      // The server takes a moment to return the new picture: show the local file.
      pictures.invalidate();
      const read = yield* fetchForAccount(settled(readBase64), file.uri);
      if (read.ok) yield put({ type: 'USER_SET_TRANSLATOR_BADGE', payload: { data: read.data } });
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },
  }),
];

export const profileSagas = [...sagas, ...settingsSagas, ...pictureSagas];
