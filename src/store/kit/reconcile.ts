import equal from 'fast-deep-equal';
import { ensureOnline } from '@/core/http/guardedRequest';
import { userError, SESSION_ENDED } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { fetchForAccount } from './effects';
import { merge, WRITE_ONLY, type Values } from './merge';
import { isRejectedByServer, keyOf, settled } from './requests';

/** A record on the server. A field that is saved but not listed here doesn't compile. */
type Current<Fields> = { [Field in keyof Fields]-?: Fields[Field] | typeof WRITE_ONLY } & {
  /** Passed on to `send`. */
  record?: any;
  /**
   * Needed with `WRITE_ONLY` fields: something that only this user's requests change, such as the number
   * of their reports. If it has changed since before an attempt, the attempt has arrived.
   */
  revision?: unknown;
};

type Entry = { id: unknown };

/** A record that the user wants to save. */
export type Change<Fields extends object> = {
  /**
   * Tells which record it is, such as ["session", booking.id]. It must stay the same when the user
   * corrects a value and tries again.
   */
  key: readonly unknown[];
  desired: Fields;
  /** The record as the form showed it. With it, the record is also fetched before the first attempt. */
  base?: Required<NoInfer<Fields>>;
  /**
   * For a new entry in a list: fetches the list before the first attempt. `fetchCurrent` can then use
   * `isNew` to tell the entry of an attempt without a response from older ones that look the same.
   */
  fetchExisting?: () => Promise<Entry[]>;
  /** Fetches this record, if it exists. `known` has all values that the user has sent so far. */
  fetchCurrent: (
    desired: NoInfer<Fields>,
    known: Partial<NoInfer<Fields>>[],
    isNew: (entry: Entry) => boolean,
  ) => Promise<Current<NoInfer<Fields>> | false | null | undefined>;
  /** Sends the merged record. `record` comes from `fetchCurrent`. */
  send: (fields: NoInfer<Fields>, record?: any) => Promise<unknown>;
  /** Needed if other people can change the record, too. Describes the server's values to the user. */
  describeConflict?: (theirs: Partial<NoInfer<Fields>>) => string;
  /** The server accepts the record only once. */
  isFinal?: boolean;
  /** Send it only after the change before it has been accepted. */
  needsPrevious?: boolean;
};

type AnyChange = Change<Values>;

/** What is known about a record since its first attempt or conflict, until all changes are saved. */
type Memory = {
  /** The values that the user has sent, or has seen in a message about a conflict. */
  known: Values[];
  existingIds: unknown[];
  lastAttempt?: {
    edits: Values;
    /** Null if there was no record, undefined if it couldn't be fetched. */
    versionBefore: Version | null | undefined;
    isConfirmed: boolean;
  };
};

type Version = { revision: unknown };

const memories = new Map<string, Memory>();

const versionOf = (current?: Current<Values>): Version | null =>
  current ? { revision: current.revision } : null;

/** Fills in the fields that the server never returns, as far as their values are known. */
const fillWriteOnly = ({ base }: AnyChange, memory: Memory, current: Current<Values>): Values => {
  const { known, lastAttempt } = memory;
  const hasArrived =
    lastAttempt?.isConfirmed ||
    (lastAttempt?.versionBefore !== undefined &&
      !equal(lastAttempt.versionBefore, versionOf(current)));
  const valueOf = (field: string) => {
    if (current[field] !== WRITE_ONLY) return current[field];
    const wasSent = known.some((values) => field in values);
    if (!wasSent && base) return base[field];
    return hasArrived ? lastAttempt!.edits[field] : WRITE_ONLY;
  };
  return Object.fromEntries(Object.keys(current).map((field) => [field, valueOf(field)]));
};

/** Merges the change with the server's record. Gives what is still to be sent, and throws on a conflict. */
const findPending = (change: AnyChange, memory: Memory, current?: Current<Values>) => {
  const { key, desired, base, describeConflict, isFinal } = change;
  const { statuses, edits, theirs, merged } = merge({
    desired,
    base,
    current: current && fillWriteOnly(change, memory, current),
    known: memory.known,
    isShared: !!describeConflict,
    isFinal,
  });
  const found = Object.values(statuses);
  if (found.includes('conflict')) {
    // The user sees these values now: sending the form again confirms the change.
    memories.set(keyOf(key), { ...memory, known: [...memory.known, theirs] });
    const message = isFinal ? 'RECEIVED_BEFORE' : 'CHANGED_BY_OTHERS';
    throw userError(get(message, { what: describeConflict!(theirs) }));
  }
  return found.includes('pending') ? { edits, merged } : undefined;
};

