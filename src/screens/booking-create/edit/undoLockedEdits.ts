import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import type { OrderFields, OrderForm } from '../parts/order';
import { describeTopics, type FormMapping } from './formMapping';

const pick = <Fields extends object>(fields: Fields, names: (keyof Fields)[]): Partial<Fields> =>
  Object.fromEntries(names.map((name) => [name, fields[name]])) as Partial<Fields>;

/**
 * Undoes edits that are no longer possible, because an interpreter has accepted the booking since.
 * Returns a text that lists them.
 */
export const undoLockedEdits = <Fields extends OrderFields>(
  { fieldsOf, topics, lockedFields }: FormMapping<Fields>,
  booking: Booking,
  form: OrderForm<Fields>,
): string => {
  const fields = form.get();
  const edits = form.changes();
  const undone = lockedFields(booking, fields).filter((field) => field in edits);
  if (undone.length) form.set(pick(fieldsOf(booking), undone));

  const undoneTopics = topics.filter((topic) => topic.fields.some((each) => undone.includes(each)));
  const values = undoneTopics.map((topic) => [topic.title, pick(fields, topic.fields)]);
  // Attachments have no entry in `topics`. If changes to them were undone, list "Attachment" as
  // well.
  const hasFiles = undone.some((field) => !topics.some((topic) => topic.fields.includes(field)));
  return [describeTopics(topics, Object.fromEntries(values)), hasFiles && get('ATTACHMENT')]
    .filter(Boolean)
    .join('\n');
};
