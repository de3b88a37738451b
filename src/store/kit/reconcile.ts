import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { ensureOnline } from '@/core/http/guardedRequest';
import { parsedError, userError, SESSION_ENDED } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { fetchForAccount } from './effects';
import { settled } from './requests';

/** Stands for what the back-end takes, and never gives back. */
export const WRITE_ONLY = Symbol('write-only');

/** What stands at the back-end. A field that is wished for and not looked at doesn't compile. */
type Standing<Fields> = { [Field in keyof Fields]-?: Fields[Field] | typeof WRITE_ONLY } & {
  /** As the back-end has it, for `change`. */
  record?: any;
  /**
   * With hidden fields: something that only this person's own tries can change, such as how often they
   * have reported. Where it is another than before a try, that has arrived.
   */
  revision?: unknown;
};

/** Something that a person wants to be so at the back-end. */
export type DesiredState<Fields extends object> = {
  /**
   * Which record it is about, as ["session", booking.id], and never what it says: a corrected second
   * try is about the same. Where there can be several, or others may change it while its form is opened
   * anew, the forms tell them apart, as in ["expense", Router.sceneId()].
   */
  key: readonly unknown[];
  desired: Fields;
  /**
   * As the form showed it. Needed where others, or the person's other devices, change it, too: it is
   * looked at before anything is sent.
   */
  base?: Partial<NoInfer<Fields>>;
  /**
   * The very record that stands there now, and nothing that only looks like it; nothing while there is
   * none. It gets `wanted`, as of files one can only ask whether they are there, and all that the person
   * has said of it so far.
   */
  fetchCurrent: (
    wanted: NoInfer<Fields>,
    said: Partial<NoInfer<Fields>>[],
  ) => Promise<Standing<NoInfer<Fields>> | false | null | undefined>;
  /** Sends the fields as they are to be: what the person left alone stays as it stands there now. */
  create: (fields: NoInfer<Fields>) => Promise<unknown>;
  /** As `make`, where there is a record already. Without it, what stands is final. */
  update?: (fields: NoInfer<Fields>, record: any) => Promise<unknown>;
  /** What stands there in place of it, in the person's words. Needed unless it is theirs alone. */
  describeConflict?: (now: Partial<NoInfer<Fields>>) => string;
  /** It only follows from the one before it, and doesn't go out until that is taken, in whatever words. */
  isFollowing?: boolean;
};

type Fields = Record<string, unknown>;
type Found = Standing<Fields> | undefined;

/** What is known of a record until all that is wanted of it is so. It never decides what has arrived. */
type Memory = {
  /** What the person has said, as far as it may have arrived, and what they were told. */
  known: Fields[];
  /** The last try, and what stood there before it, as far as that could be looked at. */
  last?: { fields: Fields; before: Found; wasSeen: boolean; isAnswered: boolean };
  /** That of the first try, which knew what wasn't there before. */
  fetchCurrent: DesiredState<Fields>['fetchCurrent'];
};

const memories = new Map<string, Memory>();

/** Names what is remembered of something, for the account that it belongs to. */
export const keyOf = (about: readonly unknown[]) =>
  JSON.stringify([AppStore.getState().user.userDetails?.id, ...about]);

/** What was empty may be stored as nothing. */
const isSame = (one: unknown, other: unknown) => equal(one ?? '', other ?? '');

/** Those of them that came too early, too late or too often say nothing of what was sent. */
const noRefusals = [408, 425, 429];

/** An answer that says no. Without one, what was sent may have arrived, or may still. */
export const isRejectedByServer = (failure: unknown) => {
  const { status } = parsedError(failure);
  return status >= 400 && status < 500 && !noRefusals.includes(status);
};

/** A wish beside what is known of its record, and what that comes to as things stand. */
const weigh = (state: DesiredState<Fields>, now: Found) => {
  const { key, desired, base, update, describeConflict } = state;
  const { known = [], last } = memories.get(keyOf(key)) ?? {};
  const isSaid = (field: string) => known.some((each) => field in each);
  const all = Object.keys(desired);
  const meant = all.filter(
    (field) => !base || isSaid(field) || !isSame(desired[field], base[field]),
  );
  const hasArrived =
    !!last &&
    (last.isAnswered ||
      (last.wasSeen && (!last.before || !isSame(last.before.revision, now?.revision))));
  /** What is there of it, as far as anybody can tell. */
  const valueOf = (field: string) => {
    if (now?.[field] !== WRITE_ONLY) return now?.[field];
    if (!isSaid(field)) return base?.[field];
    return hasArrived ? last.fields[field] : WRITE_ONLY;
  };
  // Whoever has changed nothing confirms what the form shows, unless it is theirs alone.
  const checked = meant.length || !describeConflict ? meant : all;
  const missing = checked.filter((field) => !now || !isSame(desired[field], valueOf(field)));
  const isKnown = (field: string) =>
    now?.[field] === WRITE_ONLY ||
    [base ?? {}, ...known].some((each) => field in each && isSame(each[field], now?.[field]));
  const isOthers = !!describeConflict && !(update && (!base || missing.every(isKnown)));
  return {
    isSo: !!now && !missing.length,
    /** Somebody else has said otherwise. */
    isOthers: !!now && !!missing.length && isOthers,
    fields: Object.fromEntries(
      all.map((field) => [
        field,
        now && !meant.includes(field) && now[field] !== WRITE_ONLY ? now[field] : desired[field],
      ]),
    ),
    said: Object.fromEntries(meant.map((field) => [field, desired[field]])),
    seen: Object.fromEntries(
      checked.map((field) => [field, valueOf(field)]).filter(([, value]) => value !== WRITE_ONLY),
    ),
  };
};

