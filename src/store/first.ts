import { plugInStore } from '@/core/appStore';
import type { RootState } from '.';
import { face as app } from './app/face';
import { face as auth } from './auth/face';
import { openStore } from './kit/store';
import { face as user } from './user/face';

/**
 * The store as the first screen needs it. The other modules, and the workers of all, join it with the
 * rest of the app; what was sent until then waits for them.
 */
export const opened = openStore<RootState>([app, auth, user]);

export const { store } = opened;
plugInStore(store);
