import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';
import { storedTextSize } from '@/store/app/slice';
import { hasLanguages, preferredLanguage } from '@/store/user/language';
import type { StoredUser } from '@/store/user/records';

const language = async () => {
  if (!hasLanguages()) return;
  const payload = await preferredLanguage();
  AppStore.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload });
};

const textSize = async () => {
  const kept = await storedTextSize();
  if (kept) AppStore.dispatch(kept);
};

const accounts = async () => {
  if (Config.MULTI_USER !== 'true') return;
  const payload = (await AccountStore.getAllUsers()) as StoredUser[];
  AppStore.dispatch({ type: 'USER_SET_ALL_USERS', payload });
};

/**
 * What the device remembers of its people, asked before the first screen is drawn: that would show in
 * another language and size until the workers have come.
 */
export const restoreDeviceSettings = () => Promise.allSettled([language(), textSize(), accounts()]);

let isStored = false;

/** Asked before the first screen is drawn: who is signed in here isn't to see the form for it. */
export const checkStoredSession = async () => {
  isStored = hasFields(await AccountStore.getUserDetails());
};

export const storedSession = {
  isExpected: () => isStored,
  /** Only the first login screen is passed without a look. Whoever comes to a later one wants the form. */
  forget: () => {
    isStored = false;
  },
};
