import type { BookingTypeCode } from '@/core/constants';
import { dayjs } from '@/core/dates';
import type { BookingOrder } from '@/store/bookings/forms';
import type { TimeSlot } from '@/store/bookings/records';
import type { Language } from '@/store/languages/service';
import type { Person } from '@/store/translators';
import type { FormRecord } from '../parts/formRecord';
import { genders, type Duration, type LevelChoice, type Option } from '../parts/options';
import { clockOf, dayOf, laterBy } from '../parts/times';
import { hasDays, newSeries, type Series } from './series';

/** Which form it is: they ask for different things, and go different ways after their confirmation. */
export type Kind = 'normal' | 'immediate' | 'colleague' | 'multiple' | 'recurring';

/** What a new order takes over from an earlier booking. */
export type Prefills = {
  language?: Language;
  dueDate?: string;
  startTime?: string | Date;
  endTime?: string | Date;
  type?: BookingTypeCode;
  gender?: string;
  translatorLevels?: LevelChoice[];
  specificTranslators?: Person[];
  specificCourse?: Option[];
  /** The confirmation takes further ones. */
  [field: string]: unknown;
};

export type OrderFields = {
  /** Null until it is chosen. */
  kind: Kind | null;
  /** Of several bookings: one interpreter takes them all. */
  isSameTranslator: boolean;
  /** Of a colleague's booking: an emergency is for now. */
  classification: 'normal' | 'emergency';
  selectedCustomers: Person | null;

  selectedLanguage: Language | null;
  type: BookingTypeCode;

  /** "YYYY-MM-DD" and "HH:mm"; until somebody chooses them they go with the clock. */
  selectedDueDate: string;
  selectedDueTime: string;
  selectedEndTime: string;
  isTimeChosen: boolean;
  /** How long an immediate booking takes. */
  selectedDuration: Duration | null;

  showSuggestedTimes: boolean;
  time_slots: TimeSlot[];

  showMoreChoices: boolean;
  /** Genders and levels; null until the customer chooses, which leaves the usual ones. */
  selectedTranslatorLevels: LevelChoice[] | null;
  usualLevels: LevelChoice[];
  selectedTranslators: Person[];
  selectedCourse: Option[];
  selectedCountries: Option<string>[];
  /** 1 asks for somebody from there alone. */
  countries_required: 0 | 1;

  series: Series;
  excludedRecurringDates: string[];

  /** Somebody tried to send it: what is missing is said from then on. */
  wasTried: boolean;
  /** As it went to its confirmation last. */
  sent: BookingOrder | null;
  /** Where the confirmation leaves what was entered there: whoever comes back to it finds it again. */
  written: Written;
};

export type Written = { fields?: Record<string, unknown> };

export type OrderFormRecord = FormRecord<OrderFields>;

type Times = Pick<OrderFields, 'selectedDueDate' | 'selectedDueTime' | 'selectedEndTime'>;

const HOUR = 60;

/** What is left for the confirmation, in minutes: a start that has passed by then is refused. */
const HEADWAY = 5;

/** As soon as can be, at a time that people say. */
const timesNow = (): Times => {
  const soon = dayjs().add(2 * HEADWAY - 1, 'minutes');
  const start = soon.subtract(soon.minute() % HEADWAY, 'minutes');
  return {
    selectedDueDate: dayOf(start),
    selectedDueTime: clockOf(start),
    selectedEndTime: laterBy(HOUR, clockOf(start)),
  };
};

/** From when on a series can begin: minutes before midnight, the time that nobody chose is tomorrow's. */
const firstDay = (isTimeChosen: boolean) => (isTimeChosen ? dayOf() : timesNow().selectedDueDate);

const timesOf = ({ dueDate, startTime, endTime }: Prefills): Times => {
  const now = timesNow();
  const selectedDueTime = startTime ? clockOf(startTime) : now.selectedDueTime;
  return {
    selectedDueDate: dueDate ?? now.selectedDueDate,
    selectedDueTime,
    selectedEndTime: endTime ? clockOf(endTime) : laterBy(HOUR, selectedDueTime),
  };
};

