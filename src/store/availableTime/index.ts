import type { Id } from '@/core/http/endpoints';
import type { formatAvailableSlots } from '@/core/sharedHelpers';
import type { AvailabilityRecord } from '@/core/sharedHelpers/availability';
import { defineModule, type Mutations } from '../kit';
import { carrying, plain, set } from '../kit/shapes';
import { emptyForm, formWith, type ScheduleBody, type ScheduleForm } from './scheduleForm';
import type { ProbabilityRequest, Wish } from './service';
import { sagas } from './workers';

export { clearForm, daySchedule, freshForm } from './scheduleForm';

type State = {
  /** A schedule is being created, changed or deleted. */
  loading: boolean;
  isFetching: boolean;
  /** The interpreter's weekly schedules. */
  data: AvailabilityRecord[];
  /** The form holds a schedule that exists. */
  isEditable: boolean;
  editableId: Id;
  scheduleForm: ScheduleForm;
  /** For a customer's wish: days with a free interpreter, the starts on one of them, and the odds. */
  dates: string[];
  timeSlots: ReturnType<typeof formatAvailableSlots>;
  assignmentProbabilities: Record<string, number>;
  slotsLoadging: boolean;
};

const noSlots = { dates: [], timeSlots: [], assignmentProbabilities: {}, slotsLoadging: false };

const state: State = {
  ...noSlots,
  loading: false,
  isFetching: false,
  data: [],
  isEditable: false,
  editableId: '',
  scheduleForm: emptyForm(),
};

declare module '@/core/appStore' {
  interface Fields {
    AVAILABLETIME_ADD_AVAILABLE_TIME: { payload: ScheduleBody };
    AVAILABLETIME_UPDATE_AVAILABLE_TIME: { payload: { id: Id; data: ScheduleBody } };
    AVAILABLETIME_DELETE_AVAILABLE_TIME: { payload: Id };
    AVAILABLETIME_ADD_TIME_IN_SCHEDULE_FORM: { payload: AvailabilityRecord };
    TRANSLATOR_AVAILABLE_GET_DATES: { payload: Wish };
    TRANSLATOR_AVAILABLE_GET_TIMESLOTS: { payload: Wish & { date: string } };
    BOOKING_GET_ASSIGNMENT_PROBABILITY: { payload: ProbabilityRequest };
    AVAILABLETIME_SET_LOADING: { payload: boolean };
    AVAILABLETIME_SET_IS_FETCHING: { payload: boolean };
    AVAILABLETIME_SET_DATA: { data: State['data'] };
    TRANSLATOR_AVAILABLE_LOAD_TIMESLOTS: { payload: boolean };
    TRANSLATOR_AVAILABLE_SET_TIMESLOTS: { data: State['timeSlots'] };
    BOOKING_SET_ASSIGNMENT_PROBABILITY: { data: State['assignmentProbabilities'] };
    TRANSLATOR_AVAILABLE_SET_DATES: { data: string[] };
  }
}

const actions = {
  getAvailableTime: plain('AVAILABLETIME_GET_AVAILABLE_TIME'),
  addAvailableTime: carrying('AVAILABLETIME_ADD_AVAILABLE_TIME'),
  updateAvailableTime: carrying('AVAILABLETIME_UPDATE_AVAILABLE_TIME'),
  deleteAvailableTime: carrying('AVAILABLETIME_DELETE_AVAILABLE_TIME'),
  resetScheduleForm: plain('AVAILABLETIME_RESET_SCHEDULE_FORM'),
  setScheduleForm: carrying('AVAILABLETIME_ADD_TIME_IN_SCHEDULE_FORM'),
  getTranslatorAvailableDates: carrying('TRANSLATOR_AVAILABLE_GET_DATES'),
  getTranslatorAvailableTimeSlots: carrying('TRANSLATOR_AVAILABLE_GET_TIMESLOTS'),
  resetDateTimeSlots: plain('TRANSLATOR_AVAILABLE_RESET_TIMESLOTS'),
  getAssignmentProbabilties: carrying('BOOKING_GET_ASSIGNMENT_PROBABILITY'),
};

const mutations: Mutations<State> = {
  AVAILABLETIME_SET_LOADING: set('loading'),
  AVAILABLETIME_SET_IS_FETCHING: set('isFetching'),
  AVAILABLETIME_SET_DATA: set('data', 'data'),
  // The account is being left, and the next one must not see its times.
  BOOKING_RESET: (times) => {
    times.data = [];
  },

  AVAILABLETIME_ADD_TIME_IN_SCHEDULE_FORM: (times, { payload: schedule }) => {
    times.scheduleForm = formWith(times.scheduleForm, schedule);
    times.editableId = schedule.id;
    times.isEditable = true;
  },
  AVAILABLETIME_RESET_SCHEDULE_FORM: (times) => {
    times.scheduleForm = emptyForm();
    times.editableId = '';
    times.isEditable = false;
  },

  TRANSLATOR_AVAILABLE_LOAD_TIMESLOTS: set('slotsLoadging'),
  TRANSLATOR_AVAILABLE_SET_DATES: (times, { data }) => {
    times.dates = data;
    times.timeSlots = [];
  },
  TRANSLATOR_AVAILABLE_SET_TIMESLOTS: set('timeSlots', 'data'),
  BOOKING_SET_ASSIGNMENT_PROBABILITY: set('assignmentProbabilities', 'data'),
  TRANSLATOR_AVAILABLE_RESET_TIMESLOTS: (times) => void Object.assign(times, noSlots),
};

export const availableTime = defineModule({
  name: 'availableTime',
  state,
  actions,
  mutations,
  sagas,
});