/** Who is told has seen it: to send it once more is a decision. */
const told = (
  seen: Fields,
  { key, fetchCurrent, update, describeConflict }: DesiredState<Fields>,
) => {
  const memory = memories.get(keyOf(key));
  memories.set(keyOf(key), { fetchCurrent, ...memory, known: [...(memory?.known ?? []), seen] });
  return userError(
    get(update ? 'CHANGED_BY_OTHERS' : 'RECEIVED_BEFORE', { what: describeConflict!(seen) }),
  );
};

/** What is still to be sent, and what it is to replace. */
function* dueOf(state: DesiredState<Fields>) {
  const { key, desired, base, update, describeConflict } = state;
  const memory = memories.get(keyOf(key));
  let now: Found;
  let wasSeen = true;
  if (memory || base) {
    yield* fetchForAccount(ensureOnline);
    const fetchCurrent = memory?.fetchCurrent ?? state.fetchCurrent;
    const looked = yield* fetchForAccount(settled(fetchCurrent), desired, memory?.known ?? []);
    // What others may have said isn't replaced unseen, nor a try repeated that may have come.
    if (!looked.ok && (memory || (update && describeConflict))) throw looked.failure;
    now = (looked.ok && looked.answer) || undefined;
    // What is taken only once wasn't there yet, or its form wouldn't have asked for it.
    wasSeen = looked.ok || !update;
  }
  const { isSo, isOthers, seen, ...due } = weigh(state, now);
  if (isOthers) throw told(seen, state);
  return isSo ? undefined : { now, wasSeen, ...due };
}

/**
 * What would be sent as things stand, and to which record, or nothing where it is so already: for a
 * question that comes before it. What others have changed is told at once.
 */
export function* dueNow<Fields extends object>(
  state: DesiredState<Fields>,
): Generator<any, { fields: Fields; record?: any } | undefined, any> {
  const due = yield* dueOf(state as never);
  return due && { fields: due.fields as Fields, record: due.now?.record };
}

function* fulfil(state: DesiredState<Fields>): Generator<any, void, any> {
  const key = keyOf(state.key);
  const due = yield* dueOf(state);
  if (!due) return;
  const { now, wasSeen, fields, said } = due;
  const before = memories.get(key);
  const last = { fields: said, before: now, wasSeen, isAnswered: false };
  const { known, fetchCurrent } = { known: [], fetchCurrent: state.fetchCurrent, ...before };
  const memory: Memory = { known: [...known, said], last, fetchCurrent };
  memories.set(key, memory);
  try {
    yield* fetchForAccount(() => (now ? state.update!(fields, now.record) : state.create(fields)));
    last.isAnswered = true;
  } catch (failure) {
    if (isRejectedByServer(failure)) {
      if (before) memories.set(key, before);
      else memories.delete(key);
      // What stands beside the first try of one's own is something else.
      if (!before && !state.describeConflict) throw failure;
    }
    // An earlier try may be what it refuses.
    const looked = yield* fetchForAccount(settled(fetchCurrent), state.desired, memory.known);
    if (looked.ok && looked.answer) {
      const after = weigh(state, looked.answer);
      if (after.isSo) return;
      if (!state.update && after.isOthers) throw told(after.seen, state);
    }
    throw failure;
  }
}

/**
 * Brings about what somebody wants. What the person was shown, what stands at the back-end and what is
 * wanted are compared at every press: what stands as wanted is a success, also where the answer to an
 * earlier try was lost; what somebody else has changed is told. Each wish stands for itself.
 */
export function* reconcile<All extends object[]>(
  ...states: { [Place in keyof All]: DesiredState<All[Place]> | undefined }
): Generator<any, void, any> {
  const all = states.filter((state) => !!state);
  const failures: unknown[] = [];
  let isTaken = true;
  for (const state of all)
    try {
      if (!state.isFollowing || isTaken) yield* fulfil(state as never);
      isTaken = true;
    } catch (failure) {
      if (failure === SESSION_ENDED) throw failure;
      failures.push(failure);
      isTaken = !!memories.get(keyOf(state.key))?.last?.isAnswered;
    }
  if (failures.length) throw failures[0];
  // Not before all of it is there: the next try asks for the whole again.
  for (const { key } of all) memories.delete(keyOf(key));
}

/** What went out, and got no answer. */
const unheard = new Set<string>();

/**
 * For what can be said in one way only, and does no harm when it is sent again, as the back-end refuses
 * it then: an answer that was lost, now or at an earlier try, is no failure.
 */
export function* sendOrVerify<Answer>(
  send: () => Promise<Answer>,
  /** Looks for it at the back-end; gives it, or true, when it is there. */
  find: () => Promise<Answer | false | undefined>,
  /**
   * What is said, whole, where the same may have stood there before: then a refusal counts, unless an
   * earlier try that said the same got no answer.
   */
  about?: readonly unknown[],
): Generator<any, Answer, any> {
  const key = about && keyOf(about);
  try {
    const answer = yield* fetchForAccount(send);
    if (key) unheard.delete(key);
    return answer;
  } catch (failure) {
    if (key && isRejectedByServer(failure) && !unheard.has(key)) throw failure;
    if (key) unheard.add(key);
    const looked = yield* fetchForAccount(settled(find));
    if (!looked.ok || !looked.answer) throw failure;
    if (key) unheard.delete(key);
    return looked.answer;
  }
}
