import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';

/** How long what started the app waits for the session; without one it then goes its way. */
const LIMIT = 10_000;

/** The role is the last thing that a restore sets before the first scene opens. */
const isRestoring = () => !AppStore.getState().user.userType;

/**
 * A link or a notification that started the app comes before its session is back: the dashboard
 * would open over what it leads to, and nobody knew yet who may see that.
 */
export const whenRestored = async () => {
  if (!hasFields(await AccountStore.getUserDetails())) return;
  for (const end = Date.now() + LIMIT; isRestoring() && Date.now() < end;)
    await new Promise((next) => setTimeout(next, 100));
};
