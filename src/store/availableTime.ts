/*
 * Keeps an interpreter's weekly schedules, the form that edits one of them, and the results of
 * searching for free times for an order. An action passes the reducers first, where a new date or
 * time search clears its old list, and then a saga that calls AvailableTimeService and stores the
 * answer. Schedules are loaded and saved through ownRecords, which works on a flat shape with one
 * field per weekday; daysOf and weekOf convert to it and back. The date and time searches share
 * latestDates, so that start times are stored after the dates.
 */
import { withoutSeconds } from '@/core/clockTimes';
import { dayjs, dayOf } from '@/core/dates';
import { ApiEndpoints, type Id, pathSegment } from '@/core/http/endpoints';
import { toList } from '@/core/serverValues';
import { persistedList, StorageKeys } from '@/core/storage';
import { formatAvailableSlots, type TimeWindow } from '@/core/timeSlots';
import type { AvailabilityRecord } from '@/core/weeklySchedules';
import {
  authorised,
  payloadAction,
  defineModule,
  interpretersOnly,
  requireList,
  fetchWithSpinner,
  type Reducers,
  parsed,
  plainAction,
  put,
  ignoreErrors,
  recordsIn,
  retryWrite,
  set,
  alertErrors,
} from './kit';
import { type Edit, ownRecords } from './ownRecords';

/**
 * The same stored list serves AvailableTimeStorage and ownRecords, so both see one copy on the
 * device.
 */
const stored = persistedList<AvailabilityRecord>(StorageKeys.AVAILABLE_TIME_KEY);

/** The interpreter's weekly schedules, stored on the device after each load. */
export const AvailableTimeStorage = {
  setAvailableTime: stored.set,
  getAvailableTime: stored.get,
  clearAvailableTime: stored.clear,
};

type Row = { start_time: string; end_time: string; booking_types: string[] };
/**
 * A day can keep its rows while it isn't active; scheduleBody leaves such a day out of the
 * request.
 */
type Day = { active: boolean; day_schedule: Row[] };

/**
 * These names are also the keys of translatorSchedule in the server's records, so a changed
 * spelling would make formWith miss that day.
 */
const weekdays = [
  'Monday',
  'Tuesday',
  'Wednesday',
  'Thursday',
  'Friday',
  'Saturday',
  'Sunday',
] as const;

type DayName = (typeof weekdays)[number];

/**
 * The form holds all seven days, even empty ones, whereas a request body may lack some.
 */
export type Week = Record<DayName, Day>;

export type ScheduleForm = { translatorSchedule: Week; start_date: string; end_date: string };

/** The body of a request to save a schedule. It contains only the days that have hours. */
type ScheduleBody = Omit<ScheduleForm, 'translatorSchedule'> & {
  translatorSchedule: Partial<Week>;
};

type ScheduleChange = { id: Id; data: ScheduleBody };

/**
 * Every empty form shares this object and the days in it. Replace a day instead of writing into
 * it, or the change shows up in later empty forms.
 */
export const freshForm = Object.fromEntries(
  weekdays.map((day) => [day, { active: false, day_schedule: [] }]),
) as unknown as Week;
/**
 * The same object under a second name, not a copy.
 */
export const clearForm = freshForm;

/** An empty row of hours for a day in the form. */
export const daySchedule: Row = { start_time: '', end_time: '', booking_types: [] };

/** A function instead of a constant, because "today" changes while the app stays open. */
const emptyForm = (): ScheduleForm => ({
  translatorSchedule: freshForm,
  start_date: dayOf(),
  end_date: dayOf(dayjs().add(1, 'day')),
});

/** Fills the form with a schedule. The form shows hours without seconds. */
const formWith = (form: ScheduleForm, schedule: AvailabilityRecord): ScheduleForm => {
  const { translatorSchedule: week, start_date, end_date } = schedule;
  const days = weekdays.map((name) => {
    const day = week[name];
    // A day without a list of hours in the schedule keeps what the given form holds. With an empty
    // form that is an inactive day without rows.
    if (!day?.day_schedule) return [name, form.translatorSchedule[name]];
    // The rows of an inactive day are taken over untouched, seconds included.
    if (!day.active) return [name, { ...day, active: false }];
    const day_schedule = day.day_schedule.map((row) => ({
      ...row,
      start_time: withoutSeconds(row.start_time),
      end_time: withoutSeconds(row.end_time),
    }));
    return [name, { ...day, day_schedule }];
  });
  // Only the week and the period enter the form. The schedule's id is kept beside it, in
  // editableId.
  return { translatorSchedule: Object.fromEntries(days), start_date, end_date };
};

