import axios from 'axios';
import { get } from '@/i18n';
import { LONGEST_SILENCE } from '@/platform/silence';
import { refusal } from './serviceError';

// Apart from what requests are made of: the library runs only when the first is sent.

export const client = axios.create({ timeout: LONGEST_SILENCE });

// What stands between, such as the network of a hotel, may answer with a page of its own and a good
// status: a change would be called done that nobody has seen.
client.interceptors.response.use((answer) => {
  if (typeof answer.data === 'string' && /^\s*<(!doctype|html)\b/i.test(answer.data))
    throw refusal(get('SOMETHING_WENT_WRONG'));
  return answer;
});
