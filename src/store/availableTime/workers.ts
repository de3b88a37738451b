import { call, put } from 'redux-saga/effects';
import { Router } from '@/core/router';
import { formatAvailableSlots } from '@/core/sharedHelpers';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { busy } from '../busy';
import { quiet, warning } from '../endings';
import { fetchOwn } from '../fetchOwn';
import { interpretersOnly } from '../interpretersOnly';
import { AvailableTimeService, type Wish } from './service';

let latestDates: Promise<unknown> = Promise.resolve();

const getDates = (wish: Wish) => {
  const dates = AvailableTimeService.getTranslatorAvailabeDates(wish);
  latestDates = dates.catch(() => {});
  return dates;
};

/** New dates empty the list of starts: those that are asked for together with them have to wait. */
const getStartsAfterDates = async (wish: Wish & { date: string }) => {
  const starts = await AvailableTimeService.getTranslatorAvailabeTimeSlots(wish);
  await latestDates;
  return starts;
};

/** Asks about a customer's wish, behind the spinner of the booking form. */
const ask = <Wanted, Answer>(request: (wish: Wanted) => Promise<Answer>, wish: Wanted) =>
  busy(
    'TRANSLATOR_AVAILABLE_LOAD_TIMESLOTS',
    (function* (): Generator<any, Answer, any> {
      return yield call(request, wish);
    })(),
  );

/** Makes a change, and then loads the schedules as they have become. */
function* change(request: Generator<any, unknown, any>) {
  yield* busy('AVAILABLETIME_SET_LOADING', request);
  yield put({ type: 'AVAILABLETIME_GET_AVAILABLE_TIME' });
}

export const sagas = [
  ...quiet({
    AVAILABLETIME_GET_AVAILABLE_TIME: interpretersOnly(function* () {
      const request = fetchOwn(AvailableTimeService.getAvailabeTime);
      const answer = yield* busy('AVAILABLETIME_SET_IS_FETCHING', request);
      yield put({ type: 'AVAILABLETIME_SET_DATA', data: answer.translator_weekly_schedules });
      yield put({ type: 'CALENDAR_SET_AVAILABLETIME_TO_CALENDAR' });
    }),

    *AVAILABLETIME_DELETE_AVAILABLE_TIME({ payload: id }) {
      yield* change(fetchOwn(AvailableTimeService.deleteAvailableTime, id));
      yield put({ type: 'TRANSLATOR_AVAILABLE_RESET_TIMESLOTS' });
      showToast(get('SUCCESS_DELETE_ITEM'));
    },

    *TRANSLATOR_AVAILABLE_GET_DATES({ payload: wish }) {
      const { dates } = yield* ask(getDates, wish);
      yield put({ type: 'TRANSLATOR_AVAILABLE_SET_DATES', data: dates });
    },

    *TRANSLATOR_AVAILABLE_GET_TIMESLOTS({ payload: wish }) {
      const { timeslots } = yield* ask(getStartsAfterDates, wish);
      // Here and not in the mutation, where texts can't be looked up.
      const data = formatAvailableSlots(timeslots);
      yield put({ type: 'TRANSLATOR_AVAILABLE_SET_TIMESLOTS', data });
    },

    *BOOKING_GET_ASSIGNMENT_PROBABILITY({ payload: wish }) {
      const { data } = yield* ask(AvailableTimeService.getBookingAssignmentPrbabilty, wish);
      yield put({
        type: 'BOOKING_SET_ASSIGNMENT_PROBABILITY',
        data: data.assignment_probabilities,
      });
    },
  }),

  ...warning({
    *AVAILABLETIME_ADD_AVAILABLE_TIME({ payload: schedule }) {
      yield* change(fetchOwn(AvailableTimeService.addAvailableTime, schedule));
      Router.open('availabletime');
      showToast(get('SUCCESS_CREATE_ITEM'));
    },

    *AVAILABLETIME_UPDATE_AVAILABLE_TIME({ payload: schedule }) {
      yield* change(fetchOwn(AvailableTimeService.updateAvailableTime, schedule));
      Router.open('availabletime');
      showToast(get('SUCCESS_UPDATE_ITEM'));
    },
  }),
];
