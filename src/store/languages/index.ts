import type { Action } from '@/core/appStore';
import { defineModule, type Mutations } from '../kit';
import { carrying, plain, set } from '../kit/shapes';
import type { CustomerTypeOfLanguage, Language } from './records';
import { sagas } from './workers';

type State = {
  loading: boolean;
  isFetching: boolean;
  /** Those of the tenant, by which bookings name theirs. */
  allLanguages: Language[];
  /** Those of the dictionary, which has numbers of its own. */
  dictionaryLanguages: Language[];
  /** What pickers show: all, or those that match the typed text. */
  filteredLanguages: Language[];
};

const state: State = {
  loading: false,
  isFetching: false,
  allLanguages: [],
  dictionaryLanguages: [],
  filteredLanguages: [],
};

type DisallowedTypes = {
  disallowed_customer_types: CustomerTypeOfLanguage[];
  isEmployedTranslator?: boolean;
};

declare module '@/core/appStore' {
  interface Fields {
    LANGUAGES_SEARCH_LANGUAGE: { payload: { data: Language[]; language: string } };
    LANGUAGES_DISALLOWED_CUSTOMER_TYPES: { payload: DisallowedTypes; isRemove?: boolean };
    LANGUAGES_SET_LOADING: { payload: boolean };
    LANGUAGES_SET_IS_FETCHING: { payload: boolean };
    LANGUAGES_SET_ALL_LANGUAGES: { payload: State['allLanguages'] };
    LANGUAGES_SET_DICTIONARY_LANGUAGES: { payload: State['dictionaryLanguages'] };
    LANGUAGES_SET_FILTERED_LANGUAGES: { payload: State['filteredLanguages'] };
  }
}

const actions = {
  getLanguages: plain('LANGUAGES_GET_LANGUAGES'),
  getDictionaryLanguages: plain('LANGUAGES_GET_DICTIONAY_LANGUAGES'),
  searchLanguage: carrying('LANGUAGES_SEARCH_LANGUAGE'),
  disallowedCustomerTypes: (
    payload: DisallowedTypes,
    isRemove = false,
  ): Action<'LANGUAGES_DISALLOWED_CUSTOMER_TYPES'> => ({
    type: 'LANGUAGES_DISALLOWED_CUSTOMER_TYPES',
    payload,
    isRemove,
  }),
};

const mutations: Mutations<State> = {
  LANGUAGES_SET_LOADING: set('loading'),
  LANGUAGES_SET_IS_FETCHING: set('isFetching'),
  LANGUAGES_SET_ALL_LANGUAGES: set('allLanguages'),
  LANGUAGES_SET_DICTIONARY_LANGUAGES: set('dictionaryLanguages'),
  LANGUAGES_SET_FILTERED_LANGUAGES: set('filteredLanguages'),
};

export const languages = defineModule({ name: 'languages', state, actions, mutations, sagas });
