import { plugInStore, type Action, type RootState } from '@/core/appStore';
import { fetchTexts } from '@/i18n/tables';
import { slice as app } from './app/slice';
import { slice as auth } from './auth/slice';
import { openStore } from './kit/store';
import { slice as user } from './user/slice';
import { storeLanguage } from './user/language';

/**
 * Delays a language change until the language's texts are loaded. Those of the first screen always
 * are.
 */
function loadTexts({ type, payload }: Action): Promise<unknown> | undefined {
  if (type !== 'USER_SET_PREFERRED_LANGUAGE' || startupStore.isWaiting()) return undefined;
  const loading = fetchTexts(payload);
  // Loading texts can reload the page: store the language first, so that the page starts with it.
  if (loading) storeLanguage(payload);
  return loading;
}

/**
 * The store for the first screen. The other modules and all workers are lazy-loaded (`index.ts`),
 * and handle the actions that were dispatched before.
 */
export const startupStore = openStore<RootState>([app, auth, user], loadTexts);

export const { store } = startupStore;
plugInStore(store);
