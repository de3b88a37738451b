import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { restartApp } from '@/platform/updates';

/** A switch writes more than once: first nobody is current, then the next one. */
const SETTLED_AFTER = 300;

async function follow() {
  const account = await AccountStore.getUserDetails();
  const { isSignedIn, userDetails } = AppStore.getState().user;
  const current = hasFields(account) ? account.id : undefined;
  if (current === (isSignedIn ? userDetails?.id : undefined)) return;
  // Who isn't signed in may be filling in a form, and mixes with nobody.
  if (isSignedIn || Router.currentScene() === 'login') await restartApp();
}

/**
 * Tabs of one browser share their account. One in which it has changed beneath the app starts anew:
 * it would go on showing one person, and ask and change things as another.
 */
export const followAccount = () =>
  AccountStore.onChangedElsewhere(() => void setTimeout(follow, SETTLED_AFTER));
