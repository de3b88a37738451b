import { createForm, type Option } from '@/components';
import { AppStore } from '@/core/appStore';
import { withSeconds } from '@/core/clockTimes';
import { getInfo } from '@/core/config';
import type { BookingTypeCode } from '@/core/constants';
import { dayjs, clockOf, dayOf, momentAt } from '@/core/dates';
import type { BookingOrder } from '@/store/bookings/forms';
import type { NotificationType, StoredFile } from '@/store/bookings/records';
import type { Language } from '@/store/languages/service';
import type { Person } from '@/store/translators';
import { genders, type InterpreterPreferences, requiredGender } from '../parts/levels';
import {
  targetLanguageId,
  emptyOrder,
  trueKeys,
  type OrderFields,
  type OrderForm,
} from '../parts/order';
import { entryOf } from '../parts/entries';
import { durationUntil, alternativeTimes } from '../parts/orderTimes';
import { recipientFieldsOf } from '../parts/recipients';
import { hasDays, newSeries, toSeriesRequest, type Series } from './series';

/** The kinds of orders. Each has its own fields and its own request. */
export type Kind = 'normal' | 'immediate' | 'colleague' | 'multiple' | 'recurring';

export type NewOrderFields = OrderFields & {
  /** Null until the customer selects a kind of order. */
  kind: Kind | null;
  /** For `multiple`: one interpreter takes all bookings. */
  isSameTranslator: boolean;
  /** For `colleague`: "emergency" orders an immediate booking. */
  classification: 'normal' | 'emergency';
  /**
   * The duration for the other `classification`. It is restored when the customer switches back.
   */
  otherDuration: number;
  selectedCustomers: Person | null;

  /**
   * Whether the customer has chosen the day or the time. Until then, `refreshDefaultTimes` updates
   * them. Choosing a time also fixes the day.
   */
  isDayChosen: boolean;
  isTimeChosen: boolean;
  showSuggestedTimes: boolean;
  showMoreChoices: boolean;

  series: Series;
  excludedRecurringDates: string[];

  /** The order as it was last sent to the confirmation. */
  sent: BookingOrder | null;
};

export type NewOrderForm = OrderForm<NewOrderFields>;

/** The values that a new order can copy from an earlier booking. */
export type Prefills = {
  language?: Language;
  dueDate?: string;
  startTime?: string | Date;
  endTime?: string | Date;
  /** In minutes. Only needed if `startTime` and `endTime` don't determine it. */
  duration?: number;
  type?: BookingTypeCode;
  gender?: string;
  translatorLevels?: { id: number }[];
  specificTranslators?: Person[];
  specificCourse?: Option[];
  address?: string | null;
  city?: string | null;
  instructions?: string | null;
  bookerName?: string | null;
  reference?: string | null;
  staffName?: string | null;
  confirmation?: NotificationType[] | null;
  files?: StoredFile[];
};

const HOUR = 60;

/** Minutes that the customer has to confirm the order: the server rejects a start in the past. */
const TIME_TO_CONFIRM = 5;
const ROUNDING = 5;

/** The default start: the earliest possible one, rounded to five minutes. */
const earliestStart = () => {
  const latest = dayjs().add(TIME_TO_CONFIRM + ROUNDING - 1, 'minutes');
  const start = latest.subtract(latest.minute() % ROUNDING, 'minutes');
  return { dueDate: dayOf(start), startTime: clockOf(start) };
};

const timesOf = ({ dueDate, startTime, endTime, duration }: Prefills) => {
  const earliest = earliestStart();
  const isTimeChosen = !!(startTime || endTime);
  const start = startTime ? clockOf(startTime) : earliest.startTime;
  const until = (end: string) => durationUntil(end, { startTime: start, duration: 0 });
  return {
    dueDate: dueDate ?? earliest.dueDate,
    startTime: start,
    duration: duration ?? (endTime ? until(clockOf(endTime)) : HOUR),
    isDayChosen: isTimeChosen || !!dueDate,
    isTimeChosen,
  };
};

/**
 * The preferences until the customer selects others: either gender, and the levels from their
 * profile.
 */