const fetchRecord = ({ fetchCurrent, desired }: AnyChange, { known, existingIds }: Memory) =>
  fetchForAccount(settled(fetchCurrent), desired, known, ({ id }) => !existingIds.includes(id));

/** Fetches the record and merges the change into it. Gives what is still to be sent, if anything. */
function* prepare(change: AnyChange) {
  const { base, fetchExisting, describeConflict, isFinal } = change;
  const remembered = memories.get(keyOf(change.key));
  const existing = !remembered && fetchExisting ? yield* fetchForAccount(fetchExisting) : [];
  const memory = remembered ?? { known: [], existingIds: existing.map(({ id }) => id) };
  let current: Current<Values> | undefined;
  let versionBefore: Version | null | undefined = null;
  if (remembered || base) {
    yield* fetchForAccount(ensureOnline);
    const fetched = yield* fetchRecord(change, memory);
    // Otherwise the record could be saved twice, or somebody else's change be overwritten unseen.
    const isNeeded = remembered || (describeConflict && !isFinal);
    if (!fetched.ok && isNeeded) throw fetched.failure;
    current = (fetched.ok && fetched.answer) || undefined;
    // A form for a final record only opens while there is none.
    versionBefore = fetched.ok || isFinal ? versionOf(current) : undefined;
  }
  const pending = findPending(change, memory, current);
  return pending && { ...pending, record: current?.record, memory, versionBefore };
}

/** What would be sent now, or undefined if everything is saved: for a question that comes before it. */
export function* preview<Fields extends object>(
  change: Change<Fields>,
): Generator<any, { fields: Fields; record?: any } | undefined, any> {
  const pending = yield* prepare(change as never);
  return pending && { fields: pending.merged as Fields, record: pending.record };
}

function* save(change: AnyChange): Generator<any, void, any> {
  const pending = yield* prepare(change);
  if (!pending) return;
  const { edits, merged, record, memory, versionBefore } = pending;
  const key = keyOf(change.key);
  const remembered = memories.get(key);
  const lastAttempt = { edits, versionBefore, isConfirmed: false };
  memories.set(key, { ...memory, known: [...memory.known, edits], lastAttempt });
  try {
    yield* fetchForAccount(change.send, merged, record);
    lastAttempt.isConfirmed = true;
  } catch (failure) {
    if (isRejectedByServer(failure)) {
      if (remembered) memories.set(key, remembered);
      else memories.delete(key);
    }
    // The request may have arrived although its response was lost.
    const known = memories.get(key) ?? memory;
    const fetched = yield* fetchRecord(change, known);
    if (!fetched.ok || !fetched.answer || findPending(change, known, fetched.answer)) throw failure;
  }
}

/**
 * Saves records over a bad network, while other people may change them, too. Each record is merged with
 * the server's, and sent if something is left to send. So a request that has arrived isn't sent again,
 * though its response was lost, and the user sees what others have changed before it is replaced. Each
 * change is saved by itself: a failure doesn't keep the next ones from being sent.
 */
export function* reconcile<All extends object[]>(
  ...changes: { [Place in keyof All]: Change<All[Place]> | undefined }
): Generator<any, void, any> {
  const all = changes.filter((change) => !!change) as unknown as AnyChange[];
  const failures: unknown[] = [];
  let isPreviousAccepted = true;
  for (const change of all) {
    if (change.needsPrevious && !isPreviousAccepted) continue;
    try {
      yield* save(change);
      isPreviousAccepted = true;
    } catch (failure) {
      if (failure === SESSION_ENDED) throw failure;
      failures.push(failure);
      // An earlier version may have been accepted.
      isPreviousAccepted = !!memories.get(keyOf(change.key))?.lastAttempt?.isConfirmed;
    }
  }
  if (failures.length) throw failures[0];
  // Not before all are saved: the next attempt sends the whole form again.
  for (const { key } of all) memories.delete(keyOf(key));
}
