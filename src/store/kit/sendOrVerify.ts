import { keyForAccount } from './account';
import { fetchForAccount, type Saga } from './effects';
import { isRejectedByServer, settled } from './requests';

/** The keys of requests that got no response, but may have arrived. */
const unconfirmedKeys = new Set<string>();

/**
 * Sends a request that does no harm when it is sent twice, such as a deletion. If the request
 * fails, `verify` finds out whether an attempt has taken effect all the same.
 */
export function* sendOrVerify<Data>(
  send: () => Promise<Data>,
  /** Checks whether the request has taken effect. Returns its result, or true if it has none. */
  verify: () => Promise<Data | false | undefined>,
  /**
   * All values of the request. Needed if `verify` could wrongly succeed after a rejection: a
   * rejection is then only verified if the same request got no response before.
   */
  repeatKey?: readonly unknown[],
): Saga<Data> {
  const key = repeatKey && keyForAccount(repeatKey);
  try {
    const data = yield* fetchForAccount(send);
    if (key) unconfirmedKeys.delete(key);
    return data;
  } catch (failure) {
    if (key && isRejectedByServer(failure) && !unconfirmedKeys.has(key)) throw failure;
    if (key) unconfirmedKeys.add(key);
    const verified = yield* fetchForAccount(settled(verify));
    if (!verified.ok || !verified.data) throw failure;
    if (key) unconfirmedKeys.delete(key);
    return verified.data;
  }
}
