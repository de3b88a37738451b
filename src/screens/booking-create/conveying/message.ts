import { createForm } from '@/components';
import { withSeconds } from '@/core/clockTimes';
import { writtenText } from '@/core/sharedHelpers';
import type { BookingOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import type { Tenant } from '@/store/user/records';
import { fieldsOf, lockOf, missingSharedFields, sharedOrderFields } from '../edit/changeBooking';
import { describeTopic, topicOfField, type FormMapping } from '../edit/formMapping';
import { ownLanguage } from '../parts/choose';
import { emptyOrder, type OrderFields, type OrderForm } from '../parts/order';

type Message = {
  /** Null until something is typed; what is emptied again the back-end judges. */
  conveyMessage: string | null;
  phoneNumber: string | null;
  /** What else the interpreter should know. */
  conveyInstructions: string | null;
};

/** A message that somebody is phoned about, by its date and time at the latest. */
export type MessageFields = OrderFields & Message;
export type MessageForm = OrderForm<MessageFields>;

/** Minutes that passing on a message takes. */
const DURATION = 20;

const missingIn = (fields: MessageFields): string[] => {
  const needed = ['languageId', 'conveyMessage', 'dueDate', 'startTime', 'phoneNumber'] as const;
  return needed.filter(
    (field) =>
      fields[field] === null || ((field === 'dueDate' || field === 'startTime') && !fields[field]),
  );
};

export const newMessage = (message: Partial<MessageFields> = {}): MessageForm =>
  createForm<MessageFields>(
    {
      ...emptyOrder,
      conveyMessage: null,
      conveyInstructions: null,
      phoneNumber: null,
      ...message,
    },
    { missingIn },
  );

/** The form after its order: the message stays in it, and what its confirmation asked for goes. */
export const nextMessage = (form: MessageForm): MessageForm => {
  const { languageId, conveyMessage, conveyInstructions, phoneNumber, ...fields } = form.get();
  const { dueDate, startTime, newFiles } = fields;
  const message = { languageId, conveyMessage, conveyInstructions, phoneNumber };
  return newMessage({ ...message, dueDate, startTime, newFiles });
};

/** The order that the form comes to; its confirmation adds whom to tell. */
export const toMessageRequest = (fields: MessageFields, tenant: Tenant): BookingOrder => ({
  type: 'convey',
  is_immediate: 0,
  duration: DURATION,
  from_language_id: fields.languageId!,
  to_language_id: ownLanguage(tenant),
  date: fields.dueDate,
  gender: '',
  translator_levels: [],
  time: withSeconds(fields.startTime),
  convey: {
    message: fields.conveyMessage,
    phone: fields.phoneNumber,
    email: '',
    additional_info: fields.conveyInstructions,
  },
  convey_files: fields.newFiles,
});

/** How a form sees a message that was ordered before. */
export const messageMapping: FormMapping<MessageFields> = {
  titles: {
    ...topicOfField,
    conveyMessage: 'MESSAGE_TO_BE_CONVEYED',
    conveyInstructions: 'OTHER_INSTRUCTIONS_TO_INTERPRETER',
    phoneNumber: 'PATIENT_PHONE',
  },
  describe: describeTopic,
  fieldsOf: (booking) => ({
    ...fieldsOf(booking),
    conveyMessage: booking.convey?.message ?? '',
    conveyInstructions: writtenText(booking.convey?.additional_info),
    phoneNumber: booking.convey?.phone ?? '',
  }),
  orderOf: (booking, fields, message_files) => ({
    ...sharedOrderFields(booking, fields),
    type: 'convey',
    is_immediate: 0,
    duration: booking.duration ?? DURATION,
    convey: {
      id: booking.convey?.id,
      message: fields.conveyMessage,
      phone: fields.phoneNumber,
      additional_info: fields.conveyInstructions,
    },
    message_files,
  }),
};

export const createMessageEditForm = (booking: Booking): MessageForm =>
  createForm<MessageFields>(messageMapping.fieldsOf(booking), {
    ...lockOf(booking),
    missingIn: (fields) => [...missingIn(fields), ...missingSharedFields(booking, fields)],
  });
