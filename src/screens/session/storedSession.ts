import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';
import { storedTextSize } from '@/store/app/slice';
import { hasLanguages, preferredLanguage } from '@/store/user/language';
import type { StoredUser } from '@/store/user/records';

const restoreLanguage = async () => {
  if (!hasLanguages()) return;
  const payload = await preferredLanguage();
  AppStore.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload });
};

const restoreTextSize = async () => {
  const stored = await storedTextSize();
  if (stored) AppStore.dispatch(stored);
};

const restoreAccounts = async () => {
  if (Config.MULTI_USER !== 'true') return;
  const payload = (await AccountStore.getAllUsers()) as StoredUser[];
  AppStore.dispatch({ type: 'USER_SET_ALL_USERS', payload });
};

/**
 * Restores language, text size and known accounts before the first render, so that the first screen
 * doesn't change after a moment.
 */
export const restoreDeviceSettings = () =>
  Promise.allSettled([restoreLanguage(), restoreTextSize(), restoreAccounts()]);

let isStored = false;

/**
 * Checks whether a session is stored. Runs before the first render, so that signed-in users don't
 * see the login form.
 */
export const checkStoredSession = async () => {
  isStored = hasFields(await AccountStore.getUserDetails());
};

export const storedSession = {
  isExpected: () => isStored,
  /**
   * Call this when the first login screen has opened. Only that screen shows a spinner while the
   * session is restored. Later ones, for example after a sign-out, show the form at once.
   */
  forget: () => {
    isStored = false;
  },
};
