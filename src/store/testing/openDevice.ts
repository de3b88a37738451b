import type { DevServer } from '../../../dev-server';

/**
 * Opens the app on a device of its own: devices share only the server, no modules and no storage.
 * The test may import only types from the app: mocked modules that it has loaded, such as the
 * storage, would be shared.
 */
export const openDevice = (server: DevServer, id: number) => {
  let device!: typeof import('./deviceSession');
  jest.isolateModules(() => {
    device = jest.requireActual('./deviceSession');
  });
  return device.startDeviceSession(server, id);
};
