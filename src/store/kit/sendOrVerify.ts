import { keyForAccount } from './account';
import { fetchForAccount, type Saga } from './effects';
import { isRejectedByServer, settled } from './requests';

/** The keys of requests that got no response, but may have arrived. */
const unconfirmedKeys = new Set<string>();

/**
 * Sends a request that does no harm when it is sent twice, such as a deletion. If it fails,
 * `verify` checks whether the server has carried it out anyway.
 */
export function* sendOrVerify<Data>(
  send: () => Promise<Data>,
  /** Checks whether the request has taken effect. Returns its result, or true if it has none. */
  verify: () => Promise<Data | false | undefined>,
  /**
   * Pass all values of the request to trust a rejection without calling `verify`. It is still
   * called if an earlier attempt with the same values got no response.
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
