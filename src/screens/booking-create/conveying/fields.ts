import type { Id } from '@/core/http/endpoints';
import type { BookingOrder, OrderDraft } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import type { Tenant } from '@/store/user/records';
import { origin } from '@/core/http/origin';
import {
  createDetails,
  missingRecipient,
  type DetailFields,
  type DetailsForm,
} from '../details/form';
import { toldOf } from '../edit/change';
import { fieldsOf, hasAdditionalField, lockOf, type EditFields } from '../edit/fields';
import { ownLanguage } from '../parts/options';

/** A message that somebody is phoned about. Nothing is there until it is entered. */
type Message = {
  languageId: Id | null;
  conveyMessage: string | null;
  /** What else the interpreter should know. */
  conveyInstructions: string | null;
  phoneNumber: string | null;
  /** By when it has to have arrived: "YYYY-MM-DD" and "HH:mm:ss". */
  dueDate: string | null;
  startTime: string | null;
};

export type MessageForm = DetailsForm<DetailFields & Message>;
export type MessageEditFields = EditFields & Message;

/** Minutes that passing on a message takes. */
const DURATION = 20;

const needed = [
  'languageId',
  'conveyMessage',
  'dueDate',
  'startTime',
  'phoneNumber',
] as const satisfies (keyof Message)[];

/** The back-end judges what is empty again. */
const missingIn = (fields: Message): string[] =>
  needed.filter((field) => fields[field] === null || fields[field] === undefined);

const noDetails: DetailFields = {
  selectedNotificationType: null,
  emails: [],
  fax: '',
  sms: '',
  bookerName: [],
  reference: [],
  staffName: [],
  instructions: [],
  additionalField: '',
  address: '',
  city: '',
  skypeBookingVideoApp: '',
  videoUrl: '',
  message: '',
  newFiles: [],
  wasTried: false,
};

export const newMessage = (): MessageForm =>
  createDetails<DetailFields & Message>(
    {
      ...noDetails,
      languageId: null,
      conveyMessage: null,
      conveyInstructions: null,
      phoneNumber: null,
      dueDate: null,
      startTime: null,
    },
    { missingIn },
  );

/** The order that the form comes to; its confirmation adds whom to tell. */
export const orderOf = (fields: DetailFields & Message, tenant: Tenant): OrderDraft => ({
  data: {
    type: 'convey',
    is_immediate: 0,
    duration: DURATION,
    from_language_id: fields.languageId!,
    to_language_id: ownLanguage(tenant),
    date: fields.dueDate!,
    gender: '',
    translator_levels: [],
    time: fields.startTime!,
    convey: {
      message: fields.conveyMessage,
      phone: fields.phoneNumber,
      email: '',
      additional_info: fields.conveyInstructions,
    },
    convey_files: fields.newFiles,
  },
});

/** The form of a message that was ordered before. */
export const openMessage = (booking: Booking): DetailsForm<MessageEditFields> =>
  createDetails(
    {
      ...fieldsOf(booking),
      conveyMessage: booking.convey?.message ?? '',
      conveyInstructions: booking.convey?.additional_info ?? null,
      phoneNumber: booking.convey?.phone ?? '',
    },
    {
      ...lockOf(booking),
      missingIn: (fields) => [
        ...missingIn(fields),
        ...(hasAdditionalField(booking) &&
        booking.additional_field &&
        !fields.additionalField.trim()
          ? ['additionalField']
          : []),
        // Nobody has to be told by mail, but a number that is empty can't be saved.
        ...(fields.selectedNotificationType === 'email' ? [] : missingRecipient(fields)),
      ],
    },
  );

/** The message as it is to be; what the form doesn't show of the booking stays with it. */
export const changeOf = (
  booking: Booking,
  fields: MessageEditFields,
  { id, tenant }: { id?: number; tenant: Tenant },
): BookingOrder & { id: number } => ({
  id: booking.id,
  type: 'convey',
  is_immediate: 0,
  duration: booking.duration ?? DURATION,
  from_language_id: fields.languageId,
  to_language_id: ownLanguage(tenant),
  due: `${fields.dueDate} ${fields.startTime}`,
  convey: {
    id: booking.convey?.id,
    message: fields.conveyMessage,
    phone: fields.phoneNumber,
    additional_info: fields.conveyInstructions,
  },
  message: fields.message,
  message_files: fields.newFiles,
  notification_types: toldOf(booking, fields),
  staff_name: fields.staffName[0]?.staff_name ?? '',
  reference: fields.reference[0]?.reference ?? '',
  booker_name: fields.bookerName[0]?.booker_name ?? '',
  additional_field: fields.additionalField,
  last_updated_by: id,
  accepted_via: origin,
});
