import * as push from '@/platform/push';

/** Push notifications, for one signed-in user at a time. */
export const PushService = {
  init: push.init,

  notificationOpenedHandler: push.onOpened,

  promptForPushNotificationsWithUserResponse: (callback: (isAllowed: boolean) => void) =>
    void push.requestPermission().then(callback, () => callback(false)),

  getDeviceState: push.deviceState,

  enabledPush(externalUserId: string, email?: string | null) {
    // Tags stay with the user: set before the id, this one would name the user before.
    push.setExternalUserId(externalUserId);
    push.setTag('email', email?.toLowerCase());
    push.setEnabled(true);
  },

  disabledPush() {
    push.deleteTag('email');
    push.setEnabled(false);
  },
};
