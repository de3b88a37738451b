import { AppStore } from '@/core/appStore';
import { fetchOwn, settled } from '../../kit';

type Question = () => Promise<boolean>;

/** The last try of what nobody knows whether it arrived, with the question that will tell. */
const unsure = new Map<string, { report: string; hasArrived: Question }>();

/**
 * Sends a report of somebody's work. After a failure the back-end is asked whether it has it all
 * the same: where only the answer was lost, the next try would be refused, or paid twice. As long as
 * it can't say so either, the next try of the same report about that thing begins with the question.
 */
export function* sendOnce(
  [thing, report]: [unknown[], unknown],
  send: () => Promise<unknown>,
  hasArrived: Question,
): Generator<any, void, any> {
  const key = JSON.stringify([AppStore.getState().user.userDetails?.id, ...thing]);
  const text = JSON.stringify(report);
  const earlier = unsure.get(key);
  const isThere = earlier?.report === text && (yield* fetchOwn(earlier.hasArrived));
  if (!isThere) {
    unsure.set(key, { report: text, hasArrived });
    try {
      yield* fetchOwn(send);
    } catch (failure) {
      const found = yield* fetchOwn(settled(hasArrived));
      if (found.ok && !found.answer) unsure.delete(key);
      if (!found.ok || !found.answer) throw failure;
    }
  }
  unsure.delete(key);
}
