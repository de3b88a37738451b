import { get, type TextKey } from '@/i18n';
import { isConnected } from '@/platform/network';
import { userError } from './serviceError';

export const checkNetworkStatus = () => isConnected().catch(() => false);

/** Throws an error with this text if the device is offline. */
export const ensureOnline = async (text: TextKey = 'NETWORK_ERROR') => {
  if (!(await checkNetworkStatus())) throw userError(get(text));
};
