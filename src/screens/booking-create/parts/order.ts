import type { Form, Option } from '@/components';
import { addMinutes, minutesBetween } from '@/core/clockTimes';
import type { BookingTypeCode } from '@/core/constants';
import { clockOf } from '@/core/dates';
import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import { hasFields } from '@/core/hasFields';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type {
  ConfirmationFill,
  NotificationType,
  StoredFile,
  TimeSlot,
} from '@/store/bookings/records';
import type { Language } from '@/store/languages/service';
import type { Person } from '@/store/translators';
import type { Gender, InterpreterPreferences } from './choose';

type Entry<Name extends keyof ConfirmationFill> = Record<Name, string>;

/**
 * The fields of a booking, for the forms that order, confirm or change one. Each form shows a part
 * of them, and can add its own.
 */
export type OrderFields = {
  // Language, time and interpreter

  /** The source language; null until it is chosen. */
  languageId: Id | null;
  type: BookingTypeCode;
  /**
   * `dueDate` is "YYYY-MM-DD", `startTime` is "HH:mm" or "HH:mm:ss". Both are "" until they are
   * chosen.
   */
  dueDate: string;
  startTime: string;
  /** In minutes. The end time is calculated from it. */
  duration: number;
  /** Alternative start times. */
  time_slots: TimeSlot[];
  /**
   * Null until the customer selects gender or levels. Until then, the defaults from their profile
   * apply.
   */
  preferences: InterpreterPreferences | null;
  specificTranslators: Person[];
  specificCourse: Option[];
  selectedCountries: Option<string>[];
  /** 1: only interpreters from the selected countries. 0: they are preferred. */
  countries_required: 0 | 1;

  // Place or meeting link

  address: string;
  city: string;
  // The fields that suggest earlier entries have lists as values. Only `emails` can have several
  // entries.
  instructions: Entry<'instructions'>[];
  /** One of `VideoProvider`, or "". */
  skypeBookingVideoApp: string;
  videoUrl: string;

  // References, and other fields that the customer's contract can require

  bookerName: Entry<'booker_name'>[];
  reference: Entry<'reference'>[];
  staffName: Entry<'staff_name'>[];
  additionalField: string;
  lma: string;
  client_phone: string;

  // Message to the interpreter

  message: string;
  /** Files that are already on the server. They belong to this booking, or to the copied one. */
  messageAttachments: StoredFile[];
  /** Files picked on this device. They are uploaded when the form is sent. */
  newFiles: LocalFile[];

  // Recipients of the confirmation

  /** How the confirmation is sent. Null if nobody receives one. */
  selectedNotificationType: NotificationType['type'] | null;
  emails: Entry<'email'>[];
  fax: string;
  sms: string;

  // Alternatives that the customer accepts if no interpreter matches

  answers: Record<string, Answer>;
  selectedRelatedLanguages: Language[];

  /**
   * The values that the confirmation has prefilled. It can update a prefilled field until the
   * customer edits it.
   */
  proposed: Partial<OrderFields>;
};

export type Answer = boolean | 'accept_phone_but_prefer_physical';

export type OrderForm<Fields extends OrderFields = OrderFields> = Form<Fields>;

/**
 * The initial value of fields with entries. Compared by identity, to tell a field that is still
 * untouched from one that the customer has emptied: only the first is prefilled.
 */
const noEntries: never[] = [];

/** Initial values of the fields that saved bookings don't have. */
export const newOrderOnlyFields = {
  specificTranslators: [],
  specificCourse: [],
  lma: '',
  client_phone: '',
  newFiles: [],
  answers: {},
  selectedRelatedLanguages: [],
  proposed: {},
} satisfies Partial<OrderFields>;

export const emptyOrder: OrderFields = {
  ...newOrderOnlyFields,
  languageId: null,
  type: 'phone',
  dueDate: '',
  startTime: '',
  duration: 0,
  time_slots: [],
  preferences: null,
  selectedCountries: [],
  countries_required: 0,
  address: '',
  city: '',
  instructions: noEntries,
  skypeBookingVideoApp: '',
  videoUrl: '',
  bookerName: noEntries,
  reference: noEntries,
  staffName: noEntries,
  additionalField: '',
  message: '',
  messageAttachments: [],
  selectedNotificationType: null,
  emails: noEntries,
  fax: '',
  sms: '',
};

export type EntryFieldName = 'emails' | 'bookerName' | 'reference' | 'staffName' | 'instructions';

/** The server's name for each entry field. */
export const entryName = {
  emails: 'email',
  bookerName: 'booker_name',
  reference: 'reference',
  staffName: 'staff_name',
  instructions: 'instructions',
} as const satisfies Record<EntryFieldName, keyof ConfirmationFill>;

/**
 * Returns the value of an entry field: a list with this text, or an empty list if there is no text.
 */
export const entryOf = <Name extends keyof ConfirmationFill>(
  name: Name,
  text: string | null | undefined,
): Entry<Name>[] => (text ? [{ [name]: text } as Entry<Name>] : noEntries);

