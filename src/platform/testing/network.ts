import { mockDevice } from './mockDevice';

export const getNetworkStateAsync = async () => ({ isConnected: mockDevice.connected });

export const addNetworkStateListener = () => ({ remove() {} });
