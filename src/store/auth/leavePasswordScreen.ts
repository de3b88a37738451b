import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';

/**
 * Back to where one signs in. Whoever is signed in already came here while adding an account, or by
 * the mailed link, and would find a login screen without a way on.
 */
export const leavePasswordScreen = () => {
  const scene = Router.currentScene();
  if (scene !== 'forgotpassword' && scene !== 'resetpassword') return;
  if (!AppStore.getState().user.isSignedIn) Router.pop();
  else Router.open(scene === 'resetpassword' ? 'todaysDashboard' : 'addAccount');
};
