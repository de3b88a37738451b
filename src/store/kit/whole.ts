import { hasFields } from '@/core/hasFields';
import { askTwice } from '@/core/http/guardedRequest';
import { HIDDEN, makeSo } from './wishes';

type Fields = Record<string, unknown>;

export const isRecord = (value: unknown): value is Record<string, any> =>
  hasFields(value) && !Array.isArray(value);

/** Each value in a record, and each entry of its lists, by where it stands. */
const leavesOf = (value: unknown, place = ''): Fields => {
  if (Array.isArray(value))
    return Object.fromEntries(value.map((entry) => [`${place}#${JSON.stringify(entry)}`, true]));
  if (!isRecord(value)) return { [place]: value };
  const parts = Object.entries(value).map(([field, part]) => leavesOf(part, `${place}/${field}`));
  return Object.assign({}, ...parts);
};

/** The other way round: a record of that shape. */
const madeOf = (leaves: Fields, shape: unknown, place = ''): unknown => {
  if (Array.isArray(shape)) {
    const start = `${place}#`;
    const entries = Object.keys(leaves).filter((leaf) => leaves[leaf] && leaf.startsWith(start));
    return entries.map((leaf) => JSON.parse(leaf.slice(start.length)));
  }
  if (!isRecord(shape)) return leaves[place];
  return Object.fromEntries(
    Object.entries(shape).map(([field, part]) => [
      field,
      madeOf(leaves, part, `${place}/${field}`),
    ]),
  );
};

type Whole<Sent extends object> = {
  about: readonly unknown[];
  wanted: Sent;
  /** The same of the record that the form was filled from. */
  shown?: object;
  /** The same of what stands at the back-end. */
  look: () => Promise<object>;
  send: (whole: Sent) => Promise<unknown>;
};

/**
 * For a record of one's own of which the back-end takes only the whole: each value in it, and each entry
 * of its lists, is a wish of its own. What another phone has changed since it was shown isn't undone.
 */
export const sendWhole = <Sent extends object>(whole: Whole<Sent>) => {
  const { about, wanted, shown, look, send } = whole;
  const before = shown && leavesOf(shown);
  const gone = Object.keys(before ?? {}).map((leaf) => [leaf, undefined]);
  const make = (leaves: Fields, now?: object) =>
    send(madeOf({ ...(now && leavesOf(now)), ...leaves }, { ...now, ...wanted }) as Sent);
  return makeSo<[Fields]>({
    about,
    // Each press sends, also one that only confirms what is there.
    wanted: { ...Object.fromEntries(gone), ...leavesOf(wanted), press: Symbol() },
    shown: before,
    async look() {
      // A single failure must not undo what another phone has made of it.
      const record = await askTwice(look);
      return { ...leavesOf(record), press: HIDDEN, record };
    },
    make,
    change: make,
  });
};
