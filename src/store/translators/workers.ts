import { call } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import { put } from '../kit';
import { busy } from '../kit/busy';
import { quiet } from '../kit/endings';
import { fetchOwn } from '../kit/fetchOwn';
import type { Person, TranslatorLevel } from './records';
import { TranslatorService } from './service';
import { TranslatorStorage } from './storage';

const notOffered = ['deluxe', 'senior'];

/** Finds people from the third letter on; fewer find nobody. A search without a text changes nothing. */
const searching = (
  search: (name: string) => Promise<Person[]>,
  loading: ActionType,
  found: ActionType,
  keep?: (data: Person[]) => void,
) =>
  function* ({ name }: { name?: string }): Generator<any, void, any> {
    const find = function* (): Generator<any, Person[], any> {
      return name!.length < 3 ? [] : yield* fetchOwn(search, name!);
    };
    if (name === undefined) return yield put({ type: loading, payload: false });
    const data = yield* busy(loading, find());
    keep?.(data);
    yield put({ type: found, data });
  };

function* offeredLevels(): Generator<any, TranslatorLevel[], any> {
  const levels: TranslatorLevel[] = yield call(TranslatorService.translatorLevels);
  return levels.filter(({ code }) => !notOffered.includes(code));
}

export const sagas = quiet({
  TRANSLATORS_SEARCH_TRANSLATOR: searching(
    async (name) => (await TranslatorService.searchTranslator(name)).translators,
    'TRANSLATORS_SET_LOADING',
    'TRANSLATORS_SET_TRANSLATORS',
    TranslatorStorage.setTranslators,
  ),

  CUSTOMERS_SEARCH_CUSTOMERS: searching(
    TranslatorService.searchCustomer,
    'CUSTOMERS_SET_LOADING',
    'CUSTOMERS_SET_CUSTOMERS',
  ),

  // Several forms may wait for them, and each has something to do then.
  *'TRANSLATORS_GET_TRANSLATOR_LEVELS.every'({ payload }) {
    const data = yield* busy('TRANSLATORS_SET_LOADING', offeredLevels());
    yield put({ type: 'TRANSLATORS_SET_TRANSLATOR_LEVELS', data });
    payload?.onLoadFinished?.();
  },
});
