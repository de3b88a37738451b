import equal from 'fast-deep-equal';
import { createForm } from '@/components';
import { getInfo } from '@/core/appHelpers';
import { AppStore } from '@/core/appStore';
import { withSeconds } from '@/core/clockTimes';
import { BookingStatus, VideoProvider, type BookingTypeCode } from '@/core/constants';
import { Countries } from '@/core/constants/countries';
import { clockOf, dayjs } from '@/core/dates';
import { origin } from '@/core/http/backend';
import { get } from '@/i18n';
import type { WithoutFiles } from '@/store/bookings/forms';
import type { Booking, TimeSlot } from '@/store/bookings/records';
import { showMessage } from '@/store/kit';
import { genders, needsAddress, ownLanguage, type Wishes } from '../parts/choose';
import { missingLink } from '../parts/DetailFields';
import {
  entryOf,
  genderOf,
  missingRecipient,
  recipientFieldsOf,
  recipientsOf,
  newOrderOnlyFields,
  type OrderFields,
  type OrderForm,
} from '../parts/order';
import { describeTopic, topicOfField, type FormMapping } from './formMapping';

const { pending, assigned, planned, toBePlanned } = BookingStatus;

const isOneOf = (codes: readonly number[], { status_id }: Booking) => codes.includes(status_id);

/** Whether whom and when can still be changed. */
export const isOpen = (booking: Booking) =>
  isOneOf([pending, assigned, planned, toBePlanned], booking);

/** An interpreter who has agreed to come somewhere isn't sent elsewhere, but a call that becomes a meeting needs a place. */
export const showsPlace = (booking: Booking, type: BookingTypeCode) =>
  isOneOf([pending, planned, toBePlanned], booking)
    ? needsAddress(type)
    : booking.status_id === assigned &&
      (type === 'video_physical' || (type === 'physical' && !needsAddress(booking.type)));

export const showsCity = (booking: Booking, type: BookingTypeCode) =>
  type === 'physical' && showsPlace(booking, type);

/** An offered one can have its platform changed where that is Clinic24. */
export const showsLink = (booking: Booking, type: BookingTypeCode) =>
  type === 'video_skype' &&
  (isOpen(booking) || booking.video_booking?.provider === VideoProvider.clinic24);

export const hasAdditionalField = ({ additional_field, additional_field_label }: Booking) =>
  additional_field !== undefined && additional_field_label !== null;

/**
 * A single record says the booking's own time first, and no others by themselves. It judges them for
 * interpreters: where a customer gets none of that, those that the list knows still stand.
 */
