import { formatAvailableSlots } from '@/core/timeSlots';
import { fetchWithSpinner, ignoreErrors, put } from '../kit';
import { AvailableTimeService, type AvailabilityQuery } from './service';

let latestDates: Promise<unknown> = Promise.resolve();

const getDates = (search: AvailabilityQuery) => {
  const dates = AvailableTimeService.getTranslatorAvailabeDates(search);
  latestDates = dates.catch(() => {});
  return dates;
};

/**
 * Returns the start times only after the available dates have arrived: storing the dates clears the
 * start times.
 */
const getTimeSlotsAfterDates = async (search: AvailabilityQuery & { date: string }) => {
  const timeSlots = await AvailableTimeService.getTranslatorAvailabeTimeSlots(search);
  await latestDates;
  return timeSlots;
};

const searchWithSpinner = <Query, Data>(request: (search: Query) => Promise<Data>, search: Query) =>
  fetchWithSpinner('TRANSLATOR_AVAILABLE_LOAD_TIMESLOTS', request, search);

export const searchSagas = ignoreErrors({
  *TRANSLATOR_AVAILABLE_GET_DATES({ payload: search }) {
    const { dates } = yield* searchWithSpinner(getDates, search);
    yield put({ type: 'TRANSLATOR_AVAILABLE_SET_DATES', data: dates });
  },

  *TRANSLATOR_AVAILABLE_GET_TIMESLOTS({ payload: search }) {
    const { timeslots } = yield* searchWithSpinner(getTimeSlotsAfterDates, search);
    // Reducers can't read the language, on which the texts of the times depend: format them here.
    const data = formatAvailableSlots(timeslots);
    yield put({ type: 'TRANSLATOR_AVAILABLE_SET_TIMESLOTS', data });
  },

  *BOOKING_GET_ASSIGNMENT_PROBABILITY({ payload: search }) {
    const { data } = yield* searchWithSpinner(
      AvailableTimeService.getBookingAssignmentPrbabilty,
      search,
    );
    yield put({
      type: 'BOOKING_SET_ASSIGNMENT_PROBABILITY',
      data: data.assignment_probabilities,
    });
  },
});
