import type { Middleware } from 'redux';
import { plugInStore, type Action, type RootState } from '@/core/appStore';
import { fetchTexts } from '@/i18n/tables';
import { slice as app } from './app/slice';
import { slice as auth } from './auth/slice';
import { createLazyStore } from './kit/store';
import { storeLanguage } from './user/language';
import { slice as user } from './user/slice';

let latestChange: unknown;

/** Delays a change of language until its texts are loaded. */
const waitForTexts: Middleware = () => (next) => (action) => {
  const { type, payload } = action as Action;
  if (type !== 'USER_SET_PREFERRED_LANGUAGE') return next(action);
  latestChange = action;
  // Before the sagas are loaded, only the login screen is open: its texts are already there in all
  // languages.
  const loading = startupStore.isWaiting() ? undefined : fetchTexts(payload);
  if (!loading) return next(action);
  // Loading texts can reload the page: store the language first, so that the page starts with it.
  storeLanguage(payload);
  void loading.then(() => latestChange === action && next(action));
  return action;
};

/**
 * The store for the first screen. The other modules and all sagas are lazy-loaded (`index.ts`),
 * and handle the actions that were dispatched before.
 */
export const startupStore = createLazyStore<RootState>([app, auth, user], waitForTexts);

export const { store } = startupStore;
plugInStore(store);
