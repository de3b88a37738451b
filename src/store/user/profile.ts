import type { ActionType } from '@/core/actionTypes';
import { Config } from '@/core/config';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/files';
import { HttpClient } from '@/core/http/httpClient';
import { hashOf } from '@/core/hashOf';
import { showToast } from '@/core/toast';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { readBase64 } from '@/platform/files';
import {
  authorised,
  bodyOf,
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
import { saveToProfile } from '../session/changes';
import { profiles, storedAccount } from '../session/profiles';
import type { Block, Blocked, Id, Picture, ShownProfile, SlideSeries, User } from './records';
import { loadCustomerTypes } from './registration';

/** The first of the series that wait for somebody. */
export const unseenSlides = ({ slider }: Partial<User>): SlideSeries | undefined =>
  slider?.find(({ pivot }) => pivot?.status === 0 || pivot?.status === false);

type Fields = Record<string, unknown>;

const changeProfile = (fields: Fields) => bodyOf(authorised.put(ApiEndpoints.profile, fields));

const sendPreferences = parsed((preferences: Fields) =>
  retryWrite(() => bodyOf(authorised.post(ApiEndpoints.userNotificationPreference, preferences))),
);

export const profile = {
  updateProfileSettings: (fields: Fields) => retryWrite(() => changeProfile(fields)),
  settings: parsed((fields: Fields) => retryWrite(() => changeProfile(fields))),
  changePassword: parsed(changeProfile),

  blockTranslator: parsed((request: Block) =>
    bodyOf(authorised.post(ApiEndpoints.blocklistedUsers, request)),
  ),
  /** Takes the id of the entry in the list, not the interpreter's. */
  unBlockTranslator: parsed(
    async (id: Id) =>
      (await authorised.delete(`${ApiEndpoints.blocklistedUsers}/${pathSegment(id)}`)).data,
  ),

  saveNotifPreference: sendPreferences,
  saveNotifSounds: sendPreferences,
  notifPreferences: parsed(async (userId: Id) => {
    const path = `${ApiEndpoints.userNotificationPreference}/${pathSegment(userId)}`;
    return (await authorised.get(path)).data.data;
  }),

  hideSlider: parsed(
    async ({ id, param }: { id: Id; param: Fields }) =>
      (await authorised.put(`${ApiEndpoints.sliderSeen}/${pathSegment(id)}`, param)).data,
  ),
};

/** The action that gives a person of this role the app's customer or interpreter side, or neither. */
const roleAction = (roleId: number): ActionType => {
  if (roleId === Number(Config.CUSTOMER_ROLE_ID)) return 'USER_SET_CUSTOMER';
  if (roleId === Number(Config.TRANSLATOR_ROLE_ID)) return 'USER_SET_TRANSLATOR';
  return 'USER_SET_NOAUTH';
};

/** The interpreters whom a customer has blocked. */
export const blockedBy = ({ blacklisted_users: blocked }: Partial<User>): Blocked[] =>
  blocked ?? [];

const blockedNow = async () => blockedBy((await profiles.user()).user);

/** Twice in the list, an interpreter who is let back would still be blocked. */
export const blockOnce = (request: Block) =>
  reconcile({
    key: ['block', request.translator_id],
    desired: { isBlocked: true },
    base: { isBlocked: false },
    fetchCurrent: async () =>
      (await blockedNow()).some(({ translator }) => translator?.id === request.translator_id) && {
        isBlocked: true,
      },
    send: () => profile.blockTranslator(request),
  });

const letBack = (entryId: Id) =>
  sendOrVerify<unknown>(
    () => profile.unBlockTranslator(entryId),
    async () => (await blockedNow()).every(({ id }) => id !== entryId),
  );

const workers = [
  ...ignoreErrors({
    *USER_SET_USER_TYPE({ userType }) {
      yield put({ type: roleAction(userType), userType });
    },

    *USER_GET_USER_DETAILS({ payload }) {
      try {
        // Not `reloadUser`: its failure is noted, for screens that show what the profile brings.
        yield* withSpinner('USER_SET_IS_FETCHING', loadUser());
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
      yield* withSpinner('USER_SET_LOADING', both());
    },
  }),

  ...alertErrors({
    *UPDATE_PROFILE({ payload: { shown, ...changes } }) {
      const save = saveToProfile(changes, shown, profile.updateProfileSettings);
      yield* withSpinner('USER_SET_LOADING', save);
      yield put({ type: 'USER_GET_USER_DETAILS' });
      // Nothing is offered from places and customers that were turned down.
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      showSuccess();
    },

    *USER_BLOCK_TRANSLATOR({ payload }) {
      yield* withSpinner('USER_SET_LOADING', blockOnce(payload));
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },
    *USER_UNBLOCK_TRANSLATOR({ payload }) {
      yield* withSpinner('USER_SET_LOADING', letBack(payload));
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },

    *USER_CHANGE_PASSWORD({ payload, cb }) {
      const form = Router.sceneId();
      const { password } = payload;
      // An answer that was lost, now or at an earlier try, left the new one in force.
      const isInForce = () => profile.changePassword({ ...payload, current_password: password });
      const change = sendOrVerify(() => profile.changePassword(payload), isInForce, [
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

/** Whether there is anything in them to save. */
export const hasPreferences = (preferences?: Preferences): preferences is Preferences => {
  const held = Config.NEW_NOTIFICATION_PREFERENCE === 'true' ? 'templates' : 'preferences';
  return Object.keys(preferences?.[held] ?? {}).length > 0;
};

/** What the settings screen shows of the back-end's answer. */
export const shownPreferences = (answer?: Preferences | null): Preferences => {
  if (Config.ENV !== 'ZEBAPP') return answer ?? {};
  const { specific_templates: _, ...shown } = answer ?? {};
  return shown;
};

const preferencesOf = async (userId: Id) =>
  shownPreferences((await profile.notifPreferences(userId)).item?.preferences);

/** The channels of notifications stand in the profile, or in a record of their own. */
function* savePreferences(
  wanted: Preferences,
  shown?: ShownProfile | null,
): Generator<any, void, any> {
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

const settingsWorkers = [
  ...alertErrors({
    *USER_SET_SETTINGS({ payload }) {
      const { settings, notification_preferences: preferences, shown, onFinish } = payload;
      const save = function* () {
        if (settings) yield* saveToProfile(settings, shown, profile.settings);
        if (hasPreferences(preferences)) yield* savePreferences(preferences, shown);
      };
      yield* withSpinner('USER_SET_LOADING', save());
      yield put({ type: 'USER_GET_USER_DETAILS' });
      onFinish?.();
      showSuccess('NOTIFICATION_SETTINGS_SUCCESS');
    },

    *USER_SAVE_NOTIFICATION_SOUND({ payload: { shown, onFinish, ...sounds } }) {
      const { templates } = sounds;
      // A profile without those templates has nothing in which a sound could be kept.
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
  /** The profile picture. A user without one is told so by a plain text. */
  async badge() {
    // By the record: it is asked for before the store knows whom the app is for.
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

  deleteBadge: parsed(async () => (await authorised.delete(await photoPath())).data),
};

const pictures = createStaleGuard();

const pictureWorkers = [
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
      // The back-end needs a moment before it gives out the new one.
      pictures.invalidate();
      const read = yield* fetchForAccount(settled(readBase64), file.uri);
      if (read.ok) yield put({ type: 'USER_SET_TRANSLATOR_BADGE', payload: { data: read.answer } });
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },
  }),
];

export const profileWorkers = [...workers, ...settingsWorkers, ...pictureWorkers];
