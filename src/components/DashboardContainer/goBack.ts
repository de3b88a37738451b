import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { app } from '@/store/app';

type Screen = {
  mainScene?: boolean;
  onPressedBack?: () => void;
};

const withoutUnderscore = (scene = '') => scene.replace(/^_/, '');

/** Where the back button of a screen leads. */
export async function goBack({ mainScene, onPressedBack }: Screen) {
  const scene = withoutUnderscore(Router.currentScene());
  const { currentRoute } = AppStore.getState().app;
  const forgetRoute = () => AppStore.dispatch(app.actions.routeChange(''));

  if (scene === 'addAvailabletime') return Router.open('availabletime');
  if (scene === 'subProfile' || scene === 'subInbox') return;
  if (scene === 'bookingPreferences' || scene === 'availabletime') return Router.open('profile');
  if (currentRoute === 'profile') {
    Router.open('profile');
    forgetRoute();
    return;
  }
  forgetRoute();
  if (onPressedBack) return onPressedBack();

  // A failed look-up answers with its failure, which is no role.
  const role = await AccountStore.getUserType();
  if (withoutUnderscore(Router.currentScene()) !== scene) return;
  if (mainScene && typeof role === 'number') Router.open('todaysDashboard');
  else if (scene !== 'dashboard') Router.pop();
}
