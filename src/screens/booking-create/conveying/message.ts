import { createForm } from '@/components';
import { withSeconds } from '@/core/clockTimes';
import { writtenText } from '@/core/serverValues';
import type { BookingOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import {
  fieldsOf,
  lateFields,
  lockOf,
  missingSharedFields,
  sharedOrderFields,
} from '../edit/changeBooking';
import { bookingTopics, type FormMapping } from '../edit/formMapping';
import { targetLanguageId, emptyOrder, type OrderFields, type OrderForm } from '../parts/order';

type Message = {
  /**
   * Null until the user types something. Only null is marked as a missing field: a text that was
   * cleared again is left to the server's validation.
   */
  conveyMessage: string | null;
  phoneNumber: string | null;
  /** Further instructions for the interpreter. */
  conveyInstructions: string | null;
};

/**
 * The fields of a message that an interpreter passes on by phone. Date and time are its deadline.
 */
export type MessageFields = OrderFields & Message;
export type MessageForm = OrderForm<MessageFields>;

/** Minutes that passing on a message takes. */
const DURATION = 20;

const missingIn = (fields: MessageFields): string[] => {
  const required = ['languageId', 'conveyMessage', 'phoneNumber'] as const;
  return [
    ...required.filter((field) => fields[field] === null),
    ...(['dueDate', 'startTime'] as const).filter((field) => !fields[field]),
  ];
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

/**
 * The form for the next order. It keeps the message, but not what was entered in the confirmation.
 */
export const nextMessage = (form: MessageForm): MessageForm => {
  const { languageId, conveyMessage, conveyInstructions, phoneNumber, ...fields } = form.get();
  const { dueDate, startTime, newFiles } = fields;
  const message = { languageId, conveyMessage, conveyInstructions, phoneNumber };
  return newMessage({ ...message, dueDate, startTime, newFiles });
};

/** The order as the server expects it. The confirmation adds the recipients. */
export const toMessageRequest = (fields: MessageFields): BookingOrder => ({
  type: 'convey',
  is_immediate: 0,
  duration: DURATION,
  from_language_id: fields.languageId!,
  to_language_id: targetLanguageId(),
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

/** Maps a saved message to its edit form and back. */
export const messageMapping: FormMapping<MessageFields> = {
  topics: [
    ...bookingTopics,
    { title: 'MESSAGE_TO_BE_CONVEYED', fields: ['conveyMessage'] },
    { title: 'OTHER_INSTRUCTIONS_TO_INTERPRETER', fields: ['conveyInstructions'] },
    { title: 'PATIENT_PHONE', fields: ['phoneNumber'] },
  ],
  fieldsOf: (booking) => ({
    ...fieldsOf(booking),
    conveyMessage: booking.convey?.message ?? '',
    conveyInstructions: writtenText(booking.convey?.additional_info),
    phoneNumber: booking.convey?.phone ?? '',
  }),
  lockedFields(booking) {
    const late = lateFields(booking);
    return late.length ? [...late, 'conveyMessage'] : [];
  },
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