/**
 * What was entered for a field in earlier orders, the latest last. Malformed records are skipped.
 */
export const earlierEntries = (name: keyof ConfirmationFill, fills: readonly unknown[]): string[] =>
  fills.flatMap((fill) => {
    const text = hasFields(fill) ? (fill as Record<string, unknown>)[name] : undefined;
    return typeof text === 'string' ? text.trim() || [] : [];
  });

/** The requested gender, or "" if either is fine. */
export const genderOf = (genders: readonly Gender[]) => (genders.length === 1 ? genders[0] : '');

/**
 * The recipients, sorted into the fields of a form. The form first shows the type of the first
 * recipient.
 */
export const recipientFieldsOf = (notificationTypes: readonly NotificationType[]) => {
  const recipientsByType = (wanted: NotificationType['type']) =>
    notificationTypes.flatMap(({ type, recipient }) => (type === wanted && recipient) || []);
  const emails = recipientsByType('email');
  const [fax = ''] = recipientsByType('fax');
  const [sms = ''] = recipientsByType('sms');
  return {
    selectedNotificationType: notificationTypes[0]?.type ?? null,
    emails: emails.length ? emails.map((email) => ({ email })) : noEntries,
    fax,
    sms,
  };
};

/** The recipients, as the server expects them. */
export const recipientsOf = ({
  selectedNotificationType: type,
  emails,
  fax,
  sms,
}: OrderFields): NotificationType[] => {
  if (!type) return [];
  const recipients = type === 'email' ? emails.map(({ email }) => email) : [{ fax, sms }[type]];
  return recipients.map((recipient) => ({ type, recipient }));
};

/** Returns the names of the fields whose flag is true. Used by the `missingIn` functions. */
export const trueKeys = (flags: Record<string, boolean>) =>
  Object.keys(flags).filter((field) => flags[field]);

/** Returns a list with the name of the recipient field if that is empty, else an empty list. */
export const missingRecipient = (fields: OrderFields): string[] => {
  const type = fields.selectedNotificationType;
  const hasRecipient = recipientsOf(fields).some(({ recipient }) => recipient.trim());
  if (!type || hasRecipient) return [];
  return [type === 'email' ? 'emails' : type];
};

/**
 * The alternative times without the booking's own start: the customer may have moved the booking to
 * one of them.
 */
export const otherTimes = ({ time_slots, dueDate, startTime }: OrderFields) =>
  time_slots.filter(
    ({ date, start_time }) => date !== dueDate || clockOf(start_time) !== clockOf(startTime),
  );

const MINUTES_PER_DAY = 24 * 60;

/**
 * If the end is before the start, the booking ends on the next day. If it would then take longer
 * than this, in minutes, the end is probably a mistake.
 */
const MAX_OVERNIGHT_MINUTES = MINUTES_PER_DAY / 2;

/**
 * The duration of a booking that ends at this time of day. Negative if the end is before the start.
 */
export const durationUntil = (
  end: string,
  { startTime, duration }: Pick<OrderFields, 'startTime' | 'duration'>,
) => {
  const start = clockOf(startTime);
  // The time picker has no day. If the user confirms the current end, keep the duration, which can
  // be longer than a day.
  if (end === addMinutes(duration, start)) return duration;
  const minutes = minutesBetween(start, end);
  return end < start && minutes > MAX_OVERNIGHT_MINUTES ? minutes - MINUTES_PER_DAY : minutes;
};

/**
 * Moves the start and keeps the duration. If the duration isn't valid, the customer has probably
 * entered the end first: keep the end instead.
 */
export const withStart = (
  startTime: string,
  { startTime: previous, duration }: Pick<OrderFields, 'startTime' | 'duration'>,
) => {
  const end = addMinutes(duration, clockOf(previous));
  return {
    startTime,
    duration: duration > 0 ? duration : durationUntil(end, { startTime, duration: 0 }),
  };
};

/** If the end isn't after the start, shows a message and returns true. */
export const warnIfEndBeforeStart = ({ duration }: OrderFields) => {
  if (duration > 0) return false;
  showAlert(
    get('APP_NAME'),
    get(duration < 0 ? 'INPUT_END_TIME_MORE_THAN_START_TIME' : 'INPUT_END_TIME_SAME_ERROR'),
  );
  return true;
};

/** Tested without separators, so that "070-123 45 67" is valid. */
const SMS_NUMBER = /^\+?\d{10,12}$/;

/** If the number for text messages is invalid, shows a message and returns true. */
export const warnIfInvalidSmsNumber = ({ selectedNotificationType, sms }: OrderFields) => {
  const isInvalid =
    selectedNotificationType === 'sms' && !SMS_NUMBER.test(sms.replace(/[-\s.()]/g, ''));
  if (isInvalid) showAlert(get('APP_NAME'), 'Invalid SMS Number');
  return isInvalid;
};
