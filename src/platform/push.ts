import { type NotificationClickEvent, OneSignal } from 'react-native-onesignal';

export interface PushNotification {
  notificationId?: string;
  title?: string;
  body?: string;
  additionalData?: Record<string, unknown>;
}

export interface PushOpened {
  notification: PushNotification;
}

export interface PushDeviceState {
  /** OneSignal's id of this device. Null until it is registered. */
  userId: string | null;
  pushToken: string | null;
  isPushEnabled: boolean;
  hasNotificationPermission: boolean;
}

export function init(appId: string): void {
  OneSignal.initialize(appId);
}

/**
 * Calls the handler for each notification that the user opens, including one that starts the app.
 */
export function onOpened(handler: (event: PushOpened) => void): void {
  OneSignal.Notifications.addEventListener('click', (event: NotificationClickEvent) =>
    handler({ notification: event.notification as PushNotification }),
  );
}

export function requestPermission(): Promise<boolean> {
  return OneSignal.Notifications.requestPermission(false);
}

export async function deviceState(): Promise<PushDeviceState> {
  const { pushSubscription } = OneSignal.User;
  const [userId, pushToken, isPushEnabled, hasNotificationPermission] = await Promise.all([
    pushSubscription.getIdAsync(),
    pushSubscription.getTokenAsync(),
    pushSubscription.getOptedInAsync(),
    OneSignal.Notifications.getPermissionAsync(),
  ]);
  return { userId, pushToken, isPushEnabled, hasNotificationPermission };
}

export function setTag(name: string, value = ''): void {
  OneSignal.User.addTag(name, value);
}

export function deleteTag(name: string): void {
  OneSignal.User.removeTag(name);
}

export function setExternalUserId(id: string): void {
  OneSignal.login(id);
}

export function setEnabled(isOn: boolean): void {
  if (isOn) return OneSignal.User.pushSubscription.optIn();
  OneSignal.User.pushSubscription.optOut();
  // Remove the notifications that are still visible: the next user of the device could open them.
  OneSignal.Notifications.clearAll();
}
