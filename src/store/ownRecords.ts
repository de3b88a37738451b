import equal from 'fast-deep-equal';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { SESSION_ENDED } from '@/core/http/serviceError';
import { showToast } from '@/core/toast';
import { get, type TextKey } from '@/i18n';
import {
  callTyped,
  closeForm,
  fetchWithSpinner,
  put,
  reconcile,
  sendOrVerify,
  settled,
  withSpinner,
  type Saga,
  type Values,
} from './kit';

/** `shown` is the record that the form was filled from, `data` the record with the user's edits. */
export type Edit<Stored, Body> = { shown: Stored; data: Body };

type Options<Stored extends { id: number }, Body extends object> = {
  actions: {
    load: ActionType;
    /** Sets the list in the state. The list is in the action's field `data`. */
    setData: ActionType;
    /** Dispatched whenever the list was loaded or edited, for example to update the calendar. */
    onChange?: ActionType;
    /** Dispatched after each edit, to reload other data that depends on the records. */
    reloadAfterEdit?: ActionType;
    /** Turns a spinner on before a change is saved, and off afterwards. */
    setLoading: ActionType;
    /**
     * The same for loading the records. Use another flag than `setLoading`: otherwise, a form can't
     * be sent while the list loads.
     */
    setFetching: ActionType;
  };
  requests: {
    load: () => Promise<Stored[]>;
    /** The response has the new id in `data`. */
    add: (body: Body) => Promise<any>;
    /**
     * Leave it out if the server can't change records. Don't use the saga `change` then, which
     * saves the form of an existing record.
     */
    change?: (id: Id, body: Body) => Promise<unknown>;
    remove: (id: Id) => Promise<unknown>;
  };
  storage: { get: () => Promise<Stored[]>; set: (records: Stored[]) => void };
  /** Converts a stored record to the body of a request. By default, only removes the id. */
  toBody?: (record: Stored) => Body;
  /**
   * Converts the body of a request back to the fields of a record. By default, they are the same.
   */
  toRecord?: (body: Body) => object;
  /**
   * The fields that tell records apart, such as the start and end of a period. They are merged as
   * one field, so that two devices can't each change one end of a period.
   */
  identity: readonly (keyof Body)[];
};

/**
 * Creates sagas for a list of the user's own records. A form stays open until the server has
 * accepted its record. The list is then updated at once, in case a reload fails.
 */
export const ownRecords = <Stored extends { id: number }, Body extends object>(
  options: Options<Stored, Body>,
) => {
  const { actions, requests, storage, identity } = options;
  const { toBody = ({ id: _id, ...body }) => body as Body, toRecord = (body) => body } = options;

  /** Corrects a record that an earlier attempt has added, if the server can't change records. */
  const replace = async (id: Id, body: Body) => {
    await requests.remove(id);
    return requests.add(body);
  };
  const { change = replace } = requests;

  const toFields = (body: Body): Values => {
    const entries = Object.entries(body);
    const isIdentity = ([field]: [string, unknown]) => identity.includes(field as keyof Body);
    return {
      ...Object.fromEntries(entries.filter((entry) => !isIdentity(entry))),
      identity: Object.fromEntries(entries.filter(isIdentity)),
    };
  };
  const fieldsOf = (record: Stored) => toFields(toBody(record));

  function* show(data: Stored[]): Saga {
    storage.set(data);
    yield put({ type: actions.setData, data } as Action);
    if (actions.onChange) yield put({ type: actions.onChange });
  }

  function* updateList(update: (records: Stored[]) => Stored[]): Saga {
    const stored = yield* callTyped(settled(storage.get));
    // Don't add a record to an empty list: it may not have been loaded yet, and the record would
    // look like the only one.
    if (stored.ok && stored.data.length) yield* show(update(stored.data));
  }

  function* save(formId: string | undefined, data: Body, shown?: Stored): Saga {
    let saved: Stored | undefined;
    yield* reconcile<[Values]>({
      key: [actions.load, shown?.id, formId],
      desired: toFields(data),
      base: shown && fieldsOf(shown),
      fetchExisting: shown ? undefined : requests.load,
      async fetchCurrent(_desired, attempts, isNew) {
        const isAttempt = (record: Stored) =>
          isNew(record) && attempts.some((each) => equal(each.identity, fieldsOf(record).identity));
        const records = await requests.load();
        const record = records.find((each) => (shown ? each.id === shown.id : isAttempt(each)));
        return record && { ...fieldsOf(record), record };
      },
      async send({ identity: values, ...fields }, record: Stored | undefined = shown) {
        const body = { ...fields, ...(values as object) } as Body;
        const response = record ? await change(record.id, body) : await requests.add(body);
        const id = record?.id ?? Number((response as any)?.data?.id);
        if (id) saved = { ...record, ...toRecord(body), id } as Stored;
      },
    });
    if (!saved) return;
    const { id } = saved;
    yield* updateList((records) =>
      records.some((each) => each.id === id)
        ? records.map((each) => (each.id === id ? saved! : each))
        : [saved!, ...records],
    );
  }

  function* remove(id: Id): Saga {
    const isRemoved = async () => (await requests.load()).every((record) => record.id !== id);
    yield* sendOrVerify<unknown>(() => requests.remove(id), isRemoved);
    yield* updateList((records) => records.filter((record) => record.id !== id));
  }

  function* edit(steps: Saga, notice: TextKey): Saga {
    try {
      yield* withSpinner(actions.setLoading, steps);
    } catch (failure) {
      if (failure !== SESSION_ENDED) yield put({ type: actions.load });
      throw failure;
    }
    yield put({ type: actions.load });
    if (actions.reloadAfterEdit) yield put({ type: actions.reloadAfterEdit });
    showToast(get(notice));
  }

  return {
    *load(): Saga {
      yield* show(yield* fetchWithSpinner(actions.setFetching, requests.load));
    },
    *add({ payload, formId }: { payload: Body; formId?: string }): Saga {
      yield* edit(save(formId, payload), 'SUCCESS_CREATE_ITEM');
      closeForm(formId);
    },
    *change({ payload, formId }: { payload: Edit<Stored, Body>; formId?: string }): Saga {
      yield* edit(save(formId, payload.data, payload.shown), 'SUCCESS_UPDATE_ITEM');
      closeForm(formId);
    },
    remove: ({ payload }: { payload: Id }) => edit(remove(payload), 'SUCCESS_DELETE_ITEM'),
  };
};