/** Converts the form to the body of a request: only the ticked days that have hours. */
export const scheduleBody = ({ translatorSchedule, ...period }: ScheduleForm): ScheduleBody => ({
  ...period,
  translatorSchedule: Object.fromEntries(
    Object.entries(translatorSchedule)
      .filter(([, { active, day_schedule }]) => active && day_schedule.length > 0)
      .map(([name, day]) => {
        // Remove the seconds, which are still there on days that weren't ticked when the form was
        // filled.
        const day_schedule = day.day_schedule.map((slot) => ({
          ...slot,
          start_time: withoutSeconds(slot.start_time),
          end_time: withoutSeconds(slot.end_time),
        }));
        return [name, { ...day, day_schedule }];
      }),
  ),
});

/** What the customer has chosen in the order form. Level ids are a list, or text with commas. */
export type AvailabilityQuery = {
  booking_type: string;
  from_language_id: Id;
  translator_level_ids?: Id[] | string;
};

type ProbabilityRequest = Record<string, unknown>;

const schedules = ApiEndpoints.translatorAvailableTime;

/** Makes sure that the lists are arrays, whatever the server sends when they are empty. */
const normalizeWeek = (week: AvailabilityRecord['translatorSchedule'] | null) => {
  // The rows need the same treatment as the days, because each has a list of its own in
  // booking_types.
  const normalize = (row: Row) => ({ ...row, booking_types: toList(row.booking_types) });
  // A missing week gives an empty object, and a day without day_schedule passes through as it
  // came.
  const days = Object.entries(week ?? {}).map(([name, day]) => [
    name,
    day?.day_schedule ? { ...day, day_schedule: toList(day.day_schedule).map(normalize) } : day,
  ]);
  return Object.fromEntries(days);
};

export const AvailableTimeService = {
  async getAvailabeTime() {
    const { data } = await authorised.get(`${schedules}?formatter=daily&include=days`);
    const records = recordsIn<AvailabilityRecord>(data?.translator_weekly_schedules);
    return records.map((schedule) => ({
      ...schedule,
      translatorSchedule: normalizeWeek(schedule.translatorSchedule),
    }));
  },

  addAvailableTime: parsed((body: ScheduleBody) =>
    authorised.post(`${schedules}?formatter=daily`, body),
  ),

  updateAvailableTime: parsed(({ id, data }: ScheduleChange) =>
    retryWrite(() => authorised.put(`${schedules}/${pathSegment(id)}?formatter=daily`, data)),
  ),

  deleteAvailableTime: parsed((id: Id) => authorised.delete(`${schedules}/${pathSegment(id)}`)),

  async getTranslatorAvailabeDates(search: AvailabilityQuery) {
    // A list in a template string is joined with commas, so [1, 2] is sent as "1,2", just like
    // text that already has them. The default keeps the word "undefined" out of the query when no
    // level was chosen.
    const { booking_type, from_language_id, translator_level_ids = '' } = search;
    const query = `booking_type=${booking_type}&from_language_id=${from_language_id}`;
    const path = ApiEndpoints.translatorAvailableDates;
    const { data } = await authorised.get(
      `${path}?${query}&translator_level_ids=${translator_level_ids}`,
    );
    return { dates: requireList<string>(data?.dates) };
  },

  async getTranslatorAvailabeTimeSlots(search: AvailabilityQuery & { date: string }) {
    const { booking_type, from_language_id, date, translator_level_ids = '' } = search;
    const query = `booking_type=${booking_type}&from_language_id=${from_language_id}&date=${date}`;
    const path = ApiEndpoints.translatorAvailableDatesTimeSlots;
    const { data } = await authorised.get(
      `${path}?${query}&translator_level_ids=${translator_level_ids}`,
    );
    // These are still plain time windows; the saga turns them into the texts that the state holds.
    return { timeslots: recordsIn<TimeWindow>(data?.timeslots) };
  },

  getBookingAssignmentPrbabilty: parsed(
    (
      request: ProbabilityRequest,
    ): Promise<{ data: { assignment_probabilities: Record<string, number> } }> =>
      authorised.post(ApiEndpoints.assignmentProbabilities, request),
  ),
};

