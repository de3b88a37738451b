/*
 * Turns a saved booking into the values of its edit form and supplies the rules that the form
 * follows while it is edited. The flow starts in `openEdit`, which fills the form through
 * `fieldsOf` and hands over two sets of rules tied to the same booking: which required fields are
 * empty, and whether edits are refused. What is shown or required depends on the saved status
 * together with the type currently chosen in the form. The late-cancellation rule comes from the
 * bookings state in `AppStore`, not from the booking.
 */
import { AppStore } from '@/core/appStore';
import { BookingStatus, type BookingTypeCode } from '@/core/constants';
import { Countries } from '@/core/constants/countries';
import { dayjs } from '@/core/dates';
import type { Id } from '@/core/http/endpoints';
import { get } from '@/i18n';
import type {
  Booking,
  ConfirmationFill,
  NotificationType,
  StoredFile,
  TimeSlot,
} from '@/store/bookings/records';
import type { BookingsState } from '@/store/bookings/state';
import { showOutcome } from '@/store/kit/outcomes';
import type { TranslatorLevel } from '@/store/translators';
import {
  createDetails,
  missingRecipient,
  type DetailFields,
  type DetailsForm,
} from '../details/form';
import { missingLink } from '../details/MeetingLink';
import { genders, hasPlace, type LevelChoice, type Option } from '../parts/options';

export type EditFields = DetailFields & {
  type: BookingTypeCode;
  languageId: Id;
  /** "YYYY-MM-DD", and the start as "HH:mm:ss". */
  dueDate: string;
  startTime: string;
  /** Minutes: the end goes with them, so that it never drifts by a day. */
  duration: number;
  time_slots: TimeSlot[];
  /** Genders and levels, once the customer has chosen others than the booking's own. */
  translatorLevels: LevelChoice[] | null;
  selectedCountries: Option<string>[];
  countries_required: 0 | 1;
  /** What the booking's message has already. */
  messageAttachments: StoredFile[];
};

export type EditForm = DetailsForm<EditFields>;

const { pending, assigned, planned, toBePlanned } = BookingStatus;

const isOneOf = (codes: readonly number[], { status_id }: Booking) => codes.includes(status_id);

/** Whether whom and when can still be changed. */
export const isOpen = (booking: Booking) =>
  isOneOf([pending, assigned, planned, toBePlanned], booking);

/**
 * Once the booking is assigned, only `video_physical` shows the place; a `physical` one doesn't,
 * so its address isn't required either. With any status outside these four, the place stays
 * hidden.
 */
export const showsPlace = (booking: Booking, type: BookingTypeCode) =>
  isOneOf([pending, planned, toBePlanned], booking)
    ? hasPlace(type)
    : booking.status_id === assigned && type === 'video_physical';

/**
 * A `video_physical` booking can show and require an address, but never a city.
 */
export const showsCity = (booking: Booking, type: BookingTypeCode) =>
  type === 'physical' && showsPlace(booking, type);

/**
 * A null `additional_field` still counts as present; only undefined, or a label that is null,
 * hides the input.
 */
export const hasAdditionalField = ({ additional_field, additional_field_label }: Booking) =>
  additional_field !== undefined && additional_field_label !== null;

/**
 * Wraps a text as a list of at most one entry, keyed by its own name: a reference "A12" becomes
 * `[{ reference: 'A12' }]`, while an empty or absent text becomes `[]`.
 */
const entry = <Name extends keyof ConfirmationFill>(name: Name, booking: Booking) => {
  const text = (booking as ConfirmationFill)[name];
  return text ? [{ [name]: text } as Record<Name, string>] : [];
};

/** A single record says the booking's own time first, and no others by themselves. */
const slotsOf = ({ booking_time_slots, acceptable_booking_dates, due }: Booking): TimeSlot[] =>
  (
    booking_time_slots ??
    (acceptable_booking_dates ?? []).filter(
      ({ date, start_time }) => !due?.startsWith(`${date} ${start_time.slice(0, 5)}`),
    )
  ).map(({ id, booking_id, date, start_time, end_time, created_at, updated_at }) => ({
    id,
    booking_id,
    date,
    start_time,
    end_time,
    created_at,
    updated_at,
  }));

/**
 * The first notification decides the way, and those of other types are left out. With email a, sms
 * b and email c, the form gets the emails a and c and an empty `sms`. Fax and sms keep just their
 * first recipient. Without notifications, the way is null and all three are empty.
 */
const recipients = (notifications: NotificationType[]) => {
  const [first] = notifications;
  const way = first?.type ?? null;
  const own = notifications.filter(({ type }) => type === way).map(({ recipient }) => recipient);
  return {
    selectedNotificationType: way,
    emails: way === 'email' ? own.map((email) => ({ email })) : [],
    fax: way === 'fax' ? own[0] : '',
    sms: way === 'sms' ? own[0] : '',
  };
};

