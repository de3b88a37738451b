import { plugInStore, type Action } from '@/core/appStore';
import { fetchTexts } from '@/i18n/tables';
import type { RootState } from '.';
import { face as app } from './app/face';
import { face as auth } from './auth/face';
import { openStore } from './kit/store';
import { face as user } from './user/face';
import { storeLanguage } from './user/language';

/** A language is spoken when its texts are there. Those of the first screen always are. */
function textsOf({ type, payload }: Action): Promise<unknown> | undefined {
  if (type !== 'USER_SET_PREFERRED_LANGUAGE' || opened.isWaiting()) return undefined;
  const coming = fetchTexts(payload);
  // The page may have to start anew for them.
  if (coming) storeLanguage(payload);
  return coming;
}

/**
 * The store as the first screen needs it. The other modules, and the workers of all, join it with the
 * rest of the app; what was sent until then waits for them.
 */
export const opened = openStore<RootState>([app, auth, user], textsOf);

export const { store } = opened;
plugInStore(store);