type State = {
  /** A schedule is being created, changed or deleted. */
  loading: boolean;
  /**
   * Switched by ownRecords, through the action given to it as setFetching.
   */
  isFetching: boolean;
  /** The interpreter's weekly schedules. */
  data: AvailabilityRecord[];
  /** The form edits an existing schedule. */
  isEditable: boolean;
  /**
   * An empty string while the form is for a new schedule.
   */
  editableId: Id;
  scheduleForm: ScheduleForm;
  /**
   * Results for the order form: days with a free interpreter, start times on one day, and the
   * chances of finding an interpreter by day.
   */
  dates: string[];
  timeSlots: ReturnType<typeof formatAvailableSlots>;
  assignmentProbabilities: Record<string, number>;
  /**
   * One flag for all three searches: dates, start times and probabilities.
   */
  slotsLoadging: boolean;
};

/**
 * Used for the initial state and for the reset, which therefore also turns the spinner off. The
 * lists are shared between the two, so reducers must replace them and not add to them.
 */
const noSlots = { dates: [], timeSlots: [], assignmentProbabilities: {}, slotsLoadging: false };

/**
 * The form's dates are computed once, when the module loads. Resetting the form computes them
 * again from the current day.
 */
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
  // An action carries its value in `payload` or in `data`. For `data`, the matching `set` in the
  // reducers names that field as its second argument, so the two have to change together.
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
  // Clear the results of the previous search while a new one runs.
  TRANSLATOR_AVAILABLE_GET_DATES: (times) => void (times.dates = []),
  // Reducers run before the saga receives the action, so the old times are gone before the request
  // starts and don't come back if it fails. `void` keeps the arrow function from returning the
  // assigned list.
  TRANSLATOR_AVAILABLE_GET_TIMESLOTS: (times) => void (times.timeSlots = []),
  TRANSLATOR_AVAILABLE_SET_DATES: (times, { data }) => {
    times.dates = data;
    // The start times belong to a day chosen from the previous dates, so they go with them.
    times.timeSlots = [];
  },
  TRANSLATOR_AVAILABLE_SET_TIMESLOTS: set('timeSlots', 'data'),
  BOOKING_SET_ASSIGNMENT_PROBABILITY: set('assignmentProbabilities', 'data'),
  TRANSLATOR_AVAILABLE_RESET_TIMESLOTS: (times) => void Object.assign(times, noSlots),
};

/**
 * The last search for dates, which searches for start times wait for. It begins resolved, so that
 * nothing is held up before the first one.
 */
let latestDates: Promise<unknown> = Promise.resolve();

const getDates = (search: AvailabilityQuery) => {
  const dates = AvailableTimeService.getTranslatorAvailabeDates(search);
  // The copy that others wait for swallows a failure, so a failed search for dates doesn't also
  // fail the start times. The caller gets the original promise and still learns of the failure.
  latestDates = dates.catch(() => {});
  return dates;
};

/**
 * Returns the start times only after the dates have loaded: storing new dates clears the start
 * times.
 */
const getTimeSlotsAfterDates = async (search: AvailabilityQuery & { date: string }) => {
  const timeSlots = await AvailableTimeService.getTranslatorAvailabeTimeSlots(search);
  // Read only after the times have arrived, so a search for dates that began in the meantime is
  // waited for too. If the times take 20 ms and the dates 100 ms, the times are returned after 100
  // ms.
  await latestDates;
  return timeSlots;
};

/** Searches for free times, and shows the spinner of the order form meanwhile. */
const searchWithSpinner = <Query, Data>(request: (search: Query) => Promise<Data>, search: Query) =>
  fetchWithSpinner('TRANSLATOR_AVAILABLE_LOAD_TIMESLOTS', request, search);

