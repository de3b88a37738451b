import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';

/** How long what started the app waits for the session; without one it then goes its way. */
const LIMIT = 10_000;

/** The role is the last thing that a restore sets before the first scene opens; it may also end in a sign-out. */
const isRestoring = async () =>
  !AppStore.getState().user.isSignedIn && hasFields(await AccountStore.getUserDetails());

/**
 * A link or a notification that started the app comes before its session is back: the dashboard
 * would open over what it leads to, and nobody knew yet who may see that.
 */
export const whenRestored = async () => {
  for (const end = Date.now() + LIMIT; Date.now() < end && (await isRestoring());)
    await new Promise((next) => setTimeout(next, 100));
};
