import { mockDevice } from './mockDevice';

const { push } = mockDevice;

/** Signs a user in. OneSignal stores tags per user, so another user starts without any. */
function login(id: string): void {
  if (id !== push.userId) push.tags = {};
  push.userId = id;
}

export const OneSignal = {
  initialize: (appId: string) => void (push.appId = appId),
  login,
  Notifications: {
    addEventListener: (_event: 'click', handler: (typeof push.handlers)[number]) =>
      void push.handlers.push(handler),
    requestPermission: async () => push.permission,
    getPermissionAsync: async () => push.permission,
    clearAll: () => void (push.shown = []),
  },
  User: {
    addTag: (name: string, value: string) => void (push.tags[name] = value),
    removeTag: (name: string) => void delete push.tags[name],
    pushSubscription: {
      optIn: () => void (push.enabled = true),
      optOut: () => void (push.enabled = false),
      getIdAsync: async () => 'device',
      getTokenAsync: async () => 'token',
      getOptedInAsync: async () => push.enabled,
    },
  },
};
