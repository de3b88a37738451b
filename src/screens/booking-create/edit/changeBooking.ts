import equal from 'fast-deep-equal';
import { createForm } from '@/components';
import { AppStore } from '@/core/appStore';
import { withSeconds } from '@/core/clockTimes';
import { getInfo } from '@/core/config';
import { BookingStatus, VideoProvider, type BookingTypeCode } from '@/core/constants';
import { Countries } from '@/core/constants/countries';
import { clockOf, dayjs } from '@/core/dates';
import { clientName } from '@/core/http/api';
import { get } from '@/i18n';
import type { WithoutFiles } from '@/store/bookings/forms';
import type { Booking, TimeSlot } from '@/store/bookings/records';
import { showMessage } from '@/store/kit';
import { genders, type InterpreterPreferences, requiredGender } from '../parts/levels';
import { needsAddress } from '../parts/bookingTypes';
import {
  targetLanguageId,
  newOrderOnlyFields,
  type OrderFields,
  type OrderForm,
} from '../parts/order';
import { missingLink } from '../parts/MeetingLink';
import { entryOf } from '../parts/entries';
import { missingRecipient, recipientFieldsOf, recipientsOf } from '../parts/recipients';
import { bookingTopics, type FormMapping } from './formMapping';

const { pending, assigned, planned, toBePlanned } = BookingStatus;

const hasStatus = ({ status_id }: Booking, ...statuses: number[]) => statuses.includes(status_id);

/** Whether language, time and interpreter can still be changed. */
export const isOpen = (booking: Booking) =>
  hasStatus(booking, pending, assigned, planned, toBePlanned);

/**
 * After an interpreter has accepted, the address is only shown for `video_physical`, or when a
 * phone or video booking becomes a meeting on site.
 */
export const showsPlace = (booking: Booking, type: BookingTypeCode) => {
  if (hasStatus(booking, pending, planned, toBePlanned)) return needsAddress(type);
  const isNewMeeting = type === 'physical' && !needsAddress(booking.type);
  return hasStatus(booking, assigned) && (type === 'video_physical' || isNewMeeting);
};

export const showsCity = (booking: Booking, type: BookingTypeCode) =>
  type === 'physical' && showsPlace(booking, type);

/**
 * Whether to show the link to the video meeting. Once the booking is no longer open, only links of
 * Clinic24 are shown.
 */
export const showsLink = (booking: Booking, type: BookingTypeCode) =>
  type === 'video_skype' &&
  (isOpen(booking) || booking.video_booking?.provider === VideoProvider.clinic24);

export const hasAdditionalField = ({ additional_field, additional_field_label }: Booking) =>
  additional_field !== undefined && additional_field_label !== null;

/**
 * The alternative start times. The full record has them in `acceptable_booking_dates`, together
 * with the booking's own start. If it has none, use those of the list's record.
 */
const slotsOf = ({
  booking_time_slots: listed,
  acceptable_booking_dates: detailed,
  is_flexible_booking,
  due,
}: Booking): TimeSlot[] => {
  const alternatives = detailed?.filter(
    ({ date, start_time }) => !due?.startsWith(`${date} ${start_time.slice(0, 5)}`),
  );
  const isOnlyListed = !detailed?.length && is_flexible_booking !== false;
  return ((isOnlyListed ? listed : alternatives) ?? []).map(
    ({ id, booking_id, date, start_time, end_time, created_at, updated_at }) => ({
      id,
      booking_id,
      date,
      start_time,
      end_time,
      created_at,
      updated_at,
    }),
  );
};

/**
 * The requested gender and levels. No gender in the record means that either is fine: select both.
 */
const preferencesOf = ({ gender, translator_levels }: Booking): InterpreterPreferences => {
  const codes = gender?.split(',').filter(Boolean) ?? [];
  const isOpenToAll = !codes.length && getInfo('BOOK_SPECIFIC_LEVEL');
  return {
    genders: genders().flatMap(({ code }) => (isOpenToAll || codes.includes(code) ? code : [])),
    levelIds: (translator_levels ?? []).map(({ translator_level_id }) => translator_level_id),
  };
};

