import type { Action } from '@/core/appStore';
import { defineModule, type Mutations } from '../kit';
import { carrying, set } from '../kit/shapes';
import type { Person, TranslatorLevel } from './records';
import { sagas } from './workers';

type State = {
  /** Interpreters are being searched, or the levels are loading. */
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

declare module '@/core/appStore' {
  interface Fields {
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
  getTranslatorLevels: carrying('TRANSLATORS_GET_TRANSLATOR_LEVELS'),
};

const mutations: Mutations<State> = {
  TRANSLATORS_SET_LOADING: set('loading'),
  CUSTOMERS_SET_LOADING: set('customerLoading'),
  TRANSLATORS_SET_TRANSLATORS: set('translators', 'data'),
  TRANSLATORS_SET_TRANSLATOR_LEVELS: set('translatorLevels', 'data'),
  CUSTOMERS_SET_CUSTOMERS: set('customers', 'data'),
  // The account is being left, and the next one must not see whom it looked for.
  BOOKING_RESET: (found) => void Object.assign(found, { translators: [], customers: [] }),
};

export const translators = defineModule({ name: 'translators', state, actions, mutations, sagas });