const defaultPreferences = (): InterpreterPreferences => {
  if (!getInfo('BOOK_SPECIFIC_LEVEL')) return { genders: [], levelIds: [] };
  const { user, translators } = AppStore.getState();
  const setting: (number | string)[] =
    user.userDetails?.customer_data?.translator_levels_setting ?? [];
  const ids = setting.map(Number);
  const offered = translators.translatorLevels;
  return {
    genders: genders().map(({ code }) => code),
    levelIds: offered.length ? ids.filter((id) => offered.some((level) => level.id === id)) : ids,
  };
};

export const preferencesOf = ({ preferences }: OrderFields): InterpreterPreferences =>
  preferences ?? defaultPreferences();

/**
 * Gender and levels of the copied booking. If the booking lacks one of them, the default is used.
 */
export const copiedPreferences = ({
  gender,
  translatorLevels,
}: Prefills): InterpreterPreferences | null => {
  if (!gender && !translatorLevels) return null;
  const defaults = defaultPreferences();
  const codes = gender?.split(',') ?? [];
  const named = genders().flatMap(({ code }) => (codes.includes(code) ? code : []));
  return {
    genders: named.length ? named : defaults.genders,
    levelIds: translatorLevels?.map(({ id }) => id) ?? defaults.levelIds,
  };
};

export const newOrder = (kind: Kind | null, prefills: Prefills = {}): NewOrderFields => {
  const { translatorLevels = [], specificTranslators = [], confirmation } = prefills;
  const times = timesOf(prefills);
  return {
    ...emptyOrder,
    kind,
    isSameTranslator: false,
    classification: 'normal',
    otherDuration: 0,
    selectedCustomers: null,
    languageId: prefills.language?.id ?? null,
    type: prefills.type ?? 'phone',
    ...times,
    ...(kind === 'immediate' && { duration: 0 }),
    showSuggestedTimes: false,
    showMoreChoices: translatorLevels.length > 0 || specificTranslators.length > 0,
    preferences: copiedPreferences(prefills),
    specificTranslators,
    specificCourse: prefills.specificCourse ?? [],
    address: prefills.address ?? '',
    city: prefills.city ?? '',
    instructions: entryOf('instructions', prefills.instructions),
    bookerName: entryOf('booker_name', prefills.bookerName),
    reference: entryOf('reference', prefills.reference),
    staffName: entryOf('staff_name', prefills.staffName),
    messageAttachments: prefills.files ?? [],
    ...recipientFieldsOf(confirmation ?? []),
    series: newSeries(times.dueDate),
    excludedRecurringDates: [],
    sent: null,
  };
};

export const isImmediate = ({ kind, classification }: NewOrderFields) =>
  kind === 'immediate' || (kind === 'colleague' && classification === 'emergency');

/** Required fields without a value. Date, time and type always have one. */
const missingIn = (fields: NewOrderFields): string[] => {
  const { kind, selectedCustomers, languageId, duration, series } = fields;
  const isMissing = {
    selectedCustomers: kind === 'colleague' && !selectedCustomers,
    languageId: languageId === null,
    duration: isImmediate(fields) && !duration,
    series: kind === 'recurring' && !hasDays(series),
  };
  return trueKeys(isMissing);
};

export const createOrderForm = (fields: NewOrderFields): NewOrderForm =>
  createForm(fields, { missingIn });

/** Changes the date. If a series would end before it, moves the end of the series as well. */
export const withDate = (dueDate: string, { series }: NewOrderFields) => ({
  dueDate,
  series: series.endOnDate < dueDate ? { ...series, endOnDate: dueDate } : series,
});

export const withClassification = (
  classification: NewOrderFields['classification'],
  fields: NewOrderFields,
): Partial<NewOrderFields> =>
  classification === fields.classification
    ? {}
    : { classification, duration: fields.otherDuration, otherDuration: fields.duration };

/**
 * Changes the kind of the order. Keeps the date, and turns an immediate order into a planned one.
 */
