import type { PushDeviceState, PushOpened } from './push';

/**
 * The browser's stand-in. When the app id is an http address, it listens there for the user's
 * notifications and treats each one as opened; with any other id nothing arrives.
 */
let address: string | null = null;
let userId: string | null = null;
let enabled = false;
let stream: EventSource | null = null;
const handlers = new Set<(event: PushOpened) => void>();

function listen(): void {
  stream?.close();
  stream = null;
  if (!address || !userId || !enabled) return;
  stream = new EventSource(`${address}?user=${encodeURIComponent(userId)}`);
  stream.onmessage = ({ data }) => {
    const event = JSON.parse(data) as PushOpened;
    handlers.forEach((handler) => handler(event));
  };
}

export function init(appId: string): void {
  address = /^https?:\/\//.test(appId) ? appId : null;
  listen();
}

export function onOpened(handler: (event: PushOpened) => void): void {
  handlers.add(handler);
}

export async function requestPermission(): Promise<boolean> {
  return address !== null;
}

export async function deviceState(): Promise<PushDeviceState> {
  return {
    userId,
    pushToken: null,
    isPushEnabled: enabled,
    hasNotificationPermission: address !== null,
  };
}

/** Tags serve the push service's own segments, of which there are none here. */
export function setTag(_name: string, _value?: string): void {}

export function deleteTag(_name: string): void {}

export function setExternalUserId(id: string): void {
  if (id === userId) return;
  userId = id;
  listen();
}

export function setEnabled(on: boolean): void {
  if (on === enabled) return;
  enabled = on;
  listen();
}
