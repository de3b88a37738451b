import type { Id } from '@/core/http/endpoints';
import { formatAvailableSlots } from '@/core/timeSlots';
import type { AvailabilityRecord } from '@/core/weeklySchedules';
import {
  alertErrors,
  defineModule,
  ignoreErrors,
  interpretersOnly,
  payloadAction,
  plainAction,
  put,
  set,
  type Reducers,
} from '../kit';
import { ownRecords, type Edit } from '../ownRecords';
import {
  emptyForm,
  fillForm,
  scheduleBody,
  weekdays,
  type Day,
  type DayName,
  type ScheduleBody,
  type ScheduleForm,
} from './scheduleForm';
import { searchSagas } from './search';
import {
  AvailableTimeService,
  storedSchedules,
  type AvailabilityQuery,
  type ProbabilityRequest,
} from './service';

type State = {
  loading: boolean;
  isFetching: boolean;
  data: AvailabilityRecord[];
  isEditable: boolean;
  editableId: Id;
  scheduleForm: ScheduleForm;
  /** Days on which at least one suitable interpreter is free, for the order form. */
  dates: string[];
  /** Possible start times on the chosen day. */
  timeSlots: ReturnType<typeof formatAvailableSlots>;
  /** The chances of finding an interpreter, by day. */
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
  interface RootState {
    availableTime: State;
  }
  interface ActionFields {
    AVAILABLETIME_ADD_AVAILABLE_TIME: { payload: ScheduleBody };
    AVAILABLETIME_UPDATE_AVAILABLE_TIME: { payload: Edit<AvailabilityRecord, ScheduleBody> };
    AVAILABLETIME_DELETE_AVAILABLE_TIME: { payload: Id };
    AVAILABLETIME_ADD_TIME_IN_SCHEDULE_FORM: { payload: AvailabilityRecord };
    TRANSLATOR_AVAILABLE_GET_DATES: { payload: AvailabilityQuery };
    TRANSLATOR_AVAILABLE_GET_TIMESLOTS: { payload: AvailabilityQuery & { date: string } };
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
  getAvailableTime: plainAction('AVAILABLETIME_GET_AVAILABLE_TIME'),
  addAvailableTime: payloadAction('AVAILABLETIME_ADD_AVAILABLE_TIME'),
  updateAvailableTime: payloadAction('AVAILABLETIME_UPDATE_AVAILABLE_TIME'),
  deleteAvailableTime: payloadAction('AVAILABLETIME_DELETE_AVAILABLE_TIME'),
  resetScheduleForm: plainAction('AVAILABLETIME_RESET_SCHEDULE_FORM'),
  setScheduleForm: payloadAction('AVAILABLETIME_ADD_TIME_IN_SCHEDULE_FORM'),
  getTranslatorAvailableDates: payloadAction('TRANSLATOR_AVAILABLE_GET_DATES'),
  getTranslatorAvailableTimeSlots: payloadAction('TRANSLATOR_AVAILABLE_GET_TIMESLOTS'),
  resetDateTimeSlots: plainAction('TRANSLATOR_AVAILABLE_RESET_TIMESLOTS'),
  getAssignmentProbabilties: payloadAction('BOOKING_GET_ASSIGNMENT_PROBABILITY'),
};

const reducers: Reducers<State> = {
  AVAILABLETIME_SET_LOADING: set('loading'),
  AVAILABLETIME_SET_IS_FETCHING: set('isFetching'),
  AVAILABLETIME_SET_DATA: set('data', 'data'),

  AVAILABLETIME_ADD_TIME_IN_SCHEDULE_FORM: (times, { payload: schedule }) => {
    times.scheduleForm = fillForm(times.scheduleForm, schedule);
    times.editableId = schedule.id;
    times.isEditable = true;
  },
  AVAILABLETIME_RESET_SCHEDULE_FORM: (times) => {
    times.scheduleForm = emptyForm();
    times.editableId = '';
    times.isEditable = false;
  },

  TRANSLATOR_AVAILABLE_LOAD_TIMESLOTS: set('slotsLoadging'),
  // Clear the results of the previous search while a new one runs.
  TRANSLATOR_AVAILABLE_GET_DATES: (times) => void (times.dates = []),
  TRANSLATOR_AVAILABLE_GET_TIMESLOTS: (times) => void (times.timeSlots = []),
  TRANSLATOR_AVAILABLE_SET_DATES: (times, { data }) => {
    times.dates = data;
    times.timeSlots = [];
  },
  TRANSLATOR_AVAILABLE_SET_TIMESLOTS: set('timeSlots', 'data'),
  BOOKING_SET_ASSIGNMENT_PROBABILITY: set('assignmentProbabilities', 'data'),
  TRANSLATOR_AVAILABLE_RESET_TIMESLOTS: (times) => void Object.assign(times, noSlots),
};

type Days = Pick<ScheduleForm, 'start_date' | 'end_date'> & Record<DayName, Day | null>;

/** Makes each day a field of its own, so that changes of different days can be merged. */
const daysOf = ({ translatorSchedule: week, ...period }: ScheduleBody) =>
  ({
    ...period,
    ...Object.fromEntries(weekdays.map((name) => [name, week[name] ?? null])),
  }) as Days;

const weekOf = ({ start_date, end_date, ...days }: Days): ScheduleBody => ({
  start_date,
  end_date,
  translatorSchedule: Object.fromEntries(Object.entries(days).filter(([, day]) => day)),
});

const { load, add, change, remove } = ownRecords<AvailabilityRecord, Days>({
  actions: {
    load: 'AVAILABLETIME_GET_AVAILABLE_TIME',
    setData: 'AVAILABLETIME_SET_DATA',
    onChange: 'CALENDAR_SET_AVAILABLETIME_TO_CALENDAR',
    setLoading: 'AVAILABLETIME_SET_LOADING',
    setFetching: 'AVAILABLETIME_SET_IS_FETCHING',
    // The offers depend on when the interpreter works.
    reloadAfterEdit: 'BOOKING_GET_POTENTIAL_BOOKING',
  },
  requests: {
    load: AvailableTimeService.getAvailabeTime,
    add: (days) => AvailableTimeService.addAvailableTime(weekOf(days)),
    change: (id, days) => AvailableTimeService.updateAvailableTime({ id, data: weekOf(days) }),
    remove: AvailableTimeService.deleteAvailableTime,
  },
  storage: storedSchedules,
  toBody: (schedule) => daysOf(scheduleBody(fillForm(emptyForm(), schedule))),
  toRecord: weekOf,
  identity: ['start_date', 'end_date'],
});

const sagas = [
  ...searchSagas,
  ...ignoreErrors({ AVAILABLETIME_GET_AVAILABLE_TIME: interpretersOnly(load) }),
  ...alertErrors({
    AVAILABLETIME_ADD_AVAILABLE_TIME: ({ payload, formId }) =>
      add({ payload: daysOf(payload), formId }),
    AVAILABLETIME_UPDATE_AVAILABLE_TIME: ({ payload: { shown, data }, formId }) =>
      change({ payload: { shown, data: daysOf(data) }, formId }),
    *AVAILABLETIME_DELETE_AVAILABLE_TIME(action) {
      yield* remove(action);
      yield put({ type: 'TRANSLATOR_AVAILABLE_RESET_TIMESLOTS' });
    },
  }),
];

export const availableTime = defineModule({
  name: 'availableTime',
  state,
  actions,
  reducers,
  sagas,
});
