import { fetchForAccount, type Saga } from './effects';
import { isRejectedByServer, keyOf, settled } from './requests';

/** The keys of requests that got no response, but may have arrived. */
const unconfirmed = new Set<string>();

/**
 * For requests that do no harm when they are sent twice, such as a deletion: the server rejects the
 * second one. If a request fails, `verify` finds out whether it, or an earlier one, has taken
 * effect.
 */
export function* sendOrVerify<Data>(
  send: () => Promise<Data>,
  /**
   * Returns the request's result, or true, if it has taken effect. Otherwise false or undefined.
   */
  verify: () => Promise<Data | false | undefined>,
  /**
   * Identifies the request with all its values. Needed if the same result may exist already: then a
   * rejection counts as a failure, unless an earlier request with this key got no response.
   */
  repeatKey?: readonly unknown[],
): Saga<Data> {
  const key = repeatKey && keyOf(repeatKey);
  try {
    const data = yield* fetchForAccount(send);
    if (key) unconfirmed.delete(key);
    return data;
  } catch (failure) {
    if (key && isRejectedByServer(failure) && !unconfirmed.has(key)) throw failure;
    if (key) unconfirmed.add(key);
    const verified = yield* fetchForAccount(settled(verify));
    if (!verified.ok || !verified.data) throw failure;
    if (key) unconfirmed.delete(key);
    return verified.data;
  }
}
