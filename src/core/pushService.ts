import * as push from '@/platform/push';

/** Push notifications, for one signed-in user at a time. */
export const PushService = {
  init: push.init,

  notificationOpenedHandler: push.onOpened,

  promptForPushNotificationsWithUserResponse: (callback: (isAllowed: boolean) => void) =>
    void push.requestPermission().then(callback, () => callback(false)),

  getDeviceState: push.deviceState,

  enabledPush(externalUserId: string, email?: string | null) {
    push.setTag('email', email?.toLowerCase());
    push.setExternalUserId(externalUserId);
    push.setEnabled(true);
  },

  disabledPush() {
    push.deleteTag('email');
    push.setEnabled(false);
  },
};
