import { Router } from '@/core/router';
import { formatAvailableSlots } from '@/core/sharedHelpers';
import { put } from '../kit';
import { editing } from '../kit/editing';
import { quiet, warning } from '../kit/endings';
import { interpretersOnly } from '../kit/interpretersOnly';
import { loading } from '../kit/loading';
import { AvailableTimeStorage } from './availableTimeStorage';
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
  loading('TRANSLATOR_AVAILABLE_LOAD_TIMESLOTS', request, wish);

const change = editing('AVAILABLETIME_SET_LOADING', 'AVAILABLETIME_GET_AVAILABLE_TIME');
const remove = change(AvailableTimeService.deleteAvailableTime, 'SUCCESS_DELETE_ITEM');
const showSchedules = () => Router.open('availabletime');

export const sagas = [
  ...quiet({
    AVAILABLETIME_GET_AVAILABLE_TIME: interpretersOnly(function* () {
      const { getAvailabeTime } = AvailableTimeService;
      const answer = yield* loading('AVAILABLETIME_SET_IS_FETCHING', getAvailabeTime);
      const data = answer.translator_weekly_schedules;
      AvailableTimeStorage.setAvailableTime(data);
      yield put({ type: 'AVAILABLETIME_SET_DATA', data });
      yield put({ type: 'CALENDAR_SET_AVAILABLETIME_TO_CALENDAR' });
    }),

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
    AVAILABLETIME_ADD_AVAILABLE_TIME: change(
      AvailableTimeService.addAvailableTime,
      'SUCCESS_CREATE_ITEM',
      showSchedules,
    ),
    AVAILABLETIME_UPDATE_AVAILABLE_TIME: change(
      AvailableTimeService.updateAvailableTime,
      'SUCCESS_UPDATE_ITEM',
      showSchedules,
    ),
    *AVAILABLETIME_DELETE_AVAILABLE_TIME(action) {
      yield* remove(action);
      yield put({ type: 'TRANSLATOR_AVAILABLE_RESET_TIMESLOTS' });
    },
  }),
];
