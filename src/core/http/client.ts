import axios from 'axios';
import { get } from '@/i18n';
import { IDLE_TIMEOUT_MS } from '@/platform/idleTimeout';
import { userError } from './serviceError';

// Keep the client in its own module: with `inlineRequires`, the module only runs at the first
// request, so axios doesn't delay the start of the app.

export const client = axios.create({ timeout: IDLE_TIMEOUT_MS });

// Captive portals, such as hotel Wi-Fi, respond with an HTML page and status 200. Treat it as a
// failure: otherwise a change that never reached the server would count as saved.
client.interceptors.response.use((response) => {
  if (typeof response.data === 'string' && /^\s*<(!doctype|html)\b/i.test(response.data))
    throw userError(get('SOMETHING_WENT_WRONG'));
  return response;
});
