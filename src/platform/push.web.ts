import type { PushDeviceState, PushOpened } from './push';

/**
 * Replaces OneSignal in development. If the app id is an http URL, notifications are received from
 * there, and each counts as opened by the user. With any other id, none arrive.
 */
let streamUrl: string | null = null;
let userId: string | null = null;
let isEnabled = false;
let stream: EventSource | null = null;
const handlers = new Set<(event: PushOpened) => void>();

function connect(): void {
  stream?.close();
  stream = null;
  if (!streamUrl || !userId || !isEnabled) return;
  stream = new EventSource(`${streamUrl}?user=${encodeURIComponent(userId)}`);
  stream.onmessage = ({ data }) => {
    const event = JSON.parse(data) as PushOpened;
    handlers.forEach((handler) => handler(event));
  };
}

export function init(appId: string): void {
  streamUrl = /^https?:\/\//.test(appId) ? appId : null;
  connect();
}

export function onOpened(handler: (event: PushOpened) => void): void {
  handlers.add(handler);
}

export async function requestPermission(): Promise<boolean> {
  return streamUrl !== null;
}

export async function deviceState(): Promise<PushDeviceState> {
  return {
    userId,
    pushToken: null,
    isPushEnabled: isEnabled,
    hasNotificationPermission: streamUrl !== null,
  };
}

/** Tags do nothing on the web: they belong to OneSignal, which only the native apps use. */
export function setTag(_name: string, _value?: string): void {}

export function deleteTag(_name: string): void {}

export function setExternalUserId(id: string): void {
  if (id === userId) return;
  userId = id;
  connect();
}

export function setEnabled(isOn: boolean): void {
  if (isOn === isEnabled) return;
  isEnabled = isOn;
  connect();
}
