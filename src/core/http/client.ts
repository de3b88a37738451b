import axios from 'axios';
import { get } from '@/i18n';
import { IDLE_TIMEOUT_MS } from '@/platform/idleTimeout';
import { userError } from './serviceError';

// Keep this in its own module: it runs on first use, so axios isn't initialized before the first
// request.

export const client = axios.create({ timeout: IDLE_TIMEOUT_MS });

// Captive portals, such as hotel Wi-Fi, respond with an HTML page and status 200. Treat it as a
// failure: otherwise a change that never reached the server would count as saved.
client.interceptors.response.use((response) => {
  if (typeof response.data === 'string' && /^\s*<(!doctype|html)\b/i.test(response.data))
    throw userError(get('SOMETHING_WENT_WRONG'));
  return response;
});
