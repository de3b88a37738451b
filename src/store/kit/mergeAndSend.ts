import { hasFields } from '@/core/hasFields';
import { retryRead } from '@/core/http/retryRead';
import type { Values } from './merge';
import { reconcile } from './reconcile';

export const isRecord = (value: unknown): value is Record<string, any> =>
  hasFields(value) && !Array.isArray(value);

/**
 * Turns a record into a flat one, with a field for each nested value and list entry:
 * `{ sms: { on: 1 }, ids: [7] }` becomes `{ "/sms/on": 1, "/ids#7": true }`.
 */
const flatten = (value: unknown, path = ''): Values => {
  if (Array.isArray(value))
    return Object.fromEntries(value.map((entry) => [`${path}#${JSON.stringify(entry)}`, true]));
  if (!isRecord(value)) return { [path]: value };
  const parts = Object.entries(value).map(([field, part]) => flatten(part, `${path}/${field}`));
  return Object.assign({}, ...parts);
};

/** Reverses `flatten`. `shape` is a record with the same fields: it shows which ones are lists. */
const unflatten = (flat: Values, shape: unknown, path = ''): unknown => {
  if (Array.isArray(shape)) {
    const prefix = `${path}#`;
    const entries = Object.keys(flat).filter((key) => flat[key] && key.startsWith(prefix));
    return entries.map((key) => JSON.parse(key.slice(prefix.length)));
  }
  if (!isRecord(shape)) return flat[path];
  return Object.fromEntries(
    Object.entries(shape).map(([field, part]) => [
      field,
      unflatten(flat, part, `${path}/${field}`),
    ]),
  );
};

type WholeRecord<Sent extends object> = {
  /** Identifies the record, such as ["notification preferences"], in each attempt to save it. */
  key: readonly unknown[];
  desired: Sent;
  /** The record as the form showed it, in the same shape as `desired`. */
  base?: object;
  fetchCurrent: () => Promise<object>;
  send: (record: Sent) => Promise<unknown>;
};

/**
 * Saves one of the user's own records that the server only accepts as a whole. Merges each nested
 * value and list entry separately, to keep changes from the user's other devices.
 */
export const mergeAndSend = <Sent extends object>({
  key,
  desired,
  base,
  fetchCurrent,
  send,
}: WholeRecord<Sent>) => {
  const flatBase = base && flatten(base);
  // `reconcile` only compares the fields of `desired`. Without these undefined fields, it would
  // keep the list entries that the user has removed.
  const removed = Object.fromEntries(Object.keys(flatBase ?? {}).map((path) => [path, undefined]));
  return reconcile<[Values]>({
    key,
    desired: { ...removed, ...flatten(desired) },
    base: flatBase,
    async fetchCurrent() {
      // Retry a failed load: without the current record, changes from other devices would be
      // overwritten.
      const record = await retryRead(fetchCurrent);
      return { ...flatten(record), record };
    },
    send: (merged, current?: object) =>
      send(
        unflatten(
          { ...(current && flatten(current)), ...merged },
          { ...current, ...desired },
        ) as Sent,
      ),
  });
};
