import { hasFields } from '@/core/hasFields';
import { retryRead } from '@/core/http/guardedRequest';
import { reconcile } from './reconcile';

type Fields = Record<string, unknown>;

export const isRecord = (value: unknown): value is Record<string, any> =>
  hasFields(value) && !Array.isArray(value);

/** Each value in a record, and each entry of its lists, by where it stands. */
const flatten = (value: unknown, place = ''): Fields => {
  if (Array.isArray(value))
    return Object.fromEntries(value.map((entry) => [`${place}#${JSON.stringify(entry)}`, true]));
  if (!isRecord(value)) return { [place]: value };
  const parts = Object.entries(value).map(([field, part]) => flatten(part, `${place}/${field}`));
  return Object.assign({}, ...parts);
};

/** The other way round: a record of that shape. */
const unflatten = (leaves: Fields, shape: unknown, place = ''): unknown => {
  if (Array.isArray(shape)) {
    const start = `${place}#`;
    const entries = Object.keys(leaves).filter((leaf) => leaves[leaf] && leaf.startsWith(start));
    return entries.map((leaf) => JSON.parse(leaf.slice(start.length)));
  }
  if (!isRecord(shape)) return leaves[place];
  return Object.fromEntries(
    Object.entries(shape).map(([field, part]) => [
      field,
      unflatten(leaves, part, `${place}/${field}`),
    ]),
  );
};

type Whole<Sent extends object> = {
  key: readonly unknown[];
  desired: Sent;
  /** The same of the record that the form was filled from. */
  base?: object;
  /** The same of what stands at the back-end. */
  fetchCurrent: () => Promise<object>;
  send: (whole: Sent) => Promise<unknown>;
};

/**
 * For a record of one's own of which the back-end takes only the whole: each value in it, and each entry
 * of its lists, is a wish of its own. What another phone has changed since it was shown isn't undone.
 */
export const mergeAndSend = <Sent extends object>(whole: Whole<Sent>) => {
  const { key, desired, base, fetchCurrent, send } = whole;
  const before = base && flatten(base);
  const gone = Object.keys(before ?? {}).map((leaf) => [leaf, undefined]);
  const sendWhole = (leaves: Fields, now?: object) =>
    send(unflatten({ ...(now && flatten(now)), ...leaves }, { ...now, ...desired }) as Sent);
  return reconcile<[Fields]>({
    key,
    desired: { ...Object.fromEntries(gone), ...flatten(desired) },
    base: before,
    async fetchCurrent() {
      // A single failure must not undo what another phone has made of it.
      const record = await retryRead(fetchCurrent);
      return { ...flatten(record), record };
    },
    send: sendWhole,
  });
};
