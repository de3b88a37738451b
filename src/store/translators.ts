/*
 * Searches interpreters and customers by name and loads the interpreter levels. An action starts a
 * saga, which calls `TranslatorService` and puts the result into the state through a setter
 * action. Interpreter results and levels are also persisted on the device. The service's remaining
 * methods, for names by id and the application form, bypass the store and return their data to the
 * caller.
 */
import { call } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';
import { client } from '@/core/http/client';
import { ApiEndpoints, hostOf } from '@/core/http/endpoints';
import { persistedList, StorageKeys } from '@/core/storage';
import {
  authorised,
  bodyOf,
  defineModule,
  fetchWithSpinner,
  ignoreErrors,
  inParallel,
  parsed,
  payloadAction,
  put,
  recordsIn,
  set,
  withSpinner,
  type Reducers,
  type Saga,
} from './kit';

export type Person = { id: number; name: string; [field: string]: any };

export type TranslatorLevel = { id: number; code: string; visible: boolean; [field: string]: any };

/**
 * One question of the application form. `choices` is either a list of id and name pairs or a plain
 * record of strings, so code that shows them must handle both shapes.
 */
export type CandidateField = {
  id: number;
  is_required: boolean;
  field: {
    key: string;
    label: string;
    hint?: string | null;
    type: string;
    choices?: readonly { id: number | string; name: string }[] | Record<string, string>;
    is_for_interpreter?: boolean;
  };
};

/**
 * Holds the results of the latest interpreter search; customer results aren't persisted.
 */
const lastResults = persistedList<Person>(StorageKeys.TRANSLATORS_KEY);
const levels = persistedList<TranslatorLevel>(StorageKeys.TRANSLATOR_LEVELS_KEY);

export const TranslatorStorage = {
  setTranslators: lastResults.set,
  getTranslators: lastResults.get,
};

/** Stores all qualification levels, including the `hiddenCodes`, which customers can't choose. */
export const TranslatorLevelStorage = {
  setTranslatorLevels: levels.set,
  getTranslatorLevels: levels.get,
};

/**
 * The server lists the interpreter levels for law before those for health, but forms show health
 * first.
 */
const swapLevels = ([first, second, third, fourth, ...rest]: TranslatorLevel[]) =>
  fourth ? [first, second, fourth, third, ...rest] : [first, second, third].filter(Boolean);

export const TranslatorService = {
  searchTranslator: parsed(async (name: string = ''): Promise<{ translators: Person[] }> => {
    // The name is free text, so it is escaped: 'a&b' is sent as 'a%26b' and stays one filter
    // value.
    const query = `all=true&filter[name]=${encodeURIComponent(name)}`;
    const { data } = await authorised.get(`${ApiEndpoints.translators}?${query}`);
    return { translators: recordsIn<Person>(data?.translators, 'name') };
  }),

  searchCustomer: parsed(async (name: string = '') => {
    const path = `${ApiEndpoints.searchCustomer}${encodeURIComponent(name)}`;
    return recordsIn<Person>((await authorised.get(path)).data?.customers, 'name');
  }),

  translatorLevels: parsed(async (): Promise<TranslatorLevel[]> => {
    const { data } = await authorised.get(`${ApiEndpoints.translatorLevels}?filter[visible]=true`);
    // Levels 1, 2, 3, 4, 5 become 1, 2, 4, 3, 5; with three or fewer the order stays. This local
    // `levels` hides the persisted list of the same name, hence the call through
    // `TranslatorLevelStorage` below.
    const levels = swapLevels(recordsIn<TranslatorLevel>(data?.translator_levels, 'code'));
    TranslatorLevelStorage.setTranslatorLevels(levels);
    return levels;
  }),

  getTranslatorsByIds: parsed(async (commaSeparatedIds: string): Promise<Person[]> => {
    // The ids go into the URL as they are, for example '201,202'. The response is limited to id
    // and name.
    const query = `all=true&fields[users]=id,name&filter[id]=${commaSeparatedIds}`;
    const { data } = await authorised.get(`${ApiEndpoints.translatorsAll}?${query}`);
    return recordsIn<Person>(data?.translators, 'name');
  }),

  /** Loads the fields of the application form for new interpreters. */
  async dynamicFields(): Promise<{ candidate_fields: CandidateField[] }> {
    const query = 'append=field&filter[show_in_application_form]=1';
    const url = `${hostOf('API_RECRUITMENT_BASE_PATH')}/candidate-fields?${query}`;
    // The first `data` is the response body, the second the list inside it.
    return (await client.get(url)).data.data;
  },

  /** Sends a new interpreter's application. `answers` contains the values by the fields' keys. */
  apply: parsed((answers: Record<string, unknown>) =>
    bodyOf(client.post(`${hostOf('API_RECRUITMENT_BASE_PATH')}/candidates`, answers)),
  ),
};

/**
 * `loading` is shared by the interpreter search and the loading of levels, while customers have a
 * flag of their own.
 */
