import type { NetworkState } from 'expo-network';
import { mockDevice } from './mockDevice';

export const getNetworkStateAsync = async () => ({
  type: mockDevice.connected ? 'WIFI' : 'NONE',
  isConnected: mockDevice.connected,
  isInternetReachable: mockDevice.connected,
});

const listeners = new Set<(state: NetworkState) => void>();

export const addNetworkStateListener = (listener: (state: NetworkState) => void) => {
  listeners.add(listener);
  return { remove: () => listeners.delete(listener) };
};

/** Reports a network state to the app, as the device does. */
export const reportNetwork = (state: NetworkState) =>
  listeners.forEach((listener) => listener(state));
