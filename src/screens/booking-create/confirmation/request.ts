/*
 * Merges a validated booking with the fields of its confirmation into the order to place.
 * requestOf reads the contract, lets the answered questions settle the preferences and the booking
 * type, and then lays the entered values over the booking. meetingOf adds the video details last,
 * based on the type that came out of the answers.
 */
import { Config } from '@/core/config';
import { VideoProvider } from '@/core/constants';
import { origin } from '@/core/http/origin';
import type { BookingOrder } from '@/store/bookings/forms';
import { recipientsOf } from '../details/form';
import { hasPlace } from '../parts/options';
import { readContract } from './contract';
import type { ConfirmationFields, ConfirmationProps } from './fields';
import { answersOf, typeAfter } from './questions';

type Provider = BookingOrder['video_provider'];

const meetingOf = (
  type: BookingOrder['type'],
  { skypeBookingVideoApp: app, videoUrl }: ConfirmationFields,
): Partial<BookingOrder> => {
  if (type === 'video') return { video_provider: 'jitsi', video_provider_other: '' };
  if (type !== 'video_skype') return {};
  // With no app chosen, both provider fields become skype.
  const provider = app || 'skype';
  return {
    video_provider: provider as Provider,
    video_provider_other: provider,
    // That one sends its own link.
    video_url: app === VideoProvider.clinic24 ? '' : videoUrl.trim(),
  };
};

/** The order with all that its confirmation adds: this is what is placed. */
export const requestOf = (
  { booking, validationResponse }: ConfirmationProps,
  fields: ConfirmationFields,
): BookingOrder => {
  const contract = readContract(validationResponse.booking_field);
  // These questions must already carry their answers in value, since both the preferences and the
  // type are derived from them.
  const { bookingSpecificQuestions: questions } = fields;
  const { booking_specific_preference, alternative_languages } = answersOf(
    questions,
    fields.selectedRelatedLanguages,
  );
  // Can differ from booking.type: a physical booking becomes phone after a yes to phone.
  const kind = typeAfter(questions, booking.type, contract.isPhoneAgreed);
  const takesFiles = booking.type !== 'text_translation' && booking.type !== 'convey';
  // Later spreads win, so the booking must come first and the settled type after it. The address
  // depends on the type as booked, so switching to phone does not by itself clear it. A message
  // already in the booking takes precedence over the one entered here.
  return {
    ...booking,
    ...kind,
    notification_types: recipientsOf(fields),
    alternative_languages,
    booker_name: fields.bookerName[0]?.booker_name ?? '',
    reference: fields.reference[0]?.reference ?? '',
    staff_name: fields.staffName[0]?.staff_name ?? '',
    lma: fields.lma,
    additional_field: fields.additionalField,
    additional_field_label: contract.has('additional_field') ? contract.label : null,
    // Where nobody meets it is empty: one may still be there from before another type was chosen.
    ...(hasPlace(booking.type)
      ? { address: fields.address, city: fields.city }
      : { address: '', city: '' }),
    instructions: fields.instructions[0]?.instructions ?? '',
    ...(contract.has('client_phone') &&
      fields.client_phone && { client_phone: fields.client_phone }),
    message: booking.message || fields.message,
    ...(takesFiles && { message_files: fields.newFiles }),
    ...(Config.BOOKING_SPECIFIC_PREFERENCE !== 'false' && { booking_specific_preference }),
    created_via: origin,
    ...meetingOf(kind.type, fields),
  };
};
