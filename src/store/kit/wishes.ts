import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { ensureOnline } from '@/core/http/guardedRequest';
import { parsedError, refusal, SESSION_ENDED } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { fetchOwn } from './effects';
import { settled } from './requests';

/** Stands for what the back-end takes, and never gives back. */
export const HIDDEN = Symbol('hidden');

/** What stands at the back-end. A field that is wished for and not looked at doesn't compile. */
type Standing<Fields> = { [Field in keyof Fields]-?: Fields[Field] | typeof HIDDEN } & {
  /** As the back-end has it, for `change`. */
  record?: any;
  /**
   * With hidden fields: something that only this person's own tries can change, such as how often they
   * have reported. Where it is another than before a try, that has arrived.
   */
  sign?: unknown;
};

/** Something that a person wants to be so at the back-end. */
export type Wish<Fields extends object> = {
  /**
   * Which record it is about, as ["session", booking.id], and never what it says: a corrected second
   * try is about the same. Where there can be several, or others may change it while its form is opened
   * anew, the forms tell them apart, as in ["expense", Router.sceneId()].
   */
  about: readonly unknown[];
  wanted: Fields;
  /**
   * As the form showed it. Needed where others, or the person's other devices, change it, too: it is
   * looked at before anything is sent.
   */
  shown?: Partial<NoInfer<Fields>>;
  /**
   * The very record that stands there now, and nothing that only looks like it; nothing while there is
   * none. It gets `wanted`, as of files one can only ask whether they are there, and all that the person
   * has said of it so far.
   */
  look: (
    wanted: NoInfer<Fields>,
    said: Partial<NoInfer<Fields>>[],
  ) => Promise<Standing<NoInfer<Fields>> | false | null | undefined>;
  /** Sends the fields as they are to be: what the person left alone stays as it stands there now. */
  make: (fields: NoInfer<Fields>) => Promise<unknown>;
  /** As `make`, where there is a record already. Without it, what stands is final. */
  change?: (fields: NoInfer<Fields>, record: any) => Promise<unknown>;
  /** What stands there in place of it, in the person's words. Needed unless it is theirs alone. */
  tell?: (now: Partial<NoInfer<Fields>>) => string;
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
  look: Wish<Fields>['look'];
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
export const isRefusal = (failure: unknown) => {
  const { status } = parsedError(failure);
  return status >= 400 && status < 500 && !noRefusals.includes(status);
};

/** A wish beside what is known of its record, and what that comes to as things stand. */
const weigh = (wish: Wish<Fields>, now: Found) => {
  const { about, wanted, shown, change, tell } = wish;
  const { known = [], last } = memories.get(keyOf(about)) ?? {};
  const isSaid = (field: string) => known.some((each) => field in each);
  const all = Object.keys(wanted);
  const meant = all.filter(
    (field) => !shown || isSaid(field) || !isSame(wanted[field], shown[field]),
  );
  const hasArrived =
    !!last &&
    (last.isAnswered || (last.wasSeen && (!last.before || !isSame(last.before.sign, now?.sign))));
  /** What is there of it, as far as anybody can tell. */
  const valueOf = (field: string) => {
    if (now?.[field] !== HIDDEN) return now?.[field];
    if (!isSaid(field)) return shown?.[field];
    return hasArrived ? last.fields[field] : HIDDEN;
  };
  // Whoever has changed nothing confirms what the form shows, unless it is theirs alone.
  const checked = meant.length || !tell ? meant : all;
  const missing = checked.filter((field) => !now || !isSame(wanted[field], valueOf(field)));
  const isKnown = (field: string) =>
    now?.[field] === HIDDEN ||
    [shown ?? {}, ...known].some((each) => field in each && isSame(each[field], now?.[field]));
  const isOthers = !!tell && !(change && (!shown || missing.every(isKnown)));
  return {
    isSo: !!now && !missing.length,
    /** Somebody else has said otherwise. */
    isOthers: !!now && !!missing.length && isOthers,
    fields: Object.fromEntries(
      all.map((field) => [
        field,
        now && !meant.includes(field) && now[field] !== HIDDEN ? now[field] : wanted[field],
      ]),
    ),
    said: Object.fromEntries(meant.map((field) => [field, wanted[field]])),
    seen: Object.fromEntries(
      checked.map((field) => [field, valueOf(field)]).filter(([, value]) => value !== HIDDEN),
    ),
  };
};

/** Who is told has seen it: to send it once more is a decision. */
const told = (seen: Fields, { about, look, change, tell }: Wish<Fields>) => {
  const memory = memories.get(keyOf(about));
  memories.set(keyOf(about), { look, ...memory, known: [...(memory?.known ?? []), seen] });
  return refusal(get(change ? 'CHANGED_MEANWHILE' : 'RECEIVED_BEFORE', { what: tell!(seen) }));
};

/** What is still to be sent, and what it is to replace. */
function* dueOf(wish: Wish<Fields>) {
  const { about, wanted, shown, change, tell } = wish;
  const memory = memories.get(keyOf(about));
  let now: Found;
  let wasSeen = true;
  if (memory || shown) {
    yield* fetchOwn(ensureOnline);
    const look = memory?.look ?? wish.look;
    const looked = yield* fetchOwn(settled(look), wanted, memory?.known ?? []);
    // What others may have said isn't replaced unseen, nor a try repeated that may have come.
    if (!looked.ok && (memory || (change && tell))) throw looked.failure;
    now = (looked.ok && looked.answer) || undefined;
    // What is taken only once wasn't there yet, or its form wouldn't have asked for it.
    wasSeen = looked.ok || !change;
  }
  const { isSo, isOthers, seen, ...due } = weigh(wish, now);
  if (isOthers) throw told(seen, wish);
  return isSo ? undefined : { now, wasSeen, ...due };
}

/**
 * What would be sent as things stand, and to which record, or nothing where it is so already: for a
 * question that comes before it. What others have changed is told at once.
 */
export function* dueNow<Fields extends object>(
  wish: Wish<Fields>,
): Generator<any, { fields: Fields; record?: any } | undefined, any> {
  const due = yield* dueOf(wish as never);
  return due && { fields: due.fields as Fields, record: due.now?.record };
}

function* fulfil(wish: Wish<Fields>): Generator<any, void, any> {
  const key = keyOf(wish.about);
  const due = yield* dueOf(wish);
  if (!due) return;
  const { now, wasSeen, fields, said } = due;
  const before = memories.get(key);
  const last = { fields: said, before: now, wasSeen, isAnswered: false };
  const { known, look } = { known: [], look: wish.look, ...before };
  const memory: Memory = { known: [...known, said], last, look };
  memories.set(key, memory);
  try {
    yield* fetchOwn(() => (now ? wish.change!(fields, now.record) : wish.make(fields)));
    last.isAnswered = true;
  } catch (failure) {
    if (isRefusal(failure)) {
      if (before) memories.set(key, before);
      else memories.delete(key);
      // What stands beside the first try of one's own is something else.
      if (!before && !wish.tell) throw failure;
    }
    // An earlier try may be what it refuses.
    const looked = yield* fetchOwn(settled(look), wish.wanted, memory.known);
    if (looked.ok && looked.answer) {
      const after = weigh(wish, looked.answer);
      if (after.isSo) return;
      if (!wish.change && after.isOthers) throw told(after.seen, wish);
    }
    throw failure;
  }
}

/**
 * Brings about what somebody wants. What the person was shown, what stands at the back-end and what is
 * wanted are compared at every press: what stands as wanted is a success, also where the answer to an
 * earlier try was lost; what somebody else has changed is told. Each wish stands for itself.
 */
export function* makeSo<All extends object[]>(
  ...wishes: { [Place in keyof All]: Wish<All[Place]> | undefined }
): Generator<any, void, any> {
  const all = wishes.filter((wish) => !!wish);
  const failures: unknown[] = [];
  let isTaken = true;
  for (const wish of all)
    try {
      if (!wish.isFollowing || isTaken) yield* fulfil(wish as never);
      isTaken = true;
    } catch (failure) {
      if (failure === SESSION_ENDED) throw failure;
      failures.push(failure);
      isTaken = !!memories.get(keyOf(wish.about))?.last?.isAnswered;
    }
  if (failures.length) throw failures[0];
  // Not before all of it is there: the next try asks for the whole again.
  for (const { about } of all) memories.delete(keyOf(about));
}

/** What went out, and got no answer. */
const unheard = new Set<string>();

/**
 * For what can be said in one way only, and does no harm when it is sent again, as the back-end refuses
 * it then: an answer that was lost, now or at an earlier try, is no failure.
 */
export function* sendOrFind<Answer>(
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
    const answer = yield* fetchOwn(send);
    if (key) unheard.delete(key);
    return answer;
  } catch (failure) {
    if (key && isRefusal(failure) && !unheard.has(key)) throw failure;
    if (key) unheard.add(key);
    const looked = yield* fetchOwn(settled(find));
    if (!looked.ok || !looked.answer) throw failure;
    if (key) unheard.delete(key);
    return looked.answer;
  }
}
