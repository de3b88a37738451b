import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { restartApp } from '@/platform/updates';

/**
 * The delay in ms before the stored account is compared with the one in this tab. A switch writes
 * to the storage twice: first it removes the current account, then it stores the new one.
 */
const SWITCH_DURATION_MS = 300;

async function restartIfSwitched() {
  const account = await AccountStore.getUserDetails();
  const { isSignedIn, userDetails } = AppStore.getState().user;
  const storedId = hasFields(account) ? account.id : undefined;
  const ownId = isSignedIn ? userDetails?.id : undefined;
  if (storedId === ownId) return;
  // Don't interrupt a signed-out user in a registration, which doesn't depend on the account.
  if (isSignedIn || Router.currentScene() === 'login') await restartApp();
}

/**
 * Restarts the app in this browser tab when the user has switched accounts in another tab. All tabs
 * share the current account. Without the restart, this tab would show the data of one user, and
 * send requests as another.
 */
export const restartOnAccountSwitch = () =>
  AccountStore.onChangedInOtherTab(() => void setTimeout(restartIfSwitched, SWITCH_DURATION_MS));
