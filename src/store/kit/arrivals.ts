import { AppStore } from '@/core/appStore';
import { fetchOwn } from './effects';
import { settled } from './requests';

/** Looks for something at the back-end; gives it, or true, when it is there. */
type Find<Answer = unknown> = () => Promise<Answer | false | undefined>;

/** The last try of each thing that was sent and not yet done with. */
const tries = new Map<string, { says: string; find: Find }>();

const keyOf = (about: unknown[]) =>
  JSON.stringify([AppStore.getState().user.userDetails?.id, ...about]);
const textOf = (says: unknown) => JSON.stringify(says) ?? '';

/** What may have arrived although nobody said so. `sendOnce` keeps it; ask it yourself where one request takes several things. */
export const arrivals = {
  /** To be said before sending. `find` tells later whether it came. */
  expect(about: unknown[], says: unknown, find: Find) {
    tries.set(keyOf(about), { says: textOf(says), find });
  },

  /** What became of an earlier try to send the same. It fails as long as the back-end can't be asked. */
  *earlier(about: unknown[], says?: unknown): Generator<any, any, any> {
    const last = tries.get(keyOf(about));
    return last?.says === textOf(says) && (yield* fetchOwn(last.find));
  },

  forget: (about: unknown[]) => void tries.delete(keyOf(about)),
};

/** Something that must not arrive twice. */
export type Delivery<Answer = unknown> = {
  /** What it is about, as ["journey", booking.id]: a later one about the same takes the place of an earlier. */
  about: unknown[];
  /** What it says. Only the same once more is passed over. */
  says?: unknown;
  /** `isChange` when it may be there already, but says something else. */
  send: (isChange: boolean) => Promise<Answer>;
  /** Without it, a failure counts as a refusal. */
  find?: Find<Answer>;
};

function* deliver<Answer>(delivery: Delivery<Answer>): Generator<any, any, any> {
  const { about, says, send, find } = delivery;
  const key = keyOf(about);
  const last = tries.get(key);
  const found = yield* arrivals.earlier(about, says);
  if (found) return found;
  const isChange = !!last && last.says !== textOf(says);
  if (find) arrivals.expect(about, says, find);
  try {
    return yield* fetchOwn(send, isChange);
  } catch (failure) {
    // Also after a refusal: "already accepted" is what a second try hears when the first lost its answer.
    const looked = find ? yield* fetchOwn(settled(find)) : undefined;
    if (looked?.ok && looked.answer) return looked.answer;
    if (!looked || looked.ok) {
      if (isChange) tries.set(key, last);
      else tries.delete(key);
    }
    throw failure;
  }
}

/**
 * Sends what must not arrive twice, one after the other, and gives the answer to the last. After a
 * failure the back-end is asked whether it came all the same: only an answer may have been lost. The
 * next try then sends only what was refused, or has changed since.
 */
export function* sendOnce<Answer>(...deliveries: Delivery<Answer>[]): Generator<any, Answer, any> {
  let answer: any;
  for (const delivery of deliveries) {
    answer = yield* deliver(delivery);
    const taken = answer ?? true;
    arrivals.expect(delivery.about, delivery.says, async () => taken);
  }
  // All of it is there: the same once more is another wish.
  for (const { about } of deliveries) arrivals.forget(about);
  return answer;
}
