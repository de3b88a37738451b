import { plugInStore, type Action, type RootState } from '@/core/appStore';
import { fetchTexts } from '@/i18n/tables';
import { slice as app } from './app/slice';
import { slice as auth } from './auth/slice';
import { openStore } from './kit/store';
import { slice as user } from './user/slice';
import { storeLanguage } from './user/language';

/** A language is spoken when its texts are there. Those of the first screen always are. */
function textsOf({ type, payload }: Action): Promise<unknown> | undefined {
  if (type !== 'USER_SET_PREFERRED_LANGUAGE' || startupStore.isWaiting()) return undefined;
  const coming = fetchTexts(payload);
  // The page may have to start anew for them.
  if (coming) storeLanguage(payload);
  return coming;
}

/**
 * The store as the first screen needs it. The other modules, and the workers of all, join it with the
 * rest of the app; what was sent until then waits for them.
 */
export const startupStore = openStore<RootState>([app, auth, user], textsOf);

export const { store } = startupStore;
plugInStore(store);
