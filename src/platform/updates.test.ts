import { AppState } from 'react-native';

import { watchUpdates } from './updates';

const mockService = { isAvailable: true, fails: false, restarts: 0 };
let canRestart = false;

jest.mock('expo-updates', () => ({
  isEnabled: true,
  addUpdatesStateChangeListener: () => ({ remove: () => {} }),
  checkForUpdateAsync: async () => ({ isAvailable: mockService.isAvailable }),
  fetchUpdateAsync: async () => {
    if (mockService.fails) throw new Error('The network went away');
  },
  reloadAsync: async () => void (mockService.restarts += 1),
}));

let changeState: (state: string) => void;
const statuses: string[] = [];
const flushPromises = () => new Promise((resolve) => setTimeout(resolve));

async function resume(): Promise<string[]> {
  statuses.length = 0;
  changeState('background');
  changeState('inactive');
  changeState('active');
  await flushPromises();
  return [...statuses];
}

test('checks for updates on each resume, and installs a downloaded update on a later one', async () => {
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
    changeState = listener as typeof changeState;
    return { remove: () => {} } as ReturnType<typeof AppState.addEventListener>;
  });
  mockService.isAvailable = false;
  watchUpdates({
    onStatus: (status) => statuses.push(status),
    onProgress: () => {},
    canRestart: () => canRestart,
  });
  await flushPromises();
  expect(statuses).toEqual(['checking', 'upToDate']);

  mockService.isAvailable = true;
  mockService.fails = true;
  expect(await resume()).toEqual(['checking', 'downloading', 'failed']);
  mockService.fails = false;
  expect(await resume()).toEqual(['checking', 'downloading', 'installing', 'installed']);

  // Closing a system dialog over the app doesn't count as a resume.
  changeState('inactive');
  changeState('active');
  // The update is ready, but `canRestart` is false, for example because the user is filling in a
  // form.
  expect(await resume()).toEqual([]);
  expect(mockService.restarts).toBe(0);
  canRestart = true;
  expect(await resume()).toEqual([]);
  expect(mockService.restarts).toBe(1);
});
