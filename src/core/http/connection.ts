import { get, type TextKey } from '@/i18n';
import { isConnected } from '@/platform/network';
import { userError } from './serviceError';

export const checkNetworkStatus = () => isConnected().catch(() => false);

/**
 * Throws an error with this text if the device is offline. The default text contains the support's
 * phone number.
 */
export const ensureOnline = async (text: TextKey = 'INTERNET_PROBLEM_ACCEPT_BOOKING') => {
  if (!(await checkNetworkStatus())) throw userError(get(text));
};
