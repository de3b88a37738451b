import type { Action } from '@/core/appStore';
import { defineModule, type Mutations } from '../kit';
import type { CustomerTypeOfLanguage, Language } from './records';
import { sagas } from './workers';

type State = {
  loading: boolean;
  isFetching: boolean;
  allLanguages: Language[];
  /** What pickers show: all, or those that match the typed text. */
  filteredLanguages: Language[];
};

const state: State = { loading: false, isFetching: false, allLanguages: [], filteredLanguages: [] };

type DisallowedTypes = {
  disallowed_customer_types: CustomerTypeOfLanguage[];
  isEmployedTranslator?: boolean;
};

const actions = {
  getLanguages: (): Action => ({ type: 'LANGUAGES_GET_LANGUAGES' }),
  getDictionaryLanguages: (): Action => ({ type: 'LANGUAGES_GET_DICTIONAY_LANGUAGES' }),
  searchLanguage: (payload: { data: Language[]; language: string }): Action => ({
    type: 'LANGUAGES_SEARCH_LANGUAGE',
    payload,
  }),
  disallowedCustomerTypes: (payload: DisallowedTypes, isRemove = false): Action => ({
    type: 'LANGUAGES_DISALLOWED_CUSTOMER_TYPES',
    payload,
    isRemove,
  }),
};

const mutations: Mutations<State> = {
  LANGUAGES_SET_LOADING: (languages, { payload }) => {
    languages.loading = payload;
  },
  LANGUAGES_SET_IS_FETCHING: (languages, { payload }) => {
    languages.isFetching = payload;
  },
  LANGUAGES_SET_ALL_LANGUAGES: (languages, { payload }) => {
    languages.allLanguages = payload;
  },
  LANGUAGES_SET_FILTERED_LANGUAGES: (languages, { payload }) => {
    languages.filteredLanguages = payload;
  },
};

export const module = defineModule({ name: 'languages', state, actions, mutations, sagas });
