import type { NetworkState } from 'expo-network';
import { onOnline } from './network';
import { mockDevice } from './testing/mockDevice';
import { reportNetwork } from './testing/network';

const state = (type: string, isConnected = true, isInternetReachable = isConnected) =>
  ({ type, isConnected, isInternetReachable }) as NetworkState;
const wifi = state('WIFI');
const mobile = state('CELLULAR');
const offline = state('NONE', false);
const tunnel = state('CELLULAR', true, false);

afterEach(() => {
  mockDevice.connected = true;
});

test.each([
  ['the device reports the current network again', [wifi, wifi], 0],
  ['the network is lost', [offline], 0],
  ['the network returns', [offline, wifi, wifi], 1],
  ['the device changes from Wi-Fi to the mobile network', [mobile, mobile], 1],
  ['the mobile network works again after a tunnel', [mobile, tunnel, tunnel, mobile], 2],
])('calls back for each new connection when %s', async (_event, states, expected) => {
  const callback = jest.fn();
  const stop = onOnline(callback);
  await Promise.resolve();
  states.forEach(reportNetwork);
  stop();
  reportNetwork(offline);
  reportNetwork(wifi);
  expect(callback).toHaveBeenCalledTimes(expected);
});

test('calls back for the first connection when the app was started offline', async () => {
  mockDevice.connected = false;
  const callback = jest.fn();
  const stop = onOnline(callback);
  await Promise.resolve();
  reportNetwork(wifi);
  stop();
  expect(callback).toHaveBeenCalledTimes(1);
});
