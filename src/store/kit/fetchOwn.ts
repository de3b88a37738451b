import { call, race } from 'redux-saga/effects';
import { parsedError, readable, SESSION_ENDED } from '@/core/http/serviceError';
import { AccountStore } from '@/core/storage';
import { profiles } from '../session/profiles';
import { take } from './effects';

const currentAccountId = async () => readable(await AccountStore.getUserDetails())?.id;

let asking: Promise<unknown> | undefined;

/**
 * A refused read leaves it open whether the session is over. The profile tells, once for all that ask:
 * else people would go on with old lists, and look for the fault in their connection.
 */
async function confirmed(failure: unknown): Promise<unknown> {
  const { status, message } = parsedError(failure);
  if (status !== 401 || !message) return failure;
  asking ??= profiles.user().finally(() => (asking = undefined));
  const answer = await asking.catch((refusal: unknown) => refusal);
  return answer === SESSION_ENDED ? SESSION_ENDED : failure;
}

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
  let answer: Answer | undefined;
  let left: unknown;
  try {
    [answer, left] = yield race([call(request, ...args), take('ACCOUNT_LEFT')]);
  } catch (failure) {
    throw yield call(confirmed, failure);
  }
  if (left || id === undefined || id !== (yield call(currentAccountId))) throw SESSION_ENDED;
  return answer as Answer;
}
