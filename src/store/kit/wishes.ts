import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { parsedError, refusal } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { fetchOwn } from './effects';
import { settled } from './requests';

/** Stands for what the back-end takes, and never gives back: it came with the last try, or it didn't. */
export const HIDDEN = Symbol('hidden');

/** What stands at the back-end. A field that is wished for and not looked at doesn't compile. */
export type Standing<Fields> = { [Field in keyof Fields]-?: Fields[Field] | typeof HIDDEN };

/** Something that a person wants to be so at the back-end. */
export type Wish<Fields extends object> = {
  /**
   * Which record it is about, as ["session", booking.id], and never what it says: a corrected second
   * try is about the same. Where there can be several, their forms tell them apart, as in
   * ["expense", Router.sceneId()].
   */
  about: readonly unknown[];
  wanted: Fields;
  /** As the person saw it. Needed where others change it, too: it is looked at before anything is sent. */
  shown?: Partial<NoInfer<Fields>>;
  /** What stands there now; nothing while there is no such record. With an id, where `change` needs it. */
  look: () => Promise<(Standing<NoInfer<Fields>> & { id?: Id }) | null | undefined>;
  /** Sends the fields as they are to be: what the person left alone stays as it stands there now. */
  make: (fields: NoInfer<Fields>) => Promise<unknown>;
  /** The same where the record is there already. Without it, what stands is final. */
  change?: (fields: NoInfer<Fields>, id: Id) => Promise<unknown>;
  /** What stands there in place of it, in the person's words. */
  tell: (now: Partial<NoInfer<Fields>>) => string;
};

type Fields = Record<string, unknown>;

/**
 * What the person last said of a record, or was told of it. This never decides what has arrived, only
 * whose an unexpected record is. `look` is that of the first try, which knew what wasn't there before.
 */
const said = new Map<string, { fields: Fields; look: Wish<Fields>['look'] }>();

const keyOf = (about: readonly unknown[]) =>
  JSON.stringify([AppStore.getState().user.userDetails?.id, ...about]);

const isSame = (one: unknown, other: unknown) => equal(one ?? null, other ?? null);

const isRefusal = (failure: unknown) => {
  const { status } = parsedError(failure);
  return status >= 400 && status < 500;
};

function* fulfil(wish: Wish<Fields>): Generator<any, void, any> {
  const { wanted, shown, make, change, tell } = wish;
  const key = keyOf(wish.about);
  const last = said.get(key);
  let look = last?.look ?? wish.look;
  const touched = Object.keys(wanted).filter(
    (field) => wanted[field] !== undefined && !(shown && isSame(wanted[field], shown[field])),
  );

  const seen = (standing: Fields): Fields => {
    const fields = said.get(key)?.fields;
    const entries = Object.entries(standing);
    return Object.fromEntries(
      entries.map(([field, value]) => [field, value === HIDDEN ? fields?.[field] : value]),
    );
  };
  const missingIn = (now: Fields) => touched.filter((field) => !isSame(now[field], wanted[field]));
  /** Who is told has seen it: to send it once more is a decision. */
  const told = (now: Fields) => {
    said.set(key, { fields: { ...said.get(key)?.fields, ...now }, look });
    const text = change ? 'CHANGED_MEANWHILE' : 'RECEIVED_BEFORE';
    return refusal(get(text, { what: tell(now) }));
  };

  // As long as that can't be looked up, nothing is sent, and nothing claimed.
  const found = last || shown ? yield* fetchOwn(look) : undefined;
  if (!found) look = wish.look;
  const now = found && seen(found);
  const missing = now ? missingIn(now) : touched;
  if (!missing.length) return;
  const isExpected = (field: string) =>
    isSame(now?.[field], shown?.[field]) || isSame(now?.[field], last?.fields[field]);
  if (now && !(change && missing.every(isExpected))) throw told(now);

  const fields = { ...wanted };
  for (const field in wanted)
    if (now && wanted[field] !== undefined && !touched.includes(field)) fields[field] = now[field];
  said.set(key, { fields, look });
  try {
    yield* fetchOwn(() => (now ? change!(fields, found!.id!) : make(fields)));
  } catch (failure) {
    // A try without an answer may still arrive; one that was refused never was.
    if (isRefusal(failure)) {
      if (last) said.set(key, last);
      else said.delete(key);
    }
    const looked = yield* fetchOwn(settled(look));
    if (looked.ok && looked.answer) {
      const after = seen(looked.answer);
      if (!missingIn(after).length) return;
      if (!change) throw told(after);
    }
    throw failure;
  }
}

/**
 * Brings about what somebody wants, one after the other. Three things are compared at every press: what
 * the person was shown, what stands at the back-end, and what is wanted. What stands already is a
 * success, also where the answer to an earlier try was lost; what somebody else has changed is told.
 */
export function* makeSo<const All extends object[]>(
  ...wishes: { [Place in keyof All]: Wish<All[Place]> }
): Generator<any, void, any> {
  for (const wish of wishes) yield* fulfil(wish as never);
  // Not before all of it is there: the next try asks for the whole again.
  for (const { about } of wishes) said.delete(keyOf(about));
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
