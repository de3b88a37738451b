import type { Action } from '@/core/appStore';
import type { formatAvailableSlots } from '@/core/sharedHelpers';
import type { AvailabilityRecord } from '@/core/sharedHelpers/availability';
import { defineModule, type Mutations } from '../kit';
import { AvailableTimeStorage } from './availableTimeStorage';
import {
  clearForm,
  emptyForm,
  formWith,
  type ScheduleBody,
  type ScheduleForm,
} from './scheduleForm';
import type { ProbabilityRequest, Wish } from './service';
import { sagas } from './workers';

export { clearForm, daySchedule, freshForm } from './scheduleForm';

type Id = number | string;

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
  scheduleForm: emptyForm,
};

const actions = {
  getAvailableTime: (): Action => ({ type: 'AVAILABLETIME_GET_AVAILABLE_TIME' }),
  addAvailableTime: (payload: ScheduleBody): Action => ({
    type: 'AVAILABLETIME_ADD_AVAILABLE_TIME',
    payload,
  }),
  updateAvailableTime: (payload: { id: Id; data: ScheduleBody }): Action => ({
    type: 'AVAILABLETIME_UPDATE_AVAILABLE_TIME',
    payload,
  }),
  deleteAvailableTime: (payload: Id): Action => ({
    type: 'AVAILABLETIME_DELETE_AVAILABLE_TIME',
    payload,
  }),
  resetScheduleForm: (): Action => ({ type: 'AVAILABLETIME_RESET_SCHEDULE_FORM' }),
  setScheduleForm: (payload: AvailabilityRecord): Action => ({
    type: 'AVAILABLETIME_ADD_TIME_IN_SCHEDULE_FORM',
    payload,
  }),
  getTranslatorAvailableDates: (payload: Wish): Action => ({
    type: 'TRANSLATOR_AVAILABLE_GET_DATES',
    payload,
  }),
  getTranslatorAvailableTimeSlots: (payload: Wish & { date: string }): Action => ({
    type: 'TRANSLATOR_AVAILABLE_GET_TIMESLOTS',
    payload,
  }),
  resetDateTimeSlots: (): Action => ({ type: 'TRANSLATOR_AVAILABLE_RESET_TIMESLOTS' }),
  getAssignmentProbabilties: (payload: ProbabilityRequest): Action => ({
    type: 'BOOKING_GET_ASSIGNMENT_PROBABILITY',
    payload,
  }),
};

const mutations: Mutations<State> = {
  AVAILABLETIME_SET_LOADING: (times, { payload }) => {
    times.loading = payload;
  },
  AVAILABLETIME_SET_IS_FETCHING: (times, { payload }) => {
    times.isFetching = payload;
  },
  AVAILABLETIME_SET_DATA: (times, { data }) => {
    times.data = data;
    AvailableTimeStorage.setAvailableTime(data);
  },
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
    times.scheduleForm = { ...emptyForm, translatorSchedule: clearForm };
    times.editableId = '';
    times.isEditable = false;
  },

  TRANSLATOR_AVAILABLE_LOAD_TIMESLOTS: (times, { payload }) => {
    times.slotsLoadging = payload;
  },
  TRANSLATOR_AVAILABLE_SET_DATES: (times, { data }) => {
    times.dates = data;
    times.timeSlots = [];
  },
  TRANSLATOR_AVAILABLE_SET_TIMESLOTS: (times, { data }) => {
    times.timeSlots = data;
  },
  BOOKING_SET_ASSIGNMENT_PROBABILITY: (times, { data }) => {
    times.assignmentProbabilities = data;
  },
  TRANSLATOR_AVAILABLE_RESET_TIMESLOTS: (times) => void Object.assign(times, noSlots),
};

export const module = defineModule({ name: 'availableTime', state, actions, mutations, sagas });
