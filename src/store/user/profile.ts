import { call, select } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/files';
import { HttpClient } from '@/core/http/httpClient';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import {
  authorised,
  bodyOf,
  busy,
  fetchOwn,
  loading,
  locale,
  parsed,
  popFrom,
  put,
  quiet,
  repeated,
  sceneInFront,
  sendOrFind,
  showSuccess,
  warning,
} from '../kit';
import { loadUser, sendToProfile, showSaved } from '../session/account';
import { profiles, storedAccount } from '../session/profiles';
import type { Block, Blocked, Id, Picture, SlideSeries, User } from './records';
import { loadCustomerTypes } from './registration';

/** The first of the series that wait for somebody. */
export const unseenSlides = ({ slider }: Partial<User>): SlideSeries | undefined =>
  Array.isArray(slider)
    ? slider.find(({ pivot }) => pivot?.status === 0 || pivot?.status === false)
    : undefined;

type Fields = Record<string, unknown>;

const changeProfile = (fields: Fields) => bodyOf(authorised.put(ApiEndpoints.profile, fields));

const savePreferences = parsed((preferences: Fields) =>
  repeated(() => bodyOf(authorised.post(ApiEndpoints.userNotificationPreference, preferences))),
);

export const profile = {
  updateProfileSettings: (fields: Fields) => repeated(() => changeProfile(fields)),
  settings: parsed((fields: Fields) => repeated(() => changeProfile(fields))),
  changePassword: parsed(changeProfile),

  blockTranslator: parsed((request: Block) =>
    bodyOf(authorised.post(ApiEndpoints.blocklistedUsers, request)),
  ),
  /** Takes the id of the entry in the list, not the interpreter's. */
  unBlockTranslator: parsed(
    async (id: Id) =>
      (await authorised.delete(`${ApiEndpoints.blocklistedUsers}/${pathSegment(id)}`)).data,
  ),

  saveNotifPreference: savePreferences,
  saveNotifSounds: savePreferences,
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

/** The interpreters whom a customer has blocked; a damaged entry takes none of the others along. */
export const blockedBy = ({ blacklisted_users: entries }: Partial<User>): Blocked[] =>
  (entries ?? []).filter(hasFields);

const blockedNow = async () => blockedBy((await profiles.user()).user);

/** Twice in the list, an interpreter who is let back would still be blocked. */
export function* blockOnce(request: Block): Generator<any, void, any> {
  const isBlocked = async () =>
    (await blockedNow()).some(({ translator }) => translator?.id === request.translator_id);
  if (yield* fetchOwn(isBlocked)) return;
  yield* sendOrFind<unknown>(() => profile.blockTranslator(request), isBlocked);
}

const letBack = (entryId: Id) =>
  sendOrFind<unknown>(
    () => profile.unBlockTranslator(entryId),
    async () => (await blockedNow()).every(({ id }) => id !== entryId),
  );

/** What was saved, by the names under which the profile is read: these lists are sent as plain ids. */
const savedLists = ({
  disallowed_customer_types: types,
  translator_data,
}: Fields): Partial<User> => {
  const { blacklisted_municipalities: places } = (translator_data ?? {}) as Fields;
  const entries = (ids: unknown, field: string) =>
    (ids as any[]).map((id) => (typeof id === 'object' ? id : { [field]: id }));
  return {
    ...(!!types && { disallowed_customer_types: entries(types, 'customer_type_id') }),
    ...(!!places && { black_listed_municipalities: entries(places, 'municipality_id') }),
  };
};

function* saveProfile(sent: Fields): Generator<any, void, any> {
  const changes = yield* sendToProfile(sent, profile.updateProfileSettings);
  const held: User | null = yield select(({ user }) => user.userDetails);
  // From a profile without what was just saved, the next change would undo it.
  const withChange = (part: 'customer_data' | 'translator_data'): Partial<User> => ({
    [part]: held![part] && { ...held![part], ...(changes[part] as object) },
  });
  if (held)
    yield put({
      type: 'USER_SET_USER_DETAILS',
      userDetails: {
        ...held,
        ...withChange('customer_data'),
        ...withChange('translator_data'),
        ...savedLists(changes),
      },
    });
  yield put({ type: 'USER_GET_USER_DETAILS' });
  // Nothing is offered from places and customers that were turned down.
  yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
}

/** Employed interpreters change some things on a screen that goes on by itself, whatever comes of it. */
function* byTheWay(steps: Generator<any, void, any>) {
  try {
    yield* steps;
  } catch {}
}

const workers = [
  ...quiet({
    *USER_SET_USER_TYPE({ userType }) {
      yield put({ type: roleAction(userType), userType });
    },

    *USER_GET_USER_DETAILS({ payload }) {
      try {
        // Not `reloadUser`: its failure is noted, for screens that show what the profile brings.
        yield* busy('USER_SET_IS_FETCHING', loadUser());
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
  }),

  ...warning({
    *UPDATE_PROFILE({ payload: { isEmployedTranslator, ...changes } }) {
      if (isEmployedTranslator) return yield* byTheWay(saveProfile(changes));
      yield* busy('USER_SET_LOADING', saveProfile(changes));
      showSuccess();
    },

    *USER_BLOCK_TRANSLATOR({ payload }) {
      yield* busy('USER_SET_LOADING', blockOnce(payload));
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },
    *USER_UNBLOCK_TRANSLATOR({ payload }) {
      yield* busy('USER_SET_LOADING', letBack(payload));
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },

    *USER_CHANGE_PASSWORD({ payload, cb }) {
      const scene = sceneInFront();
      const { password } = payload;
      // An answer that was lost, now or at an earlier try, left the new one in force.
      const isInForce = () => profile.changePassword({ ...payload, current_password: password });
      const change = sendOrFind(() => profile.changePassword(payload), isInForce, [
        'password',
        payload,
      ]);
      yield* busy('USER_SET_LOADING', change);
      if (typeof cb === 'function') cb();
      showToast(get('SUCCESS_CHANGE_PASSWORD'));
      popFrom(scene);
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

/** The profile with what was saved, for when it can't be read again: the next change sends all of it. */
const withSettings =
  (settings: Fields = {}, { templates = {} }: Preferences = {}) =>
  (held: User): Partial<User> => {
    const parts = Object.entries(settings).map(([part, values]) => [
      part,
      { ...(held[part as keyof User] as object), ...(values as object) },
    ]);
    return {
      ...Object.fromEntries(parts),
      user_notification_preference: held.user_notification_preference?.map((entry) => ({
        ...entry,
        ...templates[entry?.template?.template_name ?? ''],
      })),
    };
  };

const settingsWorkers = [
  ...warning({
    *USER_SET_SETTINGS({ payload: { settings, notification_preferences, onFinish } }) {
      const save = function* () {
        if (settings) yield* sendToProfile(settings, profile.settings);
        if (hasPreferences(notification_preferences))
          yield* sendToProfile(notification_preferences, profile.saveNotifPreference);
        yield* showSaved(withSettings(settings, notification_preferences));
      };
      yield* busy('USER_SET_LOADING', save());
      onFinish?.();
      showSuccess('NOTIFICATION_SETTINGS_SUCCESS');
    },

    *USER_SAVE_NOTIFICATION_SOUND({ payload }) {
      const { templates } = payload;
      // A profile without those templates has nothing in which a sound could be kept.
      if (templates && !Object.values(templates).some((each) => each.template_id)) return;
      const save = function* () {
        yield* sendToProfile(payload, profile.saveNotifPreference);
        yield* showSaved(withSettings({}, payload));
      };
      yield* busy('USER_SET_LOADING', save());
      showSuccess();
    },
  }),

  ...quiet({
    *USER_GET_NOTIFICATION_PREFERENCES({ payload: { id, onFinish } }) {
      const { item } = yield* fetchOwn(profile.notifPreferences, id);
      const payload = shownPreferences(item?.preferences);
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
    return repeated(() => authorised.post(path, { name: 'file.jpg', type: 'photo', key }));
  }),

  deleteBadge: parsed(async () => (await authorised.delete(await photoPath())).data),
};

/** The back-end needs a moment before it gives out the new picture. */
const PICTURE_READY = 4000;

const pictureWorkers = [
  ...quiet({
    *USER_GET_USER_BADGE() {
      const payload = yield* loading('USER_SET_LOADING_PROFILE', picture.badge);
      yield put({ type: 'USER_SET_TRANSLATOR_BADGE', payload });
    },
  }),

  ...warning({
    *USER_UPLOAD_BADGE({ payload: file }) {
      yield* busy('USER_SET_LOADING', call(picture.uploadBadge, file));
      // The profile says where the new one lies: before it has come, the old one would be fetched for good.
      const onLoadFinished = () =>
        setTimeout(() => AppStore.dispatch({ type: 'USER_GET_USER_BADGE' }), PICTURE_READY);
      yield put({ type: 'USER_GET_USER_DETAILS', payload: { onLoadFinished } });
    },
  }),
];

export const profileWorkers = [...workers, ...settingsWorkers, ...pictureWorkers];
