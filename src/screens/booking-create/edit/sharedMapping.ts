import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { withSeconds } from '@/core/clockTimes';
import { getInfo } from '@/core/config';
import { VideoProvider } from '@/core/constants';
import { Countries } from '@/core/constants/countries';
import type { Booking, TimeSlot } from '@/store/bookings/records';
import { entryOf } from '../parts/entries';
import { genders, type InterpreterPreferences } from '../parts/levels';
import { newOrderOnlyFields, targetLanguageId, type OrderFields } from '../parts/order';
import { missingRecipient, recipientFieldsOf, recipientsOf } from '../parts/recipients';
import { hasAdditionalField } from './editRules';

// The fields that the edit forms of bookings, messages and translations share.

/**
 * The alternative start times: `acceptable_booking_dates` without the booking's own start. If that
 * list is empty, `booking_time_slots`.
 */
export const savedTimeSlots = ({
  acceptable_booking_dates: acceptable,
  booking_time_slots: listed,
  is_flexible_booking,
  due,
}: Booking): TimeSlot[] => {
  const alternatives = acceptable?.filter(
    ({ date, start_time }) => !due?.startsWith(`${date} ${start_time.slice(0, 5)}`),
  );
  const isOnlyListed = !acceptable?.length && is_flexible_booking !== false;
  const slots = (isOnlyListed ? listed : alternatives) ?? [];
  return slots.map(({ id, booking_id, date, start_time, end_time, created_at, updated_at }) => ({
    id,
    booking_id,
    date,
    start_time,
    end_time,
    created_at,
    updated_at,
  }));
};

/** A booking without a gender accepts interpreters of both genders: select both. */
const savedPreferences = ({ gender, translator_levels }: Booking): InterpreterPreferences => {
  const saved = gender?.split(',').filter(Boolean) ?? [];
  const acceptsBoth = !saved.length && getInfo('BOOK_SPECIFIC_LEVEL');
  const codes = genders().map(({ code }) => code);
  return {
    genders: codes.filter((code) => acceptsBoth || saved.includes(code)),
    levelIds: (translator_levels ?? []).map(({ translator_level_id }) => translator_level_id),
  };
};

export const sharedFieldsOf = (booking: Booking): OrderFields => {
  const { type, video_booking: video, messages } = booking;
  const [date = '', time = '00:00:00'] = (booking.due ?? '').split(' ');
  const countries = booking.countries ?? [];
  const hasLink = type === 'video_skype';
  return {
    ...newOrderOnlyFields,
    type,
    languageId: booking.from_language_id ?? null,
    dueDate: booking.due_date ?? date,
    startTime: time,
    duration: booking.duration ?? 0,
    time_slots: savedTimeSlots(booking),
    preferences: savedPreferences(booking),
    selectedCountries: countries.map(({ iso }) => ({ id: iso, name: Countries[iso] ?? iso })),
    countries_required: countries.length && Number(booking.countries_required ?? 1) ? 1 : 0,
    address: booking.address ?? '',
    city: booking.city ?? '',
    instructions: entryOf('instructions', booking.instructions),
    skypeBookingVideoApp: (hasLink && video?.provider) || '',
    // Leave out links that Clinic24 has created: they don't work if the user selects another
    // platform.
    videoUrl: (hasLink && video?.provider !== VideoProvider.clinic24 && video?.url) || '',
    bookerName: entryOf('booker_name', booking.booker_name),
    reference: entryOf('reference', booking.reference),
    staffName: entryOf('staff_name', booking.staff_name),
    additionalField: booking.additional_field ?? '',
    message: messages?.message ?? '',
    messageAttachments: messages?.files ?? [],
    ...recipientFieldsOf(booking.notification_types ?? []),
  };
};

/** The additional field is required if it had a value before. */
export const missingAdditionalField = (booking: Booking, { additionalField }: OrderFields) =>
  hasAdditionalField(booking) && booking.additional_field && !additionalField.trim()
    ? ['additionalField']
    : [];

/**
 * Messages and translations can be saved without an e-mail recipient, but not without the number
 * for a fax or SMS.
 */
export const missingSharedFields = (booking: Booking, fields: OrderFields) => [
  ...missingAdditionalField(booking, fields),
  ...(fields.selectedNotificationType === 'email' ? [] : missingRecipient(fields)),
];

/** Returns "" for a text that was cleared: the server keeps texts that are left out. */
export const clearable = (text: string | undefined, saved: unknown) =>
  text || (saved ? '' : undefined);

/**
 * Returns the recipients in the form, and the saved ones that the form doesn't show, such as those
 * of another type.
 */
const notificationTypesOf = ({ notification_types }: Booking, fields: OrderFields) => {
  const saved = (notification_types ?? []).filter(({ recipient }) => recipient);
  const { selectedNotificationType: _type, ...savedFields } = recipientFieldsOf(saved);
  const { selectedNotificationType, emails, fax, sms } = fields;
  if (equal({ emails, fax, sms }, savedFields)) return saved;
  const ofSelectedType = saved.filter(({ type }) => type === selectedNotificationType);
  const shown = selectedNotificationType === 'email' ? ofSelectedType : ofSelectedType.slice(0, 1);
  return [...recipientsOf(fields), ...saved.filter((each) => !shown.includes(each))];
};

export const sharedRequest = (booking: Booking, fields: OrderFields) => ({
  id: booking.id,
  from_language_id: fields.languageId!,
  // Keep the saved target language: bookings made outside of the app can have another one than new
  // orders.
  to_language_id: booking.to_language_id ?? targetLanguageId(),
  due: `${fields.dueDate} ${withSeconds(fields.startTime)}`,
  notification_types: notificationTypesOf(booking, fields),
  staff_name: clearable(fields.staffName[0]?.staff_name, booking.staff_name),
  reference: clearable(fields.reference[0]?.reference, booking.reference),
  booker_name: clearable(fields.bookerName[0]?.booker_name, booking.booker_name),
  additional_field: clearable(fields.additionalField, booking.additional_field),
  message: clearable(fields.message, booking.messages?.message),
  last_updated_by: AppStore.getState().user.userDetails?.id,
});
