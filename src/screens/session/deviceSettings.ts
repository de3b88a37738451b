import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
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
 * Restores the language, the text size and the list of accounts. Runs before the first render, so
 * that the first screen doesn't change after a moment.
 */
export const restoreDeviceSettings = () =>
  Promise.allSettled([restoreLanguage(), restoreTextSize(), restoreAccounts()]);
