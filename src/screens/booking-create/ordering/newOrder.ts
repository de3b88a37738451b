import { createForm, type Option } from '@/components';
import { getInfo } from '@/core/appHelpers';
import { AppStore } from '@/core/appStore';
import { withSeconds } from '@/core/clockTimes';
import type { BookingTypeCode } from '@/core/constants';
import { dayjs, clockOf, dayOf, momentAt } from '@/core/dates';
import type { Id } from '@/core/http/endpoints';
import type { BookingOrder } from '@/store/bookings/forms';
import type { NotificationType, StoredFile } from '@/store/bookings/records';
import type { Language } from '@/store/languages/service';
import type { Person } from '@/store/translators';
import { genders, ownLanguage, type Wishes } from '../parts/choose';
import {
  emptyOrder,
  entryOf,
  genderOf,
  durationUntil,
  otherTimes,
  recipientFieldsOf,
  type OrderFields,
  type OrderForm,
} from '../parts/order';
import { hasDays, newSeries, toSeriesRequest, type Series } from './series';

/** Which form it is: they ask for different things, and go different ways after their confirmation. */
export type Kind = 'normal' | 'immediate' | 'colleague' | 'multiple' | 'recurring';

export type NewOrderFields = OrderFields & {
  /** Null until it is chosen. */
  kind: Kind | null;
  /** Of several bookings: one interpreter takes them all. */
  isSameTranslator: boolean;
  /** Of a colleague's booking: an emergency is for now. */
  classification: 'normal' | 'emergency';
  /** How long it takes in the other classification: a look at that changes nothing. */
  otherDuration: number;
  selectedCustomers: Person | null;

  /** Until somebody chooses them, day and start go with the clock. */
  isDayChosen: boolean;
  isTimeChosen: boolean;
  showSuggestedTimes: boolean;
  showMoreChoices: boolean;

  series: Series;
  excludedRecurringDates: string[];

  /** As it went to its confirmation last. */
  sent: BookingOrder | null;
};

export type NewOrderForm = OrderForm<NewOrderFields>;

