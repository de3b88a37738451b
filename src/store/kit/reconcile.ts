import equal from 'fast-deep-equal';
import { parsedError, SESSION_ENDED, userError } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { keyForAccount } from './account';
import { fetchForAccount, type Saga } from './effects';
import { merge, WRITE_ONLY, type FieldStatus, type Values } from './merge';
import { isRejectedByServer, settled } from './requests';

type Current<Fields> = { [Field in keyof Fields]-?: Fields[Field] | typeof WRITE_ONLY } & {
  /** The server's record, which is passed to `send`. Leave it out if `send` doesn't need it. */
  record?: any;
  /**
   * For `WRITE_ONLY` fields, which can't be compared: a value that changes with each save, such as
   * the number of reports. A new value shows that an earlier attempt was saved.
   */
  revision?: unknown;
};

type Entry = { id: unknown };

export type Change<Fields extends object> = {
  /**
   * Identifies the record, such as ["session", booking.id]. It must stay the same when the user
   * corrects a value and tries again.
   */
  key: readonly unknown[];
  desired: Fields;
  /**
   * The record as the form showed it. If set, the first attempt also fetches the server's record,
   * to find changes by others.
   */
  base?: Required<NoInfer<Fields>>;
  /**
   * Set this for a new entry in a list: it fetches the existing entries before the first attempt.
   * If a response is lost, `fetchCurrent` can then find the saved entry with `isNew`. The new entry
   * is also sent if the server fails to list the existing ones.
   */
  fetchExisting?: () => Promise<Entry[]>;
  /**
   * Fetches the record from the server, if it exists. `seen` contains the values of earlier
   * attempts, one of which may have been saved.
   */
  fetchCurrent: (
    desired: NoInfer<Fields>,
    seen: Partial<NoInfer<Fields>>[],
    isNew: (entry: Entry) => boolean,
  ) => Promise<Current<NoInfer<Fields>> | false | null | undefined>;
  /** Sends the merged fields. `record` is the server's record, if `fetchCurrent` returned it. */
  send: (fields: NoInfer<Fields>, record?: any) => Promise<unknown>;
  /**
   * Describes the server's values in the message about a conflict. Needed if other people can
   * change the record, too.
   */
  describeConflict?: (theirs: Partial<NoInfer<Fields>>) => string;
  /** Whether the record can only be saved once: the server rejects later changes. */
  isFinal?: boolean;
  /** Skip this change if the previous one in the same call of `reconcile` has failed. */
  needsPrevious?: boolean;
};

type AnyChange = Change<Values>;

/**
 * The state of a record on the server: null if there is no record, undefined if it couldn't be
 * fetched.
 */
type Version = { revision: unknown } | null | undefined;

/** Data about the attempts to save a record. Kept until all changes are saved. */
type Memory = {
  /** The values that the user has sent, or has seen in a message about a conflict. */
  seen: Values[];
  lastAttempt?: { edits: Values; versionBefore: Version; isConfirmed: boolean };
  /**
   * The ids of the entries before the first attempt to save. Any other entry is new: it may come
   * from an attempt whose response was lost. Undefined if the server failed to list them.
   */
  existingIds: unknown[] | undefined;
};

const memories = new Map<string, Memory>();

const memoryOf = ({ key }: AnyChange): Memory =>
  memories.get(keyForAccount(key)) ?? { seen: [], lastAttempt: undefined, existingIds: [] };

const remember = (change: AnyChange, changes: Partial<Memory>) =>
  void memories.set(keyForAccount(change.key), { ...memoryOf(change), ...changes });

const versionOf = (current?: Current<Values>): Version =>
  current ? { revision: current.revision } : null;

const hasArrived = (
  { versionBefore, isConfirmed }: NonNullable<Memory['lastAttempt']>,
  current: Current<Values>,
) => isConfirmed || (versionBefore !== undefined && !equal(versionBefore, versionOf(current)));

/**
 * Fills in the fields that the server doesn't return (`WRITE_ONLY`), if the app knows their values.
 */
const fillWriteOnly = (change: AnyChange, current: Current<Values>): Values => {
  const { seen, lastAttempt } = memoryOf(change);
  const valueOf = (field: string) => {
    if (current[field] !== WRITE_ONLY) return current[field];
    const wasSent = seen.some((values) => field in values);
    if (!wasSent && change.base) return change.base[field];
    const isLastStored = lastAttempt && hasArrived(lastAttempt, current);
    return isLastStored ? lastAttempt.edits[field] : WRITE_ONLY;
  };
  return Object.fromEntries(Object.keys(current).map((field) => [field, valueOf(field)]));
};

/**
 * Merges the change into the server's record. Returns what is still to be sent; throws on a
 * conflict.
 */
