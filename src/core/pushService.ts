import * as push from '@/platform/push';

export const PushService = {
  init: push.init,

  notificationOpenedHandler: push.onOpened,

  promptForPushNotificationsWithUserResponse: (callback: (isAllowed: boolean) => void) =>
    void push.requestPermission().then(callback, () => callback(false)),

  getDeviceState: push.deviceState,

  enabledPush(externalUserId: string, email?: string | null) {
    // OneSignal adds tags to the current user. Set the id first, or the previous user gets this
    // email address.
    push.setExternalUserId(externalUserId);
    push.setTag('email', email?.toLowerCase());
    push.setEnabled(true);
  },

  disabledPush() {
    push.deleteTag('email');
    push.setEnabled(false);
  },
};