/**
 * A day that isn't part of the body is null here instead of missing, so all seven fields exist.
 */
type Days = Pick<ScheduleForm, 'start_date' | 'end_date'> & Record<DayName, Day | null>;

/** Each day is a field of its own, so that changes of different days can be merged. */
const daysOf = ({ translatorSchedule: week, ...period }: ScheduleBody) =>
  ({
    ...period,
    ...Object.fromEntries(weekdays.map((name) => [name, week[name] ?? null])),
  }) as Days;

/**
 * Undoes daysOf: a Monday with hours and six null days become a week with only Monday. Everything
 * except the two dates is taken for a day, so the input must not carry other fields such as an id.
 */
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
  },
  requests: {
    load: AvailableTimeService.getAvailabeTime,
    // The flat shape stays between ownRecords and these conversions; the server gets a nested
    // week.
    add: (days) => AvailableTimeService.addAvailableTime(weekOf(days)),
    change: (id, days) => AvailableTimeService.updateAvailableTime({ id, data: weekOf(days) }),
    remove: AvailableTimeService.deleteAvailableTime,
  },
  storage: stored,
  // Gives a stored record the shape that a submitted form has. An active Monday from 08:00:00 to
  // 12:00:00 becomes 08:00 to 12:00, and days that are inactive, empty or absent become null.
  // Starting from an empty form keeps the user's current input out of it.
  toBody: (schedule) => daysOf(scheduleBody(formWith(emptyForm(), schedule))),
  toRecord: weekOf,
  identity: ['start_date', 'end_date'],
});

/**
 * Loading and searching go through ignoreErrors, saving and deleting through alertErrors: a
 * rejected schedule has to be explained to the user, while a failed search for dates or times
 * leaves an empty list.
 */
const sagas = [
  ...ignoreErrors({
    AVAILABLETIME_GET_AVAILABLE_TIME: interpretersOnly(load),

    *TRANSLATOR_AVAILABLE_GET_DATES({ payload: search }) {
      const { dates } = yield* searchWithSpinner(getDates, search);
      yield put({ type: 'TRANSLATOR_AVAILABLE_SET_DATES', data: dates });
    },

    *TRANSLATOR_AVAILABLE_GET_TIMESLOTS({ payload: search }) {
      // Waits for the dates as well, so the spinner request covers both answers.
      const { timeslots } = yield* searchWithSpinner(getTimeSlotsAfterDates, search);
      // Format the times here, not in the reducer: their texts depend on the language in the store,
      // which reducers can't read.
      const data = formatAvailableSlots(timeslots);
      yield put({ type: 'TRANSLATOR_AVAILABLE_SET_TIMESLOTS', data });
    },

    *BOOKING_GET_ASSIGNMENT_PROBABILITY({ payload: search }) {
      // This request hands back the response with its `data` still around the result, unlike the
      // two searches above, which unpack it themselves.
      const { data } = yield* searchWithSpinner(
        AvailableTimeService.getBookingAssignmentPrbabilty,
        search,
      );
      yield put({
        type: 'BOOKING_SET_ASSIGNMENT_PROBABILITY',
        data: data.assignment_probabilities,
      });
    },
  }),

  ...alertErrors({
    AVAILABLETIME_ADD_AVAILABLE_TIME: ({ payload, formId }) =>
      add({ payload: daysOf(payload), formId }),
    // Only the edited body is flattened here. `shown` stays a full record, which ownRecords can
    // convert with toBody.
    AVAILABLETIME_UPDATE_AVAILABLE_TIME: ({ payload: { shown, data }, formId }) =>
      change({ payload: { shown, data: daysOf(data) }, formId }),
    *AVAILABLETIME_DELETE_AVAILABLE_TIME(action) {
      yield* remove(action);
      // Reached only when `remove` returns. If it throws, the search results stay as they were.
      yield put({ type: 'TRANSLATOR_AVAILABLE_RESET_TIMESLOTS' });
    },
  }),
];

/**
 * The name is the key of this state in the store and has to match the one declared in RootState.
 */
export const availableTime = defineModule({
  name: 'availableTime',
  state,
  actions,
  reducers,
  sagas,
});
