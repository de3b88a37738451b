import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { ensureOnline } from '@/core/http/guardedRequest';
import { parsedError, refusal } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { fetchOwn } from './effects';
import { settled } from './requests';

/** Stands for what the back-end takes, and never gives back: it came with the last try, or it didn't. */
export const HIDDEN = Symbol('hidden');

/** What stands at the back-end. A field that is wished for and not looked at doesn't compile. */
export type Standing<Fields> = { [Field in keyof Fields]-?: Fields[Field] | typeof HIDDEN };

type Change<Fields> = (fields: NoInfer<Fields>, id: Id) => Promise<unknown>;

/** Something that a person wants to be so at the back-end. */
export type Wish<Fields extends object> = {
  /**
   * Which record it is about, as ["session", booking.id], and never what it says: a corrected second
   * try is about the same. Where there can be several, their forms tell them apart, as in
   * ["expense", Router.sceneId()].
   */
  about: readonly unknown[];
  wanted: Fields;
  /**
   * What stands there now; nothing while there is no such record. With an id, where `change` needs it.
   * It gets `wanted`, as of files one can only ask whether they are there.
   */
  look: (
    wanted: NoInfer<Fields>,
  ) => Promise<(Standing<NoInfer<Fields>> & { id?: Id }) | false | null | undefined>;
  /** Sends the fields as they are to be: what the person left alone stays as it stands there now. */
  make: (fields: NoInfer<Fields>) => Promise<unknown>;
} & (
  | {
      /** As the person saw it. Needed where others change it, too: it is looked at before anything is sent. */
      shown?: Partial<NoInfer<Fields>>;
      /** As `make`, where the record is there already. Without it, what stands is final. */
      change?: Change<Fields>;
      /** What stands there in place of it, in the person's words. */
      tell: (now: Partial<NoInfer<Fields>>) => string;
    }
  /** Nobody else changes it: what the person says last counts, whatever stands there. */
  | { shown?: undefined; change: Change<Fields>; tell?: undefined }
);

type Fields = Record<string, unknown>;

/**
 * What the person last said of a record, or was told of it. This never decides what has arrived, only
 * whose an unexpected record is. `look` is that of the first try, which knew what wasn't there before.
 */
const said = new Map<string, Said>();

type Said = {
  fields: Fields;
  /** Those that the person has said, and not only been told. */
  touched?: string[];
  /** What stood there when it was said. */
  before?: Fields;
  look: Wish<Fields>['look'];
};

const keyOf = (about: readonly unknown[]) =>
  JSON.stringify([AppStore.getState().user.userDetails?.id, ...about]);

const isSame = (one: unknown, other: unknown) => equal(one ?? null, other ?? null);

/** An answer that says no. Without one, what was sent may have arrived, or may still. */
export const isRefusal = (failure: unknown) => {
  const { status } = parsedError(failure);
  return status >= 400 && status < 500;
};

const touchedIn = ({ about, wanted, shown }: Wish<Fields>) => {
  const last = said.get(keyOf(about));
  /** Back to how it was shown is a change where an earlier try may have said something else. */
  const isBack = (field: string) =>
    !!last?.touched?.includes(field) && !isSame(last.fields[field], shown?.[field]);
  return Object.keys(wanted).filter(
    (field) =>
      wanted[field] !== undefined &&
      (!shown || !isSame(wanted[field], shown[field]) || isBack(field)),
  );
};

const missingIn = (now: Fields | undefined, wish: Wish<Fields>) =>
  touchedIn(wish).filter((field) => !(now && isSame(now[field], wish.wanted[field])));

/** What can't be read again is as it was last said, where the rest tells that this came. */
const seen = (standing: Fields, { about }: Wish<Fields>): Fields => {
  const { fields, before } = said.get(keyOf(about)) ?? {};
  const entries = Object.entries(standing);
  const hasCome =
    !before || entries.some(([field, value]) => value !== HIDDEN && !isSame(value, before[field]));
  const hidden = hasCome ? fields : undefined;
  return Object.fromEntries(
    entries.map(([field, value]) => [field, value === HIDDEN ? hidden?.[field] : value]),
  );
};