const findPending = (change: AnyChange, current?: Current<Values>) => {
  const { base, desired, describeConflict, isFinal } = change;
  const { seen } = memoryOf(change);
  const { statuses, edits, theirs, merged } = merge({
    base,
    current: current && fillWriteOnly(change, current),
    desired,
    seen,
    isShared: !!describeConflict,
    isFinal,
  });
  const hasStatus = (status: FieldStatus) => Object.values(statuses).includes(status);
  if (hasStatus('conflict')) {
    // The error message shows the server's values. Remember that the user has seen them: if they
    // send the form again, they want to overwrite these values.
    remember(change, { seen: [...seen, theirs] });
    const text = isFinal ? 'RECEIVED_BEFORE' : 'CHANGED_BY_OTHERS';
    throw userError(get(text, { what: describeConflict!(theirs) }));
  }
  return hasStatus('pending') ? { edits, merged } : undefined;
};

const fetchRecord = (change: AnyChange) => {
  const { seen, existingIds } = memoryOf(change);
  const isNew = ({ id }: Entry) => existingIds?.includes(id) === false;
  return fetchForAccount(settled(change.fetchCurrent), change.desired, seen, isNew);
};

/**
 * Compares a change with the server's current record. Returns the values that still have to be
 * sent, or undefined if all are saved.
 */
function* prepare(change: AnyChange) {
  const { base, fetchExisting, describeConflict, isFinal } = change;
  const isRetry = memoryOf(change).seen.length > 0;
  if (fetchExisting && !isRetry) {
    let existing: Entry[] | undefined;
    try {
      existing = yield* fetchForAccount(fetchExisting);
    } catch (failure) {
      // Without a connection, the new entry can't be sent either.
      if (parsedError(failure).status < 500) throw failure;
    }
    remember(change, { existingIds: existing?.map(({ id }) => id) });
  }

  let current: Current<Values> | undefined;
  let versionBefore: Version = null;
  if (base || isRetry) {
    const fetched = yield* fetchRecord(change);
    // Without the current version, a retry could save the change twice, and a change to a shared
    // record could overwrite other people's changes.
    const isCurrentNeeded = isRetry || (!!describeConflict && !isFinal);
    if (!fetched.ok && isCurrentNeeded) throw fetched.failure;
    current = (fetched.ok && fetched.data) || undefined;
    // If the request for a record that can only be saved once has failed, assume that it doesn't
    // exist yet: its form only opens while there is no record.
    versionBefore = fetched.ok || isFinal ? versionOf(current) : undefined;
  }
  const pending = findPending(change, current);
  return pending && { ...pending, record: current?.record, versionBefore };
}

/**
 * Returns what `reconcile` would send now, so that the user can confirm it first. Undefined if all
 * is saved.
 */
export function* preview<Fields extends object>(
  change: Change<Fields>,
): Saga<{ fields: Fields; record?: any } | undefined> {
  const pending = yield* prepare(change as never);
  return pending && { fields: pending.merged as Fields, record: pending.record };
}

/** Adds to an error message that the change may have been saved. */
const unconfirmed = (failure: unknown) => {
  const error = parsedError(failure);
  return { ...error, message: `${error.message}\n\n${get('ENTRY_UNCONFIRMED')}` };
};

function* save(change: AnyChange) {
  const pending = yield* prepare(change);
  if (!pending) return;
  const { edits, merged, record, versionBefore } = pending;
  const memoryBefore = memoryOf(change);
  const lastAttempt = { edits, versionBefore, isConfirmed: false };
  // If the existing entries are unknown, a saved one can't be told from an older one. Forget the
  // attempt then, so that the next one is sent as well: the user decides.
  const canFind = !!memoryBefore.existingIds;
  if (canFind) remember(change, { seen: [...memoryBefore.seen, edits], lastAttempt });
  try {
    yield* fetchForAccount(change.send, merged, record);
    lastAttempt.isConfirmed = true;
  } catch (failure) {
    if (failure === SESSION_ENDED) throw failure;
    // Forget a request that the server has rejected: it changed nothing. After other failures, the
    // server may have saved it.
    if (isRejectedByServer(failure)) remember(change, memoryBefore);
    else if (!canFind) throw unconfirmed(failure);
    const fetched = yield* fetchRecord(change);
    const isSaved = fetched.ok && fetched.data && !findPending(change, fetched.data);
    if (!isSaved) throw failure;
  }
}

/**
 * Merges each change with the server's record, and sends only what is missing there. Nothing is
 * saved twice after a lost response, and changes by others aren't overwritten unseen.
 */
export function* reconcile<All extends object[]>(
  ...changes: { [Place in keyof All]: Change<All[Place]> | undefined }
) {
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
      // The next change can be sent if an earlier attempt has already saved this one, even if the
      // server has now rejected a correction of it.
      isPreviousAccepted = !!memoryOf(change).lastAttempt?.isConfirmed;
    }
  }
  if (failures.length) throw failures[0];
  // Everything is saved, so forget the attempts. They are kept after a failure: a retry sends the
  // whole form again, and must skip the parts that are already saved.
  for (const { key } of all) memories.delete(keyForAccount(key));
}
