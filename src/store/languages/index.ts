import { call, delay, race } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore, type Action } from '@/core/appStore';
import { Router } from '@/core/router';
import {
  alertErrors,
  callTyped,
  closeIfInFront,
  defineModule,
  LATER,
  payloadAction,
  plainAction,
  put,
  set,
  settled,
  showSuccess,
  surviveSignOut,
  take,
  withSpinner,
  type Reducers,
  type Saga,
} from '../kit';
import { saveToProfile } from '../session/saveToProfile';
import type { ShownProfile } from '../user/records';
import {
  LanguageService,
  LanguageStorage,
  withDisplayNames,
  type CustomerTypeOfLanguage,
  type Language,
} from './service';

type State = {
  loading: boolean;
  isFetching: boolean;
  /** The tenant's languages. Bookings refer to these ids. */
  allLanguages: Language[];
  /** The languages of the dictionary. Their ids differ from those in `allLanguages`. */
  dictionaryLanguages: Language[];
  /**
   * The languages that pickers show: those of `allLanguages` or `dictionaryLanguages` that match
   * the search.
   */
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
  shown?: ShownProfile | null;
};

declare module '@/core/appStore' {
  interface RootState {
    languages: State;
  }
  interface ActionFields {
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
  getLanguages: plainAction('LANGUAGES_GET_LANGUAGES'),
  getDictionaryLanguages: plainAction('LANGUAGES_GET_DICTIONAY_LANGUAGES'),
  searchLanguage: payloadAction('LANGUAGES_SEARCH_LANGUAGE'),
  disallowedCustomerTypes: (
    payload: DisallowedTypes,
    isRemove = false,
  ): Action<'LANGUAGES_DISALLOWED_CUSTOMER_TYPES'> => ({
    type: 'LANGUAGES_DISALLOWED_CUSTOMER_TYPES',
    payload,
    isRemove,
  }),
};

const reducers: Reducers<State> = {
  LANGUAGES_SET_LOADING: set('loading'),
  LANGUAGES_SET_IS_FETCHING: set('isFetching'),
  LANGUAGES_SET_ALL_LANGUAGES: set('allLanguages'),
  LANGUAGES_SET_DICTIONARY_LANGUAGES: set('dictionaryLanguages'),
  LANGUAGES_SET_FILTERED_LANGUAGES: set('filteredLanguages'),
};

function* setLanguages(payload: Language[]) {
  yield put({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload });
  yield put({ type: 'LANGUAGES_SET_FILTERED_LANGUAGES', payload });
}

/** Shows the languages that are stored on the device. Returns false if there are none. */
function* showStored(): Saga<boolean> {
  const stored: Language[] = yield call(LanguageStorage.getLanguages);
  if (!stored.length) return false;
  yield* setLanguages(withDisplayNames(stored));
  return true;
}

function* loadLanguages() {
  let languages: Language[] = [];
  try {
    languages = yield call(LanguageService.getLanguages);
  } catch {}
  yield* languages.length ? setLanguages(languages) : showStored();
}

/** Doesn't replace `allLanguages`: bookings take the names of their languages from that list. */
function* loadDictionary() {
  const payload: Language[] = yield call(LanguageService.languagesFromDictionary);
  yield put({ type: 'LANGUAGES_SET_DICTIONARY_LANGUAGES', payload });
  yield put({ type: 'LANGUAGES_SET_FILTERED_LANGUAGES', payload });
}

const RETRY_DELAY_MS = 10_000;

/**
 * If no languages are loaded, retries until the server responds: without them, bookings can't be
 * ordered, and existing bookings don't show their language.
 */
function* retryWhileEmpty() {
  const state = () => AppStore.getState().languages;
  while (!state().allLanguages.length) {
    yield delay(RETRY_DELAY_MS);
    const loaded = yield* callTyped(settled(LanguageService.getLanguages));
    if (!loaded.ok) continue;
    const { data: payload } = loaded;
    yield put({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload });
    // Only fill the pickers if they are empty: they may already show the dictionary's languages,
    // which have other ids.
    if (!state().filteredLanguages.length)
      yield put({ type: 'LANGUAGES_SET_FILTERED_LANGUAGES', payload });
    // Stop even if the list is empty: the agency has no languages then.
    return;
  }
}

/**
 * Loads the languages of bookings or those of the dictionary. The same pickers show both lists, so
 * a request for one list cancels the loading of the other.
 */
const loadUnless = (other: ActionType, load: () => Saga<unknown>) =>
  function* () {
    yield race([call(() => withSpinner('LANGUAGES_SET_IS_FETCHING', load())), take(other)]);
  };

const listSagas = surviveSignOut({
  *LANGUAGES_ON_INIT() {
    if (!(yield* showStored())) yield put({ type: 'LANGUAGES_GET_LANGUAGES' });
  },

  *LANGUAGES_GET_LANGUAGES() {
    yield* loadUnless('LANGUAGES_GET_DICTIONAY_LANGUAGES', loadLanguages)();
    yield* retryWhileEmpty();
  },
  LANGUAGES_GET_DICTIONAY_LANGUAGES: loadUnless('LANGUAGES_GET_LANGUAGES', loadDictionary),

  *LANGUAGES_SEARCH_LANGUAGE({ payload: search }) {
    const payload = LanguageService.searchLanguage(search);
    yield put({ type: 'LANGUAGES_SET_FILTERED_LANGUAGES', payload });
  },
});

const profileSagas = alertErrors({
  *LANGUAGES_DISALLOWED_CUSTOMER_TYPES({ payload, isRemove }) {
    const { shown, ...changes } = payload;
    const picker = Router.sceneId();
    const save = saveToProfile(changes, shown, LanguageService.disallowedCustomerTypes);
    const saving = withSpinner('LANGUAGES_SET_LOADING', save);
    yield* isRemove ? withSpinner('USER_SET_LOADING', saving) : saving;
    yield put({ type: 'USER_GET_USER_DETAILS' });
    // The server leaves out offers of the customer types that the interpreter excludes: reload the
    // offers.
    yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
    if (!isRemove) closeIfInFront(picker);
    showSuccess('SUCCESS', { wait: LATER });
  },
});

const sagas = [...listSagas, ...profileSagas];

export const languages = defineModule({
  name: 'languages',
  state,
  actions,
  reducers,
  sagas,
  keepOnSignOut: 'all',
});
