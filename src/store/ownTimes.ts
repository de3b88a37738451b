import type { ActionType } from '@/core/actionTypes';
import type { Id } from '@/core/http/endpoints';
import { SESSION_ENDED } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get, type TextKey } from '@/i18n';
import { withSpinner, waitUntilInFront, reconcile, put, sendOrVerify } from './kit';

type Steps = Generator<any, void, any>;
type Entry = { id: number };

/** What somebody makes of an entry. `shown` is the one that their form was filled from. */
export type Edit<Kept, Body> = { shown: Kept; data: Body };

type List<Kept extends Entry, Body extends object> = {
  spinner: ActionType;
  /** The action that loads the list anew. */
  reload: ActionType;
  load: () => Promise<Kept[]>;
  /** Those that the module holds. */
  held: () => Kept[];
  /** Brings them to the screens. */
  show: (entries: Kept[]) => Steps;
  /** An entry as it is sent, and what was sent as an entry. */
  bodyOf: (entry: Kept) => Body;
  entryOf: (body: Body) => object;
  /** The fields that say from when until when: another phone can't change one end without the other. */
  ends: readonly [keyof Body, keyof Body];
  create: (body: Body) => Promise<any>;
  update: (id: Id, body: Body) => Promise<unknown>;
  remove: (id: Id) => Promise<unknown>;
  /** Leads from the editor back to the list. */
  leave: () => void;
};

/**
 * Workers for a list of an interpreter's own times: when and where they work, or don't. Until the
 * back-end has taken a change its editor stays open; then the change is shown, whether the list can be
 * loaded again or not. An entry whose answer was lost isn't made twice.
 */
export const ownTimes = <Kept extends Entry, Body extends object>(list: List<Kept, Body>) => {
  const { spinner, reload, held, ends } = list;

  type Fields = Record<string, unknown>;
  const fieldsOf = (body: Body): Fields => {
    const { [ends[0]]: from, [ends[1]]: until, ...rest } = body;
    return { ...rest, ends: [from, until] };
  };
  const withEnds = ({ ends: both, ...rest }: Fields) => {
    const [from, until] = both as unknown[];
    return { ...rest, [ends[0]]: from, [ends[1]]: until } as Body;
  };
  const standing = (entry?: Kept) => entry && { ...fieldsOf(list.bodyOf(entry)), record: entry };

  function* edit(steps: Steps, notice: TextKey, leave?: () => void): Steps {
    const scene = Router.currentScene();
    try {
      yield* withSpinner(spinner, steps);
    } catch (failure) {
      if (failure !== SESSION_ENDED) yield put({ type: reload });
      throw failure;
    }
    yield put({ type: reload });
    // What is offered goes by when and where somebody works.
    yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
    showToast(get(notice));
    // Whoever has left it meanwhile stays where they are. What lies over it is read first.
    if (leave && (yield* waitUntilInFront(scene))) leave();
  }

  const showSaved = (id: number, body: Body) => {
    const saved = { ...list.entryOf(body), id } as Kept;
    const entries = held();
    return list.show(
      entries.some((each) => each.id === id)
        ? entries.map((each) => (each.id === id ? { ...each, ...saved } : each))
        : [saved, ...entries],
    );
  };

  function* add(body: Body): Steps {
    let saved: { id: number; body: Body } | undefined;
    yield* reconcile<[Fields]>({
      key: [reload, Router.sceneId()],
      desired: fieldsOf(body),
      fetchExisting: list.load,
      fetchCurrent: async (_desired, known, isNew) =>
        standing(
          (await list.load()).find((entry) => {
            const both = String(fieldsOf(list.bodyOf(entry)).ends);
            return isNew(entry) && known.some((each) => String(each.ends) === both);
          }),
        ),
      async send(_fields, entry?: Kept) {
        const answer = entry ? await list.update(entry.id, body) : await list.create(body);
        const id = entry?.id ?? Number((answer as any)?.data?.id);
        if (id) saved = { id, body };
      },
    });
    // Alone, it would pass for the whole list.
    if (saved && held().length) yield* showSaved(saved.id, saved.body);
  }

  function* change({ shown, data }: Edit<Kept, Body>): Steps {
    const { id } = shown;
    let saved: Body | undefined;
    yield* reconcile<[Fields]>({
      key: [reload, id, Router.sceneId()],
      desired: fieldsOf(data),
      base: fieldsOf(list.bodyOf(shown)),
      fetchCurrent: async () => standing((await list.load()).find((each) => each.id === id)),
      async send(fields) {
        const body = withEnds(fields);
        await list.update(id, body);
        saved = body;
      },
    });
    if (saved) yield* showSaved(id, saved);
  }

  function* remove(id: Id): Steps {
    const isGone = async () => (await list.load()).every((entry) => entry.id !== id);
    yield* sendOrVerify<unknown>(() => list.remove(id), isGone);
    yield* list.show(held().filter((entry) => entry.id !== id));
  }

  return {
    add: ({ payload }: { payload: Body }) => edit(add(payload), 'SUCCESS_CREATE_ITEM', list.leave),
    change: ({ payload }: { payload: Edit<Kept, Body> }) =>
      edit(change(payload), 'SUCCESS_UPDATE_ITEM', list.leave),
    remove: ({ payload }: { payload: Id }) => edit(remove(payload), 'SUCCESS_DELETE_ITEM'),
  };
};
