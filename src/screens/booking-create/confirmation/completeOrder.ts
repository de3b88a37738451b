import { Config } from '@/core/config';
import { VideoProvider } from '@/core/constants';
import { clientName } from '@/core/http/api';
import { readContract } from '@/store/bookings/contract';
import type { BookingOrder } from '@/store/bookings/forms';
import { needsAddress } from '../parts/bookingTypes';
import type { OrderFields } from '../parts/order';
import { recipientsOf } from '../parts/recipients';
import type { ConfirmationProps } from './confirmationForm';
import { answersOf, resolveBookingType, type Question } from './customerQuestions';

const meetingFields = (
  type: BookingOrder['type'],
  { skypeBookingVideoApp: app, videoUrl }: OrderFields,
): Partial<BookingOrder> => {
  if (type === 'video') return { video_provider: 'jitsi', video_provider_other: '' };
  if (type !== 'video_skype') return {};
  const provider = app || 'skype';
  return {
    video_provider: provider as BookingOrder['video_provider'],
    video_provider_other: provider,
    // Send no link for Clinic24, which creates its own. The hidden field can still contain the link
    // to another platform.
    video_url: app === VideoProvider.clinic24 ? '' : videoUrl.trim(),
  };
};

/** Empty for types without an address: the hidden field may still contain one. */
const placeFields = (type: BookingOrder['type'], fields: OrderFields): Partial<BookingOrder> => {
  if (!needsAddress(type)) return { address: '', city: '', instructions: '' };
  const { address, city, instructions } = fields;
  return { address, city, instructions: instructions[0]?.instructions ?? '' };
};

export const completeOrder = (
  { booking, validationResponse }: ConfirmationProps,
  questions: Question[],
  fields: OrderFields,
): BookingOrder => {
  const contract = readContract(validationResponse.booking_field);
  const { booking_specific_preference, alternative_languages } = answersOf(questions, fields);
  const resolvedType = resolveBookingType(fields, booking.type, contract.isPhoneAgreed);
  const hasMessageFiles = booking.type !== 'text_translation' && booking.type !== 'convey';
  return {
    ...booking,
    ...resolvedType,
    notification_types: recipientsOf(fields),
    alternative_languages,
    booker_name: fields.bookerName[0]?.booker_name ?? '',
    reference: fields.reference[0]?.reference ?? '',
    staff_name: fields.staffName[0]?.staff_name ?? '',
    lma: fields.lma,
    additional_field: fields.additionalField,
    additional_field_label: contract.has('additional_field') ? contract.label : null,
    ...placeFields(booking.type, fields),
    ...(contract.has('client_phone') &&
      fields.client_phone && { client_phone: fields.client_phone }),
    message: booking.message || fields.message,
    message_files: hasMessageFiles ? [...fields.messageAttachments, ...fields.newFiles] : [],
    ...(Config.BOOKING_SPECIFIC_PREFERENCE !== 'false' && { booking_specific_preference }),
    created_via: clientName,
    ...meetingFields(resolvedType.type, fields),
  };
};