/** Who is told has seen it: to send it once more is a decision. */
const told = (now: Fields, { about, look, change, tell }: Wish<Fields>) => {
  const last = said.get(keyOf(about));
  said.set(keyOf(about), { ...last, fields: { ...last?.fields, ...now }, look });
  const text = change ? 'CHANGED_MEANWHILE' : 'RECEIVED_BEFORE';
  return refusal(get(text, { what: tell!(now) }));
};

type Due = Said & { found?: (Fields & { id?: Id }) | false | null };

function* weighed(wish: Wish<Fields>): Generator<any, Due | undefined, any> {
  const { about, wanted, shown, change, tell } = wish;
  const last = said.get(keyOf(about));
  const look = last?.look ?? wish.look;
  // As long as that can't be looked up, nothing is sent, and nothing claimed.
  const isLookedAt = last || shown;
  if (isLookedAt) yield* fetchOwn(ensureOnline);
  const found = isLookedAt ? yield* fetchOwn(look, wanted) : undefined;
  const now = found ? seen(found, wish) : undefined;
  const missing = missingIn(now, wish);
  if (!missing.length) return undefined;
  const isExpected = (field: string) =>
    isSame(now?.[field], shown?.[field]) || isSame(now?.[field], last?.fields[field]);
  if (now && tell && !(change && missing.every(isExpected))) throw told(now, { ...wish, look });

  const touched = touchedIn(wish);
  const fields = { ...wanted };
  for (const field in wanted)
    if (now && wanted[field] !== undefined && !touched.includes(field)) fields[field] = now[field];
  return { fields, touched, found, look: found ? look : wish.look };
}

/**
 * What would be sent as things stand, or nothing where it is so already: for a question that comes before
 * it. What others have changed is told at once.
 */
export function* dueFields<Fields extends object>(
  wish: Wish<Fields>,
): Generator<any, Fields | undefined, any> {
  return (yield* weighed(wish as never))?.fields as Fields | undefined;
}

function* fulfil(wish: Wish<Fields>): Generator<any, void, any> {
  const key = keyOf(wish.about);
  const last = said.get(key);
  const due = yield* weighed(wish);
  if (!due) return;
  const { found, ...sent } = due;
  const { fields } = sent;
  said.set(key, { ...sent, before: found || undefined });
  try {
    yield* fetchOwn(() => (found ? wish.change!(fields, found.id!) : wish.make(fields)));
    // Whose answer came has come, whatever can be seen of it.
    said.set(key, sent);
  } catch (failure) {
    if (isRefusal(failure)) {
      if (last) said.set(key, last);
      else said.delete(key);
    }
    const looked = yield* fetchOwn(settled(sent.look), wish.wanted);
    if (looked.ok && looked.answer) {
      const after = seen(looked.answer, wish);
      if (!missingIn(after, wish).length) return;
      if (!wish.change) throw told(after, { ...wish, look: sent.look });
    }
    throw failure;
  }
}

/**
 * Brings about what somebody wants, one after the other. Three things are compared at every press: what
 * the person was shown, what stands at the back-end, and what is wanted. What stands already is a
 * success, also where the answer to an earlier try was lost; what somebody else has changed is told.
 */
export function* makeSo<All extends object[]>(
  ...wishes: { [Place in keyof All]: Wish<All[Place]> | undefined }
): Generator<any, void, any> {
  const all = wishes.filter((wish) => !!wish);
  for (const wish of all) yield* fulfil(wish as never);
  // Not before all of it is there: the next try asks for the whole again.
  for (const { about } of all) said.delete(keyOf(about));
}

/**
 * For what can be said in one way only, and does no harm when it is sent again, as the back-end refuses
 * it then: an answer that was lost, now or at an earlier try, is no failure.
 */
export function* sendOrFind<Answer>(
  send: () => Promise<Answer>,
  /** Looks for it at the back-end; gives it, or true, when it is there. */
  find: () => Promise<Answer | false | undefined>,
): Generator<any, Answer, any> {
  try {
    return yield* fetchOwn(send);
  } catch (failure) {
    const looked = yield* fetchOwn(settled(find));
    if (looked.ok && looked.answer) return looked.answer;
    throw failure;
  }
}
