import { hasUnsentInput } from '@/components/forms/drafts';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { platform } from '@/platform/device';
import { afterPaint } from '@/platform/paint';
import { startGoogleServices } from '@/platform/googleServices';
import { launchLink, onLink } from '@/platform/links';
import { startSound } from '@/platform/sound';
import { hideSplash } from '@/platform/splash';
import { watchUpdates, type UpdateStatus } from '@/platform/updates';
import { reopenForm } from '@/screens/registration/persistedForm';
import { followLaunchLink, followLink } from './links';
import { restartOnAccountSwitch } from './restartOnAccountSwitch';

/** Initialises push notifications and Google services as soon as the main screens are loaded. */
export function prepareServices() {
  PushService.init(Config.ONE_SIGNAL_KEY ?? '');
  PushService.promptForPushNotificationsWithUserResponse(() => {});
  PushService.notificationOpenedHandler(({ notification }) => {
    setTimeout(
      () => AppStore.dispatch({ type: 'APP_ON_OPEN_NOTIFICATION', data: notification }),
      1000,
    );
  });
  startGoogleServices({
    key: platform === 'ios' ? Config.GOOGLE_KEY_IOS : Config.GOOGLE_KEY_ANDROID,
    devServerUrl: Config.GOOGLE_API_PATH,
  });
}

const onUpdateStatus = (status: UpdateStatus) => {
  if (status === 'downloading') Router.open('codePushProgress');
  if (status === 'installed') EventBus.emit('didCodePushUpdteInstalled', true);
  // Close the progress screen after a failure: it has no buttons, so the user couldn't leave it.
  if (status === 'failed') Router.close('codePushProgress');
};

/** Whether the app is searching for an interpreter, or calling one. */
const isSearching = () =>
  Router.uncoveredScene() === 'bookingCounter' ||
  // The store doesn't have this module before the login.
  !!AppStore.getState().languageLine?.isOpenModal;

/** Runs when the app is first rendered. Returns a function that stops the listeners. */
export function startApp() {
  CrashReporter.log('App Mounted');
  hideSplash(250);
  afterPaint(() => AppStore.dispatch({ type: 'APP_CHECK_UPDATES' }));
  void startSound();
  void launchLink().then(
    (link) => (link ? followLaunchLink(link) : reopenForm()),
    () => {},
  );
  const stopLinks = onLink((link) => void followLink(link));
  const stopUpdates = watchUpdates({
    onStatus: onUpdateStatus,
    onProgress: (share) => EventBus.emit('codePushProgress', share),
    canRestart: () => !hasUnsentInput() && !isSearching(),
  });
  const stopAccountWatch = restartOnAccountSwitch();
  return () => {
    stopAccountWatch();
    stopLinks();
    stopUpdates();
  };
}