/** The values of the form for a saved booking. */
export const fieldsOf = (booking: Booking): OrderFields => {
  const [day = '', time = '00:00:00'] = (booking.due ?? '').split(' ');
  const { video_booking: video, messages, type } = booking;
  const countries = booking.countries ?? [];
  const isElsewhere = type === 'video_skype';
  return {
    ...newOrderOnlyFields,
    type,
    languageId: booking.from_language_id ?? null,
    dueDate: booking.due_date ?? day,
    startTime: time,
    duration: booking.duration ?? 0,
    time_slots: slotsOf(booking),
    preferences: preferencesOf(booking),
    selectedCountries: countries.map(({ iso }) => ({
      id: iso,
      name: Countries[iso] ?? iso,
    })),
    countries_required: countries.length && Number(booking.countries_required ?? 1) ? 1 : 0,
    address: booking.address ?? '',
    city: booking.city ?? '',
    instructions: entryOf('instructions', booking.instructions),
    skypeBookingVideoApp: (isElsewhere && video?.provider) || '',
    // Leave out links that Clinic24 has created: they don't work on other platforms.
    videoUrl: (isElsewhere && video?.provider !== VideoProvider.clinic24 && video?.url) || '',
    bookerName: entryOf('booker_name', booking.booker_name),
    reference: entryOf('reference', booking.reference),
    staffName: entryOf('staff_name', booking.staff_name),
    additionalField: booking.additional_field ?? '',
    message: messages?.message ?? '',
    messageAttachments: messages?.files ?? [],
    ...recipientFieldsOf(booking.notification_types ?? []),
  };
};

/**
 * Returns a list with the additional field if the customer's contract requires it and it is empty.
 */
const missingExtra = (booking: Booking, { additionalField }: OrderFields) =>
  hasAdditionalField(booking) && booking.additional_field && !additionalField.trim()
    ? ['additionalField']
    : [];

/**
 * Returns the function that finds empty required fields. Fields that aren't shown are never
 * required.
 */
const missingFrom = (booking: Booking) => (fields: OrderFields) => {
  const { type, address, city, duration } = fields;
  const isPlanned = !booking.is_immediate;
  return [
    ...(!isPlanned && !duration ? ['duration'] : []),
    ...(isPlanned && showsLink(booking, type) ? missingLink(fields) : []),
    ...(isPlanned && showsPlace(booking, type) && !address.trim() ? ['address'] : []),
    ...(isPlanned && showsCity(booking, type) && !city.trim() ? ['city'] : []),
    ...missingExtra(booking, fields),
    ...missingRecipient(fields),
  ];
};

/**
 * Whether an accepted booking begins so soon that the late-cancellation rule applies. Most of its
 * fields are locked then.
 */
const isTooLate = ({ status_id, due, late_cancellation_rule: rule }: Booking) => {
  if (!rule || status_id !== assigned) return false;
  return dayjs().isAfter(dayjs(due).subtract(Number.parseInt(String(rule.hours), 10), 'hours'));
};

/**
 * The fields that are locked once the late-cancellation rule applies. An attempt to edit one shows
 * a message.
 */
export const lateFields = (booking: Booking): (keyof OrderFields)[] =>
  isTooLate(booking)
    ? [
        'languageId',
        'selectedCountries',
        'countries_required',
        'dueDate',
        'startTime',
        'type',
        'address',
        'city',
        'skypeBookingVideoApp',
        'videoUrl',
        'preferences',
        'emails',
      ]
    : [];

/** Rejects edits with a message once the late-cancellation rule applies. */
export const lockOf = (booking: Booking): Pick<OrderForm, 'isLocked' | 'warnIfLocked'> => ({
  isLocked: () => isTooLate(booking),
  warnIfLocked(field) {
    if (!isTooLate(booking)) return false;
    const time = dayjs(booking.due).format('YYYY-MM-DD HH:mm:ss');
    const label = get('DISABLED_DUETO_LATE_CANCEL', { time, fieldName: get(field).trim() });
    showMessage('warning', label);
    return true;
  },
});

export const createEditForm = (booking: Booking): OrderForm =>
  createForm(fieldsOf(booking), { missingIn: missingFrom(booking), ...lockOf(booking) });

/** Send "" for a text that was cleared: the server keeps texts that are left out. */
const clearable = (text: string | undefined, saved: unknown) => text || (saved ? '' : undefined);

const meetingOf = (
  { video_booking: saved }: Booking,
  { type, skypeBookingVideoApp: app, videoUrl }: OrderFields,
) => {
  if (type === 'video') return { video_provider: 'jitsi' };
  if (type !== 'video_skype') return {};
  // The form doesn't show the link that Clinic24 has generated: keep it.
  const link = videoUrl || (saved?.provider === app ? saved.url : '');
  return { video_provider: app || 'skype', video_url: link };
};

