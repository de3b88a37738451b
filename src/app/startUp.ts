import { hasUnsentInput } from '@/components/forms/drafts';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { hasFields } from '@/core/hasFields';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { platform } from '@/platform/device';
import { afterPaint } from '@/platform/paint';
import { startGoogleServices } from '@/platform/googleServices';
import { launchLink, onLink } from '@/platform/links';
import { startSound } from '@/platform/sound';
import { hideSplash } from '@/platform/splash';
import { restartApp, watchUpdates, type UpdateStatus } from '@/platform/updates';
import { reopenForm } from '@/screens/registration/form';
import { followLaunchLink, followLink } from './links';

/** What the app needs of the device before its first screen; once for the app's life. */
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
  // The progress screen has no control of its own: a failed update must not leave the user there.
  if (status === 'failed') Router.close('codePushProgress');
};

/** What happens when the app is first shown. */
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
    canRestart: () => !hasUnsentInput(),
  });
  const stopFollowing = restartOnAccountSwitch();
  return () => {
    stopFollowing();
    stopLinks();
    stopUpdates();
  };
}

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
export const restartOnAccountSwitch = () =>
  AccountStore.onChangedInOtherTab(() => void setTimeout(follow, SETTLED_AFTER));
