import type { DevServer } from '../../../dev-server';

/**
 * A phone in somebody's hand. Nothing of what the app keeps, in its memory or on the device, is
 * shared with another one; only the back-end is. The test itself imports nothing of the app but
 * types: what it had loaded, all phones would share.
 */
export const openPhone = (server: DevServer, id: number) => {
  let own!: typeof import('./ownPhone');
  jest.isolateModules(() => {
    own = jest.requireActual('./ownPhone');
  });
  return own.signInAt(server, id);
};
