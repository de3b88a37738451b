import type { Form, Option } from '@/components';
import { laterBy, minutesBetween } from '@/core/clockTimes';
import type { BookingTypeCode } from '@/core/constants';
import { clockOf } from '@/core/dates';
import type { Id } from '@/core/http/endpoints';
import { hasFields } from '@/core/hasFields';
import type { LocalFile } from '@/core/http/httpClient';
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
import type { Gender, Wishes } from './choose';

type Entry<Name extends keyof ConfirmationFill> = Record<Name, string>;

/**
 * What can be said of a booking, whether it is ordered, confirmed or changed. A form shows those fields
 * that it has rows for, and adds what only it asks for.
 */
export type OrderFields = {
  // Whom and when.

  /** What is interpreted, or translated; null until it is chosen. */
  languageId: Id | null;
  type: BookingTypeCode;
  /** "YYYY-MM-DD" and "HH:mm", with the seconds where a booking has some; "" until they are chosen. */
  dueDate: string;
  startTime: string;
  /** Minutes, so that the end never drifts by a day. */
  duration: number;
  /** Other times at which it may begin. */
  time_slots: TimeSlot[];
  /** Null until the customer chooses, which leaves the usual ones. */
  wishes: Wishes | null;
  specificTranslators: Person[];
  specificCourse: Option[];
  selectedCountries: Option<string>[];
  /** 1 asks for somebody from there alone. */
  countries_required: 0 | 1;

  // Where.

  address: string;
  city: string;
  // One entry at most, here and below, as the fields that suggest earlier ones keep it.
  instructions: Entry<'instructions'>[];
  /** The video provider's code. */
  skypeBookingVideoApp: string;
  videoUrl: string;

  // By which names the customer knows it, and what else their contract asks for.

  bookerName: Entry<'booker_name'>[];
  reference: Entry<'reference'>[];
  staffName: Entry<'staff_name'>[];
  additionalField: string;
  lma: string;
  client_phone: string;

  // What the interpreter should know.

  message: string;
  /** What the booking's message has already, or takes over from another. */
  messageAttachments: StoredFile[];
  /** Picked here, and uploaded when all is sent. */
  newFiles: LocalFile[];

  // Who hears of it.

  /** An older booking may have no way. */
  selectedNotificationType: NotificationType['type'] | null;
  emails: Entry<'email'>[];
  fax: string;
  sms: string;

  // What the customer would settle for, should nobody fit.

  answers: Record<string, Answer>;
  selectedRelatedLanguages: Language[];

  /** What the confirmation filled in by itself: where that was left alone, it may do so again. */
  proposed: Partial<OrderFields>;
};

export type Answer = boolean | 'accept_phone_but_prefer_physical';

export type OrderForm<Fields extends OrderFields = OrderFields> = Form<Fields>;

/** That nothing was entered; a list that somebody has emptied is another one. */
const nothing: never[] = [];

/** What no booking fills: it is asked of a new order alone, or belongs to the form itself. */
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

/** An order of which nothing is said yet. */
export const emptyOrder: OrderFields = {
  ...newOrderOnlyFields,
  languageId: null,
  type: 'phone',
  dueDate: '',
  startTime: '',
  duration: 0,
  time_slots: [],
  wishes: null,
  selectedCountries: [],
  countries_required: 0,
  address: '',
  city: '',
  instructions: nothing,
  skypeBookingVideoApp: '',
  videoUrl: '',
  bookerName: nothing,
  reference: nothing,
  staffName: nothing,
  additionalField: '',
  message: '',
  messageAttachments: [],
  selectedNotificationType: null,
  emails: nothing,
  fax: '',
  sms: '',
};

export type EntryFieldName = 'emails' | 'bookerName' | 'reference' | 'staffName' | 'instructions';

/** By which name the back-end knows the entries. */
export const entryName = {
  emails: 'email',
  bookerName: 'booker_name',
  reference: 'reference',
  staffName: 'staff_name',
  instructions: 'instructions',
} as const satisfies Record<EntryFieldName, keyof ConfirmationFill>;

/** The one entry of a field, or none. */
export const entryOf = <Name extends keyof ConfirmationFill>(
  name: Name,
  text: string | null | undefined,
): Entry<Name>[] => (text ? [{ [name]: text } as Entry<Name>] : nothing);

/** The texts that were entered under a name before, the latest last; what is damaged among them is passed over. */
export const enteredAs = (name: keyof ConfirmationFill, fills: readonly unknown[]): string[] =>
  fills.flatMap((fill) => {
    const text = hasFields(fill) ? (fill as Record<string, unknown>)[name] : undefined;
    return typeof text === 'string' ? text.trim() || [] : [];
  });

/** The one gender that is asked for, or "" when either may come. */
export const genderOf = (genders: readonly Gender[]) => (genders.length === 1 ? genders[0] : '');

/** Who is told of a booking. A form shows the first of its ways, which may name nobody. */
export const recipientFieldsOf = (told: readonly NotificationType[]) => {
  const [emails, [fax = ''], [sms = '']] = (['email', 'fax', 'sms'] as const).map((way) =>
    told.flatMap(({ type, recipient }) => (type === way && recipient) || []),
  );
  return {
    selectedNotificationType: told[0]?.type ?? null,
    emails: emails.length ? emails.map((email) => ({ email })) : nothing,
    fax,
    sms,
  };
};

/** The recipients, as the back-end is told. */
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

/** Which of the recipients is missing. */
export const missingRecipient = (fields: OrderFields): string[] =>
  recipientsOf(fields).some(({ recipient }) => recipient.trim()) || !fields.selectedNotificationType
    ? []
    : [fields.selectedNotificationType === 'email' ? 'emails' : fields.selectedNotificationType];

/** The other times at which it may begin: once its day is changed, one of them may be its own. */
export const otherTimes = ({ time_slots, dueDate, startTime }: OrderFields) =>
  time_slots.filter(
    ({ date, start_time }) => date !== dueDate || clockOf(start_time) !== clockOf(startTime),
  );

/** In minutes. */
const DAY = 24 * 60;

/** A night's work is no longer: an end before the start that is further away was hardly meant. */
const NIGHT = DAY / 2;

/** How long it takes if it ends at that time of day; less than nothing where that is before the start. */
export const durationUntil = (
  end: string,
  { startTime, duration }: Pick<OrderFields, 'startTime' | 'duration'>,
) => {
  const start = clockOf(startTime);
  // Whoever only looks at an end that is more than a day away keeps it.
  if (end === laterBy(duration, start)) return duration;
  const length = minutesBetween(start, end);
  return end < start && length > NIGHT ? length - DAY : length;
};

/** Whether it would be over before it begins, which the customer is told. */
export const warnIfEndBeforeStart = ({ duration }: OrderFields) => {
  if (duration > 0) return false;
  showAlert(
    get('APP_NAME'),
    get(duration < 0 ? 'INPUT_END_TIME_MORE_THAN_START_TIME' : 'INPUT_END_TIME_SAME_ERROR'),
  );
  return true;
};

/** However its digits are grouped: "070-123 45 67" is one. */
const SMS_NUMBER = /^\+?\d{10,12}$/;

/** Whether text messages wouldn't reach their number, which the customer is told. */
export const warnIfInvalidSmsNumber = ({ selectedNotificationType, sms }: OrderFields) => {
  const isWrong =
    selectedNotificationType === 'sms' && !SMS_NUMBER.test(sms.replace(/[-\s.()]/g, ''));
  if (isWrong) showAlert(get('APP_NAME'), 'Invalid SMS Number');
  return isWrong;
};
