import { call, race } from 'redux-saga/effects';
import { readable, SESSION_ENDED } from '@/core/http/serviceError';
import { AccountStore } from '@/core/storage';
import { take } from './effects';

const currentAccountId = async () => readable(await AccountStore.getUserDetails())?.id;

/**
 * Asks for something that belongs to the current account. When another has taken its place before
 * the answer comes, or none, the answer is dropped: it would mix two people, or sign one in again.
 */
export function* fetchOwn<Args extends unknown[], Answer>(
  request: (...args: Args) => Promise<Answer>,
  ...args: Args
): Generator<any, Answer, any> {
  const id = yield call(currentAccountId);
  // Nobody waits for it any longer than that, or its spinner would cover the next account's screens.
  const [answer, left] = yield race([call(request, ...args), take('ACCOUNT_LEFT')]);
  if (left || id === undefined || id !== (yield call(currentAccountId))) throw SESSION_ENDED;
  return answer;
}
