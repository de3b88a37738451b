import { fetchOwn } from '../../kit/fetchOwn';
import { settled } from '../../kit/settled';

/**
 * Sends a report of somebody's work. After a failure the back-end is asked whether it has it all
 * the same: where only the answer was lost, the next try would be refused, or paid twice.
 */
export function* sendOnce(
  send: () => Promise<unknown>,
  hasArrived: () => Promise<boolean>,
): Generator<any, void, any> {
  try {
    yield* fetchOwn(send);
  } catch (failure) {
    const found = yield* fetchOwn(settled(hasArrived));
    if (!found.ok || !found.answer) throw failure;
  }
}
