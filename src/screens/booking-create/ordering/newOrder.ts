import { createForm, type Option } from '@/components';
import type { BookingTypeCode } from '@/core/constants';
import type { BookingOrder } from '@/store/bookings/forms';
import type { NotificationType, StoredFile } from '@/store/bookings/records';
import type { Language } from '@/store/languages/service';
import type { Person } from '@/store/translators';
import { entryOf } from '../parts/entries';
import { emptyOrder, trueKeys, type OrderFields, type OrderForm } from '../parts/order';
import { recipientFieldsOf } from '../parts/recipients';
import { initialTimes } from './defaultTimes';
import { copiedPreferences } from './interpreterPreferences';
import { hasRequiredDays, newSeries, withDate, type Series } from './series';

/**
 * The kind of order: `colleague` is an order for another customer, `multiple` one of several orders
 * that are placed together, and `recurring` a series.
 */
export type Kind = 'normal' | 'immediate' | 'colleague' | 'multiple' | 'recurring';

export type NewOrderFields = OrderFields & {
  /** Null until the customer selects a kind of order. */
  kind: Kind | null;
  /** Whether one interpreter must take all bookings. Only used with the kind `multiple`. */
  isSameTranslator: boolean;
  /** Only used with the kind `colleague`: "emergency" orders an immediate booking. */
  classification: 'normal' | 'emergency';
  /** The duration for the other `classification`, restored when the user switches to it. */
  otherDuration: number;
  /** The customer who needs the interpreter, if the order is for a colleague. */
  selectedCustomers: Person | null;

  /** Until the customer has chosen day and time, `refreshDefaultTimes` updates them. */
  isDayChosen: boolean;
  isTimeChosen: boolean;
  /** Whether the customer offers alternative start times. */
  showSuggestedTimes: boolean;
  /** Whether the optional fields about the interpreter are visible. */
  showMoreChoices: boolean;

  series: Series;
  excludedRecurringDates: string[];

  /**
   * The order that the form last sent to the confirmation screen. When it is placed, the form is
   * reset, unless the customer has edited it since.
   */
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

export const newOrder = (kind: Kind | null, prefills: Prefills = {}): NewOrderFields => {
  const { translatorLevels = [], specificTranslators = [] } = prefills;
  const times = initialTimes(prefills);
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
    ...recipientFieldsOf(prefills.confirmation ?? []),
    series: newSeries(times.dueDate),
    excludedRecurringDates: [],
    sent: null,
  };
};

export const isImmediate = ({ kind, classification }: NewOrderFields) =>
  kind === 'immediate' || (kind === 'colleague' && classification === 'emergency');

const missingIn = (fields: NewOrderFields) => {
  const { kind, selectedCustomers, languageId, duration, series } = fields;
  return trueKeys({
    selectedCustomers: kind === 'colleague' && !selectedCustomers,
    languageId: languageId === null,
    duration: isImmediate(fields) && !duration,
    series: kind === 'recurring' && !hasRequiredDays(series),
  });
};

export const createOrderForm = (fields: NewOrderFields): NewOrderForm =>
  createForm(fields, { missingIn });

/**
 * Switches an order for a colleague between planned and immediate, each with its own duration.
 * Returns the changed fields.
 */
export const withClassification = (
  classification: NewOrderFields['classification'],
  fields: NewOrderFields,
): Partial<NewOrderFields> =>
  classification === fields.classification
    ? {}
    : { classification, duration: fields.otherDuration, otherDuration: fields.duration };

/**
 * Returns the fields that change when the customer selects another kind of order. Resets
 * `classification`, which only orders for a colleague use.
 */
export const withKind = (kind: Kind, fields: NewOrderFields): Partial<NewOrderFields> => ({
  kind,
  ...withDate(fields.dueDate, fields),
  ...withClassification('normal', fields),
});