export const withKind = (kind: Kind, fields: NewOrderFields): Partial<NewOrderFields> => ({
  kind,
  ...withDate(fields.dueDate, fields),
  ...withClassification('normal', fields),
});

/**
 * Moves default times forward, so that a form that stays open doesn't end up in the past. A day
 * that the customer has chosen stays, and so does the start that was shown with it.
 */
export const refreshDefaultTimes = (form: NewOrderForm) => {
  const fields = form.get();
  const { isDayChosen, isTimeChosen, dueDate, startTime } = fields;
  if (isTimeChosen) return;
  const earliest = earliestStart();
  if (!isDayChosen && earliest.dueDate !== dueDate) {
    form.setDefaults({ dueDate: earliest.dueDate });
    form.set(withDate(earliest.dueDate, fields));
  }
  const isOutdated = !isDayChosen || (dueDate === dayOf() && startTime < earliest.startTime);
  if (isOutdated && earliest.startTime !== startTime)
    form.setDefaults({ startTime: earliest.startTime });
};

const idsOf = <EntryId>(entries: { id: EntryId }[]) => entries.map(({ id }) => id);

/** The fields that orders from the emergency screen don't have. */
const advancedFieldsOf = (fields: NewOrderFields): Partial<BookingOrder> => {
  const { kind, selectedCustomers, excludedRecurringDates, selectedCountries } = fields;
  const time_slots = alternativeTimes(fields);
  return {
    calculate_probability: true,
    translator_trainings: idsOf(fields.specificCourse),
    countries: idsOf(selectedCountries),
    countries_required: selectedCountries.length ? fields.countries_required : 0,
    ...(kind === 'colleague' && {
      customer_id: selectedCustomers?.id,
      is_created_by_colleague: true,
    }),
    ...(fields.showSuggestedTimes &&
      time_slots.length > 0 &&
      !isImmediate(fields) && { time_slots }),
    ...(kind === 'recurring' && {
      ...toSeriesRequest(fields.series, fields.dueDate),
      ...(excludedRecurringDates.length && { excluded_recurring_dates: excludedRecurringDates }),
    }),
  };
};

/** The order as the server expects it. The confirmation adds its own fields. */
export const toOrderRequest = (fields: NewOrderFields): BookingOrder => {
  const isNow = isImmediate(fields);
  const { genders: chosen, levelIds } = preferencesOf(fields);
  const { duration } = fields;
  const now = dayjs();
  const date = isNow ? dayOf(now) : fields.dueDate;
  const time = isNow ? clockOf(now) : fields.startTime;
  const start = momentAt(date, time);
  return {
    type: isNow ? 'phone' : fields.type,
    from_language_id: fields.languageId!,
    to_language_id: targetLanguageId(),
    date,
    time: withSeconds(time),
    duration,
    is_immediate: isNow,
    gender: requiredGender(chosen),
    translator_levels: levelIds,
    // Immediate orders can't request interpreters. Leave out those that were selected while the
    // order was a planned one.
    specific_translators: isNow ? [] : idsOf(fields.specificTranslators),
    ...(fields.kind !== 'immediate' && {
      ...advancedFieldsOf(fields),
      dueDate: date,
      startTime: start.toDate(),
      endTime: start.add(duration, 'minutes').toDate(),
    }),
  };
};

/**
 * Whether the form still has the values of this order. Default times and levels are ignored,
 * because they change by themselves.
 */
export const matchesOrder = (fields: NewOrderFields, order: BookingOrder) => {
  const isPlanned = !isImmediate(fields);
  const isDayChosen = isPlanned && fields.isDayChosen;
  const isTimeChosen = isPlanned && fields.isTimeChosen;
  const ignored = [
    'startTime',
    'endTime',
    ...(isDayChosen ? [] : ['date', 'dueDate', 'start_on_date', 'end_on_date']),
    ...(isTimeChosen ? [] : ['time']),
    ...(fields.preferences ? [] : ['translator_levels']),
  ];
  const serialize = (each: BookingOrder) =>
    JSON.stringify(each, (field, value) => (ignored.includes(field) ? undefined : value));
  return serialize(toOrderRequest(fields)) === serialize(order);
};
