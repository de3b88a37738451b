import { createForm } from '@/components';
import { withSeconds } from '@/core/clockTimes';
import { clientName } from '@/core/http/api';
import { writtenText } from '@/core/serverValues';
import type { BookingOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { fieldsLockedLate, lockRules } from '../edit/editRules';
import { bookingTopics, type FormMapping } from '../edit/formMapping';
import { missingSharedFields, sharedFieldsOf, sharedRequest } from '../edit/sharedMapping';
import {
  emptyOrder,
  targetLanguageId,
  trueKeys,
  type OrderFields,
  type OrderForm,
} from '../parts/order';

/** A message that an interpreter passes on by phone. `dueDate` and `startTime` are its deadline. */
export type MessageFields = OrderFields & {
  /**
   * Null until the user types something. A text that was deleted again is empty, not null: the form
   * doesn't mark it as missing, but leaves the check to the server.
   */
  conveyMessage: string | null;
  phoneNumber: string | null;
  conveyInstructions: string | null;
};
export type MessageForm = OrderForm<MessageFields>;

/** The minutes that an interpreter needs to pass on a message. */
const DURATION = 20;

const missingIn = (fields: MessageFields) =>
  trueKeys({
    languageId: fields.languageId === null,
    conveyMessage: fields.conveyMessage === null,
    phoneNumber: fields.phoneNumber === null,
    dueDate: !fields.dueDate,
    startTime: !fields.startTime,
  });

export const newMessage = (copied: Partial<MessageFields> = {}): MessageForm =>
  createForm<MessageFields>(
    {
      ...emptyOrder,
      conveyMessage: null,
      conveyInstructions: null,
      phoneNumber: null,
      ...copied,
    },
    { missingIn },
  );

/**
 * The form for the next order. Keeps the message, but not what was entered on the confirmation
 * screen.
 */
export const nextMessage = (form: MessageForm): MessageForm => {
  const { languageId, dueDate, startTime, newFiles, ...fields } = form.get();
  const { conveyMessage, conveyInstructions, phoneNumber } = fields;
  const message = { conveyMessage, conveyInstructions, phoneNumber };
  return newMessage({ languageId, dueDate, startTime, newFiles, ...message });
};

/** Leaves out the recipients of the confirmation: the next screen asks for them. */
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

export const messageMapping: FormMapping<MessageFields> = {
  topics: [
    ...bookingTopics,
    { title: 'MESSAGE_TO_BE_CONVEYED', fields: ['conveyMessage'] },
    { title: 'OTHER_INSTRUCTIONS_TO_INTERPRETER', fields: ['conveyInstructions'] },
    { title: 'PATIENT_PHONE', fields: ['phoneNumber'] },
  ],
  fieldsOf: (booking) => ({
    ...sharedFieldsOf(booking),
    conveyMessage: booking.convey?.message ?? '',
    conveyInstructions: writtenText(booking.convey?.additional_info),
    phoneNumber: booking.convey?.phone ?? '',
  }),
  lockedFields(booking) {
    const locked = fieldsLockedLate(booking);
    return locked.length ? [...locked, 'conveyMessage'] : [];
  },
  orderOf: (booking, fields, message_files) => ({
    ...sharedRequest(booking, fields),
    accepted_via: clientName,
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
    ...lockRules(booking),
    missingIn: (fields) => [...missingIn(fields), ...missingSharedFields(booking, fields)],
  });
