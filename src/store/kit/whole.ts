import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { fetchOwn } from './effects';
import { settled } from './requests';
import { isRefusal } from './wishes';

/** What was empty may be stored as nothing. */
const isSame = (one: unknown, other: unknown) => equal(one ?? '', other ?? '');

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * What is wanted of something, laid over how it stands now: what was left as it was shown stays as others
 * have made it. Entries of a list come and go one by one.
 */
export const laidOver = (wanted: unknown, shown: unknown, now: unknown): unknown => {
  if (isSame(now, shown)) return wanted;
  if (isSame(wanted, shown)) return now;
  if (Array.isArray(wanted) && Array.isArray(shown) && Array.isArray(now)) {
    const isIn = (list: unknown[], entry: unknown) => list.some((each) => equal(each, entry));
    return [
      ...now.filter((entry) => isIn(wanted, entry) || !isIn(shown, entry)),
      ...wanted.filter((entry) => !isIn(shown, entry) && !isIn(now, entry)),
    ];
  }
  if (!isRecord(wanted) || !isRecord(shown) || !isRecord(now)) return wanted;
  const added = Object.keys(now).filter((field) => !(field in shown));
  const fields = [...new Set([...Object.keys(wanted), ...added])];
  return Object.fromEntries(
    fields.map((field) => [field, laidOver(wanted[field], shown[field], now[field])]),
  );
};

/** Records whose last change may have come or not: to take it back would pass for leaving it alone. */
const unclear = new Set<string>();

/**
 * Sends a record of the user's own, of which the back-end takes only the whole: what another phone has
 * changed of it since it was shown isn't undone. The same function gives `shown` and what `look` finds.
 */
export function* sendWhole<Sent extends object>(
  about: readonly unknown[],
  wanted: Sent,
  shown: object | undefined,
  look: () => Promise<object | undefined>,
  send: (whole: Sent) => Promise<unknown>,
): Generator<any, Sent, any> {
  const key = JSON.stringify([AppStore.getState().user.userDetails?.id, ...about]);
  const now = shown && !unclear.has(key) ? yield* fetchOwn(settled(look)) : undefined;
  const whole = now?.ok && now.answer ? (laidOver(wanted, shown, now.answer) as Sent) : wanted;
  unclear.add(key);
  try {
    yield* fetchOwn(send, whole);
  } catch (failure) {
    if (isRefusal(failure)) unclear.delete(key);
    throw failure;
  }
  unclear.delete(key);
  return whole;
}