/** The form as the booking fills it. */
export const fieldsOf = (booking: Booking): EditFields => {
  // A booking without `due` splits into a single empty string, so the day is empty and the time
  // falls back to midnight.
  const [day = '', time = '00:00:00'] = (booking.due ?? '').split(' ');
  const { video_booking: video, messages, type } = booking;
  const isElsewhere = type === 'video_skype';
  return {
    type,
    languageId: booking.from_language_id ?? '',
    dueDate: booking.due_date ?? day,
    startTime: time,
    duration: booking.duration ?? 0,
    time_slots: slotsOf(booking),
    translatorLevels: null,
    selectedCountries: (booking.countries ?? []).map(({ iso }) => ({
      id: iso,
      name: Countries[iso] ?? iso,
    })),
    countries_required: Number(booking.countries_required ?? 1) === 0 ? 0 : 1,
    ...recipients(booking.notification_types ?? []),
    skypeBookingVideoApp: (isElsewhere && video?.provider) || '',
    videoUrl: (isElsewhere && video?.url) || '',
    bookerName: entry('booker_name', booking),
    reference: entry('reference', booking),
    staffName: entry('staff_name', booking),
    instructions: entry('instructions', booking),
    additionalField: booking.additional_field ?? '',
    address: booking.address ?? '',
    city: booking.city ?? '',
    message: messages?.message ?? '',
    messageAttachments: messages?.files ?? [],
    newFiles: [],
    wasTried: false,
  };
};

/** Only what is shown can be missing. */
const missingFrom = (booking: Booking) => (fields: EditFields) => {
  const { type, address, city, additionalField, duration } = fields;
  // An immediate booking needs a duration but no link, address or city; a planned one is the
  // reverse. The additional field and the recipient are checked for both, the former only if the
  // booking was saved with a text in it.
  const isPlanned = !booking.is_immediate;
  return [
    ...(!isPlanned && !duration ? ['duration'] : []),
    ...(isPlanned && type === 'video_skype' && isOpen(booking) ? missingLink(fields) : []),
    ...(isPlanned && showsPlace(booking, type) && !address.trim() ? ['address'] : []),
    ...(isPlanned && showsCity(booking, type) && !city.trim() ? ['city'] : []),
    ...(hasAdditionalField(booking) && booking.additional_field && !additionalField.trim()
      ? ['additionalField']
      : []),
    ...missingRecipient(fields),
  ];
};

/** Whether it is too late to change what the interpreter has agreed to. */
const isBound = ({ status_id, due }: Booking) => {
  // Read anew on each call, so that a rule that reaches the state after the form was opened still
  // counts.
  const { lateCanelationRules } = AppStore.getState().bookings as BookingsState;
  const rule = lateCanelationRules?.late_cancellation_rule;
  if (!rule || status_id !== assigned) return false;
  // With a rule of 24 hours and a start on 10 May at 14:00, the booking is bound from just after
  // 14:00 on 9 May. `parseInt` drops any fraction of an hour.
  return dayjs().isAfter(dayjs(due).subtract(Number.parseInt(String(rule.hours), 10), 'hours'));
};

/** What becomes of a change that comes too late: the customer is told, and the field stays as it was. */
export const lockOf = (booking: Booking): Pick<EditForm, 'isLocked' | 'refuses'> => ({
  isLocked: () => isBound(booking),
  // True means that the edit is refused and the message has been shown; false lets the edit
  // through silently.
  refuses(field) {
    if (!isBound(booking)) return false;
    const time = dayjs(booking.due).format('YYYY-MM-DD HH:mm:ss');
    const label = get('DISABLED_DUETO_LATE_CANCEL', { time, fieldName: get(field).trim() });
    showOutcome('warning', label);
    return true;
  },
});

export const openEdit = (booking: Booking): EditForm =>
  createDetails(fieldsOf(booking), { missingIn: missingFrom(booking), ...lockOf(booking) });

/** Whom the booking asks for, as far as the levels are known. */
export const ownChoices = (
  { gender, translator_levels }: Booking,
  levels: readonly TranslatorLevel[],
  areLevelsOffered: boolean,
): LevelChoice[] => {
  // Dropping empty parts matters: splitting an empty string gives one empty code, which would
  // count as a chosen gender below.
  const codes = gender?.split(',').filter(Boolean) ?? [];
  const named = genders().filter(({ code }) => codes.includes(code));
  if (!areLevelsOffered) return named;
  // No gender in the record selects all of them here, whereas the return above leaves the list
  // empty. Levels whose id isn't in `levels` are skipped.
  return [
    ...(codes.length ? named : genders()),
    ...(translator_levels ?? []).flatMap(
      ({ translator_level_id }) => levels.find(({ id }) => id === translator_level_id) ?? [],
    ),
  ];
};