const placeOf = ({ instructions, city }: Booking, fields: OrderFields): Partial<WithoutFiles> =>
  needsAddress(fields.type)
    ? {
        instructions: clearable(fields.instructions[0]?.instructions, instructions),
        ...(fields.address && { address: fields.address }),
        // The old city belongs to the previous address: clear it if the new one has none.
        city: clearable(fields.city, city),
      }
    : {};

/**
 * All recipients of the confirmation. The form only shows some of them: replace those if they were
 * edited, and keep the others.
 */
const notificationTypesOf = ({ notification_types }: Booking, fields: OrderFields) => {
  const saved = (notification_types ?? []).filter(({ recipient }) => recipient);
  const { selectedNotificationType: _type, ...savedFields } = recipientFieldsOf(saved);
  const { selectedNotificationType, emails, fax, sms } = fields;
  if (equal({ emails, fax, sms }, savedFields)) return saved;
  const ofType = saved.filter(({ type }) => type === selectedNotificationType);
  const shown = selectedNotificationType === 'email' ? ofType : ofType.slice(0, 1);
  return [...recipientsOf(fields), ...saved.filter((each) => !shown.includes(each))];
};

/**
 * The part of the request that all edit forms share. Fields that the form doesn't show keep their
 * value.
 */
const orderOf = (booking: Booking, fields: OrderFields) => {
  return {
    id: booking.id,
    from_language_id: fields.languageId!,
    // Keep the saved target language: bookings that weren't made in the app can have another one
    // than new orders.
    to_language_id: booking.to_language_id ?? targetLanguageId(),
    due: `${fields.dueDate} ${withSeconds(fields.startTime)}`,
    notification_types: notificationTypesOf(booking, fields),
    staff_name: clearable(fields.staffName[0]?.staff_name, booking.staff_name),
    reference: clearable(fields.reference[0]?.reference, booking.reference),
    booker_name: clearable(fields.bookerName[0]?.booker_name, booking.booker_name),
    additional_field: clearable(fields.additionalField, booking.additional_field),
    message: clearable(fields.message, booking.messages?.message),
    last_updated_by: AppStore.getState().user.userDetails?.id,
  };
};

// Shared by the edit forms of messages and translations.

export const missingSharedFields = (booking: Booking, fields: OrderFields) => [
  ...missingExtra(booking, fields),
  // An e-mail recipient is optional here, but a fax or mobile number is required.
  ...(fields.selectedNotificationType === 'email' ? [] : missingRecipient(fields)),
];

export const sharedOrderFields = (booking: Booking, fields: OrderFields) => ({
  ...orderOf(booking, fields),
  accepted_via: clientName,
});

/**
 * The alternative times for the request. Unchanged ones are sent as they were saved, with their
 * ids.
 */
const slotsFrom = (booking: Booking, { time_slots }: OrderFields) => {
  const timesOf = ({ date, start_time, end_time }: TimeSlot) =>
    `${date} ${clockOf(start_time)} ${clockOf(end_time)}`;
  const saved = new Map(slotsOf(booking).map((slot) => [timesOf(slot), slot]));
  return time_slots.map((slot) => saved.get(timesOf(slot)) ?? slot);
};

/** Maps a booking to its edit form and back. */
export const bookingMapping: FormMapping<OrderFields> = {
  fieldsOf,
  topics: bookingTopics,
  lockedFields(booking, fields) {
    if (!hasStatus(booking, assigned)) return [];
    const isLate = isTooLate(booking);
    const type = isLate ? booking.type : fields.type;
    return [
      'time_slots',
      ...lateFields(booking),
      ...(isLate ? (['message'] as const) : []),
      ...(isLate && !booking.is_immediate ? (['duration'] as const) : []),
      ...(needsAddress(type) && !showsPlace(booking, type)
        ? (['address', 'city', 'instructions'] as const)
        : []),
    ];
  },
  orderOf(booking, fields, message_files) {
    const { dueDate: date, selectedCountries, time_slots } = fields;
    return {
      ...orderOf(booking, fields),
      type: fields.type,
      is_immediate: booking.is_immediate ?? undefined,
      date,
      time: withSeconds(fields.startTime),
      duration: fields.duration,
      gender: requiredGender(fields.preferences!.genders),
      translator_levels: fields.preferences!.levelIds,
      message_files,
      ...placeOf(booking, fields),
      ...(meetingOf(booking, fields) as Partial<WithoutFiles>),
      created_via: clientName,
      countries: selectedCountries.map(({ id: code }) => code),
      countries_required: selectedCountries.length ? fields.countries_required : 0,
      ...(time_slots.length && { time_slots: slotsFrom(booking, fields) }),
    };
  },
};