type State = {
  loading: boolean;
  customerLoading: boolean;
  translators: Person[];
  translatorLevels: TranslatorLevel[];
  customers: Person[];
};

const state: State = {
  loading: false,
  customerLoading: false,
  translators: [],
  translatorLevels: [],
  customers: [],
};

/**
 * Merges this module's state and action fields into the app store's types, so that dispatching and
 * reading the state are type-checked. A new action with fields needs an entry here.
 */
declare module '@/core/appStore' {
  interface RootState {
    translators: State;
  }
  interface ActionFields {
    TRANSLATORS_GET_TRANSLATOR_LEVELS: { payload?: { onLoadFinished?: () => void } };
    TRANSLATORS_SEARCH_TRANSLATOR: { name?: string };
    CUSTOMERS_SEARCH_CUSTOMERS: { name?: string };
    TRANSLATORS_SET_LOADING: { payload: boolean };
    CUSTOMERS_SET_LOADING: { payload: boolean };
    TRANSLATORS_SET_TRANSLATORS: { data: State['translators'] };
    TRANSLATORS_SET_TRANSLATOR_LEVELS: { data: State['translatorLevels'] };
    CUSTOMERS_SET_CUSTOMERS: { data: State['customers'] };
  }
}

const actions = {
  searchTranslator: (name?: string): Action<'TRANSLATORS_SEARCH_TRANSLATOR'> => ({
    type: 'TRANSLATORS_SEARCH_TRANSLATOR',
    name,
  }),
  searchCustomer: (name?: string): Action<'CUSTOMERS_SEARCH_CUSTOMERS'> => ({
    type: 'CUSTOMERS_SEARCH_CUSTOMERS',
    name,
  }),
  getTranslatorLevels: payloadAction('TRANSLATORS_GET_TRANSLATOR_LEVELS'),
};

/**
 * The second argument of `set` names the action field to copy from. The lists travel in `data`,
 * the spinner flags in `payload`.
 */
const reducers: Reducers<State> = {
  TRANSLATORS_SET_LOADING: set('loading'),
  CUSTOMERS_SET_LOADING: set('customerLoading'),
  TRANSLATORS_SET_TRANSLATORS: set('translators', 'data'),
  TRANSLATORS_SET_TRANSLATOR_LEVELS: set('translatorLevels', 'data'),
  CUSTOMERS_SET_CUSTOMERS: set('customers', 'data'),
};

/**
 * Left out of the state but kept in storage, so a stored level with such a code can still be
 * looked up.
 */
const hiddenCodes = ['deluxe', 'senior'];

/**
 * 'had' is sent to the server, 'ha' isn't.
 */
const MIN_SEARCH_LENGTH = 3;

/** Creates a saga that searches people by name. Without a name, it only hides the spinner. */
const createSearchSaga = (
  search: (name: string) => Promise<Person[]>,
  setLoading: ActionType,
  setResults: ActionType,
  storeResults?: (data: Person[]) => void,
) =>
  function* ({ name }: { name?: string }): Saga {
    // Only a missing name ends here. An empty string goes on as a name that is too short, and so
    // clears the results.
    if (name === undefined) return yield put({ type: setLoading, payload: false });
    const isTooShort = name.length < MIN_SEARCH_LENGTH;
    // A short name skips both request and spinner, yet its empty list still replaces the previous
    // results in the state and, for interpreters, in storage.
    const data = isTooShort ? [] : yield* fetchWithSpinner(setLoading, search, name);
    storeResults?.(data);
    yield put({ type: setResults, data });
  };

/**
 * Filters after the service has stored the full list: 'senior' is in storage but not in the
 * returned levels.
 */
function* loadVisibleLevels(): Saga<TranslatorLevel[]> {
  const levels: TranslatorLevel[] = yield call(TranslatorService.translatorLevels);
  return levels.filter(({ code }) => !hiddenCodes.includes(code));
}

const sagas = ignoreErrors({
  TRANSLATORS_SEARCH_TRANSLATOR: createSearchSaga(
    async (name) => (await TranslatorService.searchTranslator(name)).translators,
    'TRANSLATORS_SET_LOADING',
    'TRANSLATORS_SET_TRANSLATORS',
    TranslatorStorage.setTranslators,
  ),

  CUSTOMERS_SEARCH_CUSTOMERS: createSearchSaga(
    TranslatorService.searchCustomer,
    'CUSTOMERS_SET_LOADING',
    'CUSTOMERS_SET_CUSTOMERS',
  ),

  TRANSLATORS_GET_TRANSLATOR_LEVELS: inParallel(function* ({ payload }) {
    // Runs once per dispatched action, side by side with others, because each action may carry its
    // own callback.
    const data = yield* withSpinner('TRANSLATORS_SET_LOADING', loadVisibleLevels());
    // Has to come before the callback, which may read the levels from the state.
    yield put({ type: 'TRANSLATORS_SET_TRANSLATOR_LEVELS', data });
    payload?.onLoadFinished?.();
  }),
});

export const translators = defineModule({ name: 'translators', state, actions, reducers, sagas });