/** What a new order takes over from an earlier booking. */
export type Prefills = {
  language?: Language;
  dueDate?: string;
  startTime?: string | Date;
  endTime?: string | Date;
  /** Where start and end don't say it. */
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

/** What is left for the confirmation, in minutes: a start that has passed by then is refused. */
const HEADWAY = 5;

/** As soon as can be, at a time that people say. */
const soonest = () => {
  const soon = dayjs().add(2 * HEADWAY - 1, 'minutes');
  const start = soon.subtract(soon.minute() % HEADWAY, 'minutes');
  return { dueDate: dayOf(start), startTime: clockOf(start) };
};

const timesOf = ({ dueDate, startTime, endTime, duration }: Prefills) => {
  const now = soonest();
  const start = startTime ? clockOf(startTime) : now.startTime;
  const until = (end: string) => durationUntil(end, { startTime: start, duration: 0 });
  return {
    dueDate: dueDate ?? now.dueDate,
    startTime: start,
    duration: duration ?? (endTime ? until(clockOf(endTime)) : HOUR),
    isDayChosen: !!dueDate,
    isTimeChosen: !!(startTime || endTime),
  };
};

/** Whom a customer asks for who hasn't chosen: men and women, and the levels of their own setting. */
const usualWishes = (): Wishes => {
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

export const wishesOf = ({ wishes }: OrderFields): Wishes => wishes ?? usualWishes();

/** Those of the earlier booking, and for what it doesn't say the usual ones. */
export const copiedWishes = ({ gender, translatorLevels }: Prefills): Wishes | null => {
  if (!gender && !translatorLevels) return null;
  const usual = usualWishes();
  const codes = gender?.split(',') ?? [];
  const named = genders().flatMap(({ code }) => (codes.includes(code) ? code : []));
  return {
    genders: named.length ? named : usual.genders,
    levelIds: translatorLevels?.map(({ id }) => id) ?? usual.levelIds,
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
    wishes: copiedWishes(prefills),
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

/** What the order can't do without and doesn't have; date, time and type are never empty. */
const missingIn = (fields: NewOrderFields): string[] => {
  const { kind, selectedCustomers, languageId, duration, series } = fields;
  const lacks = {
    selectedCustomers: kind === 'colleague' && !selectedCustomers,
    languageId: languageId === null,
    duration: isImmediate(fields) && !duration,
    series: kind === 'recurring' && !hasDays(series),
  };
  return Object.entries(lacks).flatMap(([field, isLacking]) => (isLacking ? field : []));
};

export const createOrderForm = (fields: NewOrderFields): NewOrderForm =>
  createForm(fields, { missingIn });

/** A series doesn't end before it begins. */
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

/** What changes with the kind: the day stays, and nothing is for now any more. */
export const withKind = (kind: Kind, fields: NewOrderFields): Partial<NewOrderFields> => ({
  kind,
  ...withDate(fields.dueDate, fields),
  ...withClassification('normal', fields),
});

/**
 * Keeps a form that is left open from lying in the past, as far as nobody chose its times. Whoever chose
 * another day has seen the start beside it, and means that one.
 */
export const refreshDefaultTimes = (form: NewOrderForm) => {
  const fields = form.get();
  const { isDayChosen, isTimeChosen, dueDate, startTime } = fields;
  const now = soonest();
  const today = dayOf();
  const day = isTimeChosen ? (dueDate < today ? today : dueDate) : now.dueDate;
  if (!isDayChosen && day !== dueDate) form.set(withDate(day, fields));
  const isOver = !isDayChosen || (dueDate === today && startTime < now.startTime);
  if (!isTimeChosen && isOver && now.startTime !== startTime)
    form.set({ startTime: now.startTime });
};

const idsOf = <EntryId>(entries: { id: EntryId }[]) => entries.map(({ id }) => id);

/** What a planned order says besides, and an immediate one leaves open. */
const planOf = (fields: NewOrderFields): Partial<BookingOrder> => {
  const { kind, selectedCustomers, excludedRecurringDates, selectedCountries } = fields;
  const time_slots = otherTimes(fields);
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

/** The order that a form comes to; its confirmation adds the rest. */
export const toOrderRequest = (
  fields: NewOrderFields,
  tenant: { default_to_language_id: Id },
): BookingOrder => {
  const isNow = isImmediate(fields);
  const { genders: chosen, levelIds } = wishesOf(fields);
  const { duration } = fields;
  const now = dayjs();
  const date = isNow ? dayOf(now) : fields.dueDate;
  const time = isNow ? clockOf(now) : fields.startTime;
  const start = momentAt(date, time);
  return {
    type: isNow ? 'phone' : fields.type,
    from_language_id: fields.languageId!,
    to_language_id: ownLanguage(tenant),
    date,
    time: withSeconds(time),
    duration,
    is_immediate: isNow,
    gender: genderOf(chosen),
    translator_levels: levelIds,
    // What the form doesn't ask for an immediate one may have been chosen before it became one.
    specific_translators: isNow ? [] : idsOf(fields.specificTranslators),
    ...(fields.kind !== 'immediate' && {
      ...planOf(fields),
      dueDate: date,
      startTime: start.toDate(),
      endTime: start.add(duration, 'minutes').toDate(),
    }),
  };
};

/**
 * Whether a form still says what an order says. Times that nobody chose go with the clock, and levels with the
 * profile: they don't count.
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
    ...(fields.wishes ? [] : ['translator_levels']),
  ];
  const text = (each: BookingOrder) =>
    JSON.stringify(each, (field, value) => (ignored.includes(field) ? undefined : value));
  return text(toOrderRequest(fields, AppStore.getState().user.tenant)) === text(order);
};