const slotsOf = ({
  booking_time_slots: listed,
  acceptable_booking_dates: judged,
  is_flexible_booking,
  due,
}: Booking): TimeSlot[] => {
  const others = judged?.filter(
    ({ date, start_time }) => !due?.startsWith(`${date} ${start_time.slice(0, 5)}`),
  );
  const isListed = !judged?.length && is_flexible_booking !== false;
  return ((isListed ? listed : others) ?? []).map(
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

/** Whom the booking asks for; one that doesn't say takes either gender. */
const wishesOf = ({ gender, translator_levels }: Booking): Wishes => {
  const codes = gender?.split(',').filter(Boolean) ?? [];
  const isOpenToAll = !codes.length && getInfo('BOOK_SPECIFIC_LEVEL');
  return {
    genders: genders().flatMap(({ code }) => (isOpenToAll || codes.includes(code) ? code : [])),
    levelIds: (translator_levels ?? []).map(({ translator_level_id }) => translator_level_id),
  };
};

/** The form as the booking fills it. */
export const fieldsOf = (booking: Booking): OrderFields => {
  const [day = '', time = '00:00:00'] = (booking.due ?? '').split(' ');
  const { video_booking: video, messages, type } = booking;
  const isElsewhere = type === 'video_skype';
  return {
    ...newOrderOnlyFields,
    type,
    languageId: booking.from_language_id ?? null,
    dueDate: booking.due_date ?? day,
    startTime: time,
    duration: booking.duration ?? 0,
    time_slots: slotsOf(booking),
    wishes: wishesOf(booking),
    selectedCountries: (booking.countries ?? []).map(({ iso }) => ({
      id: iso,
      name: Countries[iso] ?? iso,
    })),
    countries_required: Number(booking.countries_required ?? 1) === 0 ? 0 : 1,
    address: booking.address ?? '',
    city: booking.city ?? '',
    instructions: entryOf('instructions', booking.instructions),
    skypeBookingVideoApp: (isElsewhere && video?.provider) || '',
    // Clinic24 gives a link of its own, which leads nowhere else.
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

/** The customer's contract may ask for a field of its own. */
const missingExtra = (booking: Booking, { additionalField }: OrderFields) =>
  hasAdditionalField(booking) && booking.additional_field && !additionalField.trim()
    ? ['additionalField']
    : [];

/** Only what is shown can be missing. */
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

/** Whether it is too late to change what the interpreter has agreed to. */
const isBound = ({ status_id, due, late_cancellation_rule: rule }: Booking) => {
  if (!rule || status_id !== assigned) return false;
  return dayjs().isAfter(dayjs(due).subtract(Number.parseInt(String(rule.hours), 10), 'hours'));
};

/** What becomes of a change that comes too late: the customer is told, and the field stays as it was. */
export const lockOf = (booking: Booking): Pick<OrderForm, 'isLocked' | 'warnIfLocked'> => ({
  isLocked: () => isBound(booking),
  warnIfLocked(field) {
    if (!isBound(booking)) return false;
    const time = dayjs(booking.due).format('YYYY-MM-DD HH:mm:ss');
    const label = get('DISABLED_DUETO_LATE_CANCEL', { time, fieldName: get(field).trim() });
    showMessage('warning', label);
    return true;
  },
});

export const createEditForm = (booking: Booking): OrderForm =>
  createForm(fieldsOf(booking), { missingIn: missingFrom(booking), ...lockOf(booking) });

/** What was emptied has to be said: a text that isn't sent stays on the booking. */
const textOf = (now: string | undefined, before: unknown) => now || (before ? '' : undefined);

const meetingOf = (
  { video_booking: now }: Booking,
  { type, skypeBookingVideoApp: app, videoUrl }: OrderFields,
) => {
  if (type === 'video') return { video_provider: 'jitsi' };
  if (type !== 'video_skype') return {};
  // The link that Clinic24 has given stays.
  const link = videoUrl || (now?.provider === app ? now.url : '');
  return { video_provider: app || 'skype', video_url: link };
};

const placeOf = ({ instructions, city }: Booking, fields: OrderFields): Partial<WithoutFiles> =>
  needsAddress(fields.type)
    ? {
        instructions: textOf(fields.instructions[0]?.instructions, instructions),
        ...(fields.address && { address: fields.address }),
        // That of the address before would stay beside one that was typed.
        city: textOf(fields.city, city),
      }
    : {};

/** Who is told: all as it stands where that was left alone, else those in the form beside whom it doesn't show. */
const toldOf = ({ notification_types }: Booking, fields: OrderFields) => {
  const told = (notification_types ?? []).filter(({ recipient }) => recipient);
  const { selectedNotificationType: _way, ...before } = recipientFieldsOf(told);
  const { selectedNotificationType: way, emails, fax, sms } = fields;
  if (equal({ emails, fax, sms }, before)) return told;
  const own = told.filter(({ type }) => type === way);
  const shown = way === 'email' ? own : own.slice(0, 1);
  return [...recipientsOf(fields), ...told.filter((each) => !shown.includes(each))];
};

/** What any form may say of its booking; what is neither shown nor changed stays as it is. */
const orderOf = (booking: Booking, fields: OrderFields) => {
  const { userDetails, tenant } = AppStore.getState().user;
  return {
    id: booking.id,
    from_language_id: fields.languageId!,
    // One that was made elsewhere may be for another than the customer's own.
    to_language_id: booking.to_language_id ?? ownLanguage(tenant),
    due: `${fields.dueDate} ${withSeconds(fields.startTime)}`,
    notification_types: toldOf(booking, fields),
    staff_name: textOf(fields.staffName[0]?.staff_name, booking.staff_name),
    reference: textOf(fields.reference[0]?.reference, booking.reference),
    booker_name: textOf(fields.bookerName[0]?.booker_name, booking.booker_name),
    additional_field: textOf(fields.additionalField, booking.additional_field),
    message: textOf(fields.message, booking.messages?.message),
    last_updated_by: userDetails?.id,
  };
};

// What a message to convey and a written translation have beside their own.

export const missingSharedFields = (booking: Booking, fields: OrderFields) => [
  ...missingExtra(booking, fields),
  // Nobody has to be told by mail, but a number that is empty can't be saved.
  ...(fields.selectedNotificationType === 'email' ? [] : missingRecipient(fields)),
];

export const sharedOrderFields = (booking: Booking, fields: OrderFields) => ({
  ...orderOf(booking, fields),
  accepted_via: origin,
});

/** Those that the booking has go back with all that it says of them. */
const slotsFrom = (booking: Booking, { time_slots }: OrderFields) => {
  const timeOf = ({ date, start_time, end_time }: TimeSlot) =>
    `${date} ${clockOf(start_time)} ${clockOf(end_time)}`;
  const stored = new Map(slotsOf(booking).map((slot) => [timeOf(slot), slot]));
  return time_slots.map((slot) => stored.get(timeOf(slot)) ?? slot);
};

/** How a form sees a booking that is changed in all its parts. */
export const bookingMapping: FormMapping<OrderFields> = {
  fieldsOf,
  titles: topicOfField,
  describe: describeTopic,
  orderOf(booking, fields, message_files) {
    const { dueDate: date, selectedCountries, time_slots } = fields;
    return {
      ...orderOf(booking, fields),
      type: fields.type,
      is_immediate: booking.is_immediate ?? undefined,
      date,
      time: withSeconds(fields.startTime),
      duration: fields.duration,
      gender: genderOf(fields.wishes!.genders),
      translator_levels: fields.wishes!.levelIds,
      message_files,
      ...placeOf(booking, fields),
      ...(meetingOf(booking, fields) as Partial<WithoutFiles>),
      created_via: origin,
      countries: selectedCountries.map(({ id: code }) => code),
      countries_required: selectedCountries.length ? fields.countries_required : 0,
      ...(time_slots.length && { time_slots: slotsFrom(booking, fields) }),
    };
  },
};