export const newOrder = (kind: Kind | null, prefills: Prefills = {}): OrderFields => {
  const { dueDate, startTime, endTime, translatorLevels = [], specificTranslators = [] } = prefills;
  const isTimeChosen = !!(dueDate || startTime || endTime);
  return {
    kind,
    isSameTranslator: false,
    classification: 'normal',
    selectedCustomers: null,
    selectedLanguage: prefills.language ?? null,
    type: prefills.type ?? 'phone',
    ...timesOf(prefills),
    isTimeChosen,
    selectedDuration: null,
    showSuggestedTimes: false,
    time_slots: [],
    showMoreChoices: translatorLevels.length > 0 || specificTranslators.length > 0,
    selectedTranslatorLevels: null,
    usualLevels: [],
    selectedTranslators: specificTranslators,
    selectedCourse: prefills.specificCourse ?? [],
    selectedCountries: [],
    countries_required: 0,
    series: newSeries(firstDay(isTimeChosen)),
    excludedRecurringDates: [],
    wasTried: false,
    sent: null,
    written: {},
  };
};

/** Keeps a form that is left open from lying in the past: times that nobody chose, and a series' first day. */
export const keepUp = (form: OrderFormRecord) => {
  const { isTimeChosen, selectedDueTime, selectedDueDate, series } = form.get();
  const now = timesNow();
  const hasMoved =
    now.selectedDueTime !== selectedDueTime || now.selectedDueDate !== selectedDueDate;
  if (!isTimeChosen && hasMoved) form.set(now);
  const first = firstDay(isTimeChosen);
  const { startOnDate, endOnDate } = series;
  if (startOnDate < first)
    form.set({
      series: { ...series, startOnDate: first, endOnDate: endOnDate < first ? first : endOnDate },
    });
};

export const isImmediate = ({ kind, classification }: OrderFields) =>
  kind === 'immediate' || (kind === 'colleague' && classification === 'emergency');

/** The day on which it begins; a series says its first one among how it repeats. */
export const firstDayOf = ({ kind, series, selectedDueDate }: OrderFields) =>
  kind === 'recurring' ? series.startOnDate : selectedDueDate;

/** Whom the customer asks for: what was chosen, or else the usual. */
export const chosenLevels = ({ selectedTranslatorLevels, usualLevels }: OrderFields) =>
  selectedTranslatorLevels ?? usualLevels;

/**
 * The genders and levels that an order starts with: those of the booking that it is made after, and for
 * what that doesn't say the customer's own.
 */
export const usualLevels = (
  { gender, translatorLevels }: Prefills,
  levels: LevelChoice[],
  /** Ids of the customer's levels. */
  setting: readonly (number | string)[],
): LevelChoice[] => {
  const wanted = genders().filter(({ code }) => gender?.split(',').includes(code));
  return [
    ...(wanted.length ? wanted : genders()),
    ...(translatorLevels ?? levels.filter(({ id }) => setting.some((each) => Number(each) === id))),
  ];
};

export type Needed = 'customer' | 'language' | 'duration' | 'days';

/** What the order can't do without and doesn't have; date, time and type are never empty. */
export const missingIn = (fields: OrderFields): Needed[] => {
  const { kind, selectedCustomers, selectedLanguage, selectedDuration, series } = fields;
  const lacks: Record<Needed, boolean> = {
    customer: kind === 'colleague' && !selectedCustomers,
    language: !selectedLanguage,
    duration: isImmediate(fields) && !selectedDuration,
    days: kind === 'recurring' && !hasDays(series),
  };
  return (Object.keys(lacks) as Needed[]).filter((field) => lacks[field]);
};

/** Whether that is to be said beside its field. */
export const isMissed = (fields: OrderFields, field: Needed) =>
  fields.wasTried && missingIn(fields).includes(field);
