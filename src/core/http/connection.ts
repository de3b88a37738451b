import { get } from '@/i18n';
import { isConnected } from '@/platform/network';
import { userError } from './serviceError';

export const checkNetworkStatus = () => isConnected().catch(() => false);

/** If the device is offline, throws a message that is clearer than a general network error. */
export const ensureOnline = async () => {
  if (!(await checkNetworkStatus())) throw userError(get('INTERNET_PROBLEM_ACCEPT_BOOKING'));
};
