import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { cancelOpenAlerts } from '@/platform/alert';
import { reopenForm } from '@/screens/registration/persistedForm';
import { checkStoredSession } from '@/screens/session/storedSession';

/**
 * The delay in ms before the stored session is restored. During a switch, the other tab first
 * removes the current account, and then stores the new one and its tenant.
 */
const SWITCH_DURATION_MS = 300;

async function restart() {
  await checkStoredSession();
  Router.reset('login');
  await reopenForm();
}

async function restartIfSwitched() {
  const account = await AccountStore.getUserDetails();
  const { isSignedIn, userDetails } = AppStore.getState().user;
  const storedId = hasFields(account) ? account.id : undefined;
  const ownId = isSignedIn ? userDetails?.id : undefined;
  if (storedId === ownId) return;
  // Don't interrupt a signed-out user in a registration, which doesn't depend on the account.
  if (!isSignedIn && Router.uncoveredScene() !== 'login') return;
  // These are the steps of a sign-out, except that the stored data stays: it belongs to the account
  // of the other tab.
  AppStore.dispatch({ type: 'ACCOUNT_LEFT' });
  cancelOpenAlerts();
  AppStore.dispatch({ type: 'USER_LOGOUT' });
  Router.reset('loadingScreen');
  setTimeout(restart, SWITCH_DURATION_MS);
}

/**
 * Restarts the app in this browser tab when the user has switched accounts in another tab. All tabs
 * share the current account. Without the restart, this tab would show the data of one user, and
 * send requests as another. The page isn't reloaded, because that would lose unsent forms.
 */
export const restartOnAccountSwitch = () =>
  AccountStore.onChangedInOtherTab(() => void restartIfSwitched());
