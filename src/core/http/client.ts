import axios from 'axios';
import { get } from '@/i18n';
import { IDLE_TIMEOUT_MS } from '@/platform/idleTimeout';
import { userError } from './serviceError';

// Apart from what requests are made of: the library runs only when the first is sent.

export const client = axios.create({ timeout: IDLE_TIMEOUT_MS });

// What stands between, such as the network of a hotel, may answer with a page of its own and a good
// status: a change would be called done that nobody has seen.
client.interceptors.response.use((answer) => {
  if (typeof answer.data === 'string' && /^\s*<(!doctype|html)\b/i.test(answer.data))
    throw userError(get('SOMETHING_WENT_WRONG'));
  return answer;
});
