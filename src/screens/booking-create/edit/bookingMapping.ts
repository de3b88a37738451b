/*
 * Translates between a saved booking and the form that edits it. `createEditForm` fills a form
 * from the booking and adds its required fields and locks. `bookingMapping` is what `buildChange`
 * uses to read a booking as fields, group them by topic and turn them into an order. The same
 * mapping tells which fields are locked once an interpreter has accepted. The place and video
 * helpers return an empty object if the booking type has no use for them, so their keys stay out
 * of the order.
 */
import { createForm } from '@/components';
import { withSeconds } from '@/core/clockTimes';
import { BookingStatus } from '@/core/constants';
import { clockOf } from '@/core/dates';
import { clientName } from '@/core/http/api';
import type { WithoutFiles } from '@/store/bookings/forms';
import type { Booking, TimeSlot } from '@/store/bookings/records';
import { needsAddress } from '../parts/bookingTypes';
import { requiredGender } from '../parts/levels';
import { missingLink } from '../parts/MeetingLink';
import { trueKeys, type OrderFields, type OrderForm } from '../parts/order';
import { missingRecipient } from '../parts/recipients';
import {
  fieldsLockedLate,
  isTooLateToChange,
  lockRules,
  showsCity,
  showsLink,
  showsPlace,
} from './editRules';
import { bookingTopics, type FormMapping } from './formMapping';
import {
  clearable,
  missingAdditionalField,
  savedTimeSlots,
  sharedFieldsOf,
  sharedRequest,
} from './sharedMapping';

/**
 * Returns the required fields that are empty. Fields that the form doesn't show for this booking
 * aren't required.
 */
const missingFrom = (booking: Booking) => (fields: OrderFields) => {
  // The booking is fixed when the form is created, while the fields are passed in for each check.
  // An address or city of spaces counts as empty. A duration of 0 is reported just for immediate
  // bookings.
  const { type, address, city, duration } = fields;
  const isPlanned = !booking.is_immediate;
  return [
    ...trueKeys({
      duration: !isPlanned && !duration,
      address: isPlanned && showsPlace(booking, type) && !address.trim(),
      city: isPlanned && showsCity(booking, type) && !city.trim(),
    }),
    ...(isPlanned && showsLink(booking, type) ? missingLink(fields) : []),
    ...missingAdditionalField(booking, fields),
    ...missingRecipient(fields),
  ];
};

/**
 * Uses the same `sharedFieldsOf` as `fieldsOf` below, so that the form and a booking can be
 * compared field by field.
 */
export const createEditForm = (booking: Booking): OrderForm =>
  createForm(sharedFieldsOf(booking), { missingIn: missingFrom(booking), ...lockRules(booking) });

/**
 * Only `video_skype` carries a link. If the platform changes from zoom to clinic and the link
 * field is empty, the saved link no longer matches the platform and an empty link is sent.
 */
const meetingFields = (
  { video_booking: saved }: Booking,
  { type, skypeBookingVideoApp: app, videoUrl }: OrderFields,
) => {
  if (type === 'video') return { video_provider: 'jitsi' };
  if (type !== 'video_skype') return {};
  // Keep the saved link: the form doesn't show links that the video service Clinic24 has created.
  const link = videoUrl || (saved?.provider === app ? saved.url : '');
  return { video_provider: app || 'skype', video_url: link };
};

/**
 * An empty address is left out of the order, while city and instructions go through `clearable`
 * together with their saved values.
 */
const placeFields = (saved: Booking, fields: OrderFields): Partial<WithoutFiles> => {
  if (!needsAddress(fields.type)) return {};
  return {
    instructions: clearable(fields.instructions[0]?.instructions, saved.instructions),
    ...(fields.address && { address: fields.address }),
    city: clearable(fields.city, saved.city),
  };
};

/** Unchanged alternative times are sent as they were saved, with their ids. */
const timeSlotsOf = (booking: Booking, { time_slots }: OrderFields) => {
  // Saved times can have seconds where the form's have none, so both are cut to the same form:
  // 13:00:00 to 14:30:00 on 2030-05-06 gives the key "2030-05-06 13:00 14:30".
  const keyOf = ({ date, start_time, end_time }: TimeSlot) =>
    `${date} ${clockOf(start_time)} ${clockOf(end_time)}`;
  const saved = new Map(savedTimeSlots(booking).map((slot) => [keyOf(slot), slot]));
  // `buildChange` strips the ids from the slots, and this lookup brings them back. A slot with
  // another date, start or end finds no match and is sent as it is in the fields.
  return time_slots.map((slot) => saved.get(keyOf(slot)) ?? slot);
};

export const bookingMapping: FormMapping<OrderFields> = {
  fieldsOf: sharedFieldsOf,
  topics: bookingTopics,
  lockedFields(booking, fields) {
    if (booking.status_id !== BookingStatus.assigned) return [];
    const isLate = isTooLateToChange(booking);
    // When it is too late, the place check below goes by the saved type, not by the one chosen in
    // the form.
    const type = isLate ? booking.type : fields.type;
    // The lines below push onto this array, so `fieldsLockedLate` must return a new one for each
    // call. Otherwise locks would pile up from one booking to the next.
    const locked = fieldsLockedLate(booking);
    // Without alternative times, the customer has changed the duration, which removes them.
    if (isLate || fields.time_slots.length) locked.push('time_slots');
    if (isLate) locked.push('message');
    if (isLate && !booking.is_immediate) locked.push('duration');
    if (needsAddress(type) && !showsPlace(booking, type))
      locked.push('address', 'city', 'instructions');
    return locked;
  },
  orderOf(booking, fields, message_files) {
    // `preferences` must be set by now, as it is read without a check. Later keys replace those of
    // `sharedRequest` with the same name. Without alternative times, the `time_slots` key is left
    // out.
    const { dueDate: date, selectedCountries, time_slots } = fields;
    return {
      ...sharedRequest(booking, fields),
      type: fields.type,
      is_immediate: booking.is_immediate ?? undefined,
      date,
      time: withSeconds(fields.startTime),
      duration: fields.duration,
      gender: requiredGender(fields.preferences!.genders),
      translator_levels: fields.preferences!.levelIds,
      message_files,
      ...placeFields(booking, fields),
      ...(meetingFields(booking, fields) as Partial<WithoutFiles>),
      created_via: clientName,
      countries: selectedCountries.map(({ id }) => id),
      countries_required: selectedCountries.length ? fields.countries_required : 0,
      ...(time_slots.length && { time_slots: timeSlotsOf(booking, fields) }),
    };
  },
};
