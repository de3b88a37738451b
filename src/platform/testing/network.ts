import { phone } from './phone';

export const getNetworkStateAsync = async () => ({ isConnected: phone.connected });
