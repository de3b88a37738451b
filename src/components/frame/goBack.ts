import { AppStore } from '@/core/appStore';
import { isAppCovered, Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { app } from '@/store/app';
import { discardDrafts } from '../forms/drafts';

type Screen = {
  mainScene?: boolean;
  onPressedBack?: () => void;
};

const withoutUnderscore = (scene = '') => scene.replace(/^_/, '');

/** Goes back from the current screen. From some tabs, Back leads to a fixed scene. */
export async function goBack({ mainScene, onPressedBack }: Screen) {
  const scene = withoutUnderscore(Router.currentScene());
  const { currentRoute } = AppStore.getState().app;
  const forgetRoute = () => AppStore.dispatch(app.actions.routeChange(''));

  // If an overlay is open, Back only closes it. The rules below are for scenes without an overlay.
  if (isAppCovered()) return (onPressedBack ?? Router.pop)();
  if (scene === 'addAvailabletime') {
    Router.open('availabletime');
    return discardDrafts(scene);
  }
  if (scene === 'subProfile' || scene === 'subInbox') return;
  if (scene === 'bookingPreferences' || scene === 'availabletime') return Router.open('profile');
  if (currentRoute === 'profile') {
    Router.open('profile');
    discardDrafts(scene);
    return forgetRoute();
  }
  forgetRoute();
  if (onPressedBack) return onPressedBack();

  // If the storage can't be read, `role` is an error: go to the previous screen, not to the
  // dashboard.
  const role = await AccountStore.getUserType();
  if (withoutUnderscore(Router.currentScene()) !== scene) return;
  if (mainScene && typeof role === 'number') Router.open('todaysDashboard');
  else if (scene !== 'dashboard') Router.pop();
}
