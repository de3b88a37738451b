/*
 * Checks for each of three form mappings that the fields filled by `fieldsOf` belong to a topic,
 * apart from a fixed list of exceptions. The match is exact in both directions: a new field
 * without a topic fails, and so does an exception that has since gained one.
 */
import '@/store';
import { translationMapping } from '@/screens/translation/translationMapping';
import type { Booking } from '@/store/bookings/records';
import { messageMapping } from '../conveying/message';
import { newOrderOnlyFields } from '../parts/order';
import { bookingMapping } from './bookingMapping';
import type { FormMapping } from './formMapping';

const booking: Booking = { id: 1, type: 'phone', status_id: 1 };

/** Fields that are saved separately, or not at all. */
const exceptions = [
  ...Object.keys(newOrderOnlyFields),
  'selectedNotificationType',
  'messageAttachments',
];
const translationExceptions = [
  'attachments',
  'attachmentsToRemove',
  'isAutoPriceEnabled',
  'uploading',
];

test.each<[string, FormMapping<any>, string[]]>([
  ['booking', bookingMapping, exceptions],
  ['message', messageMapping, exceptions],
  ['translation', translationMapping, [...exceptions, ...translationExceptions]],
])(
  'saves every field of the form for a %s, except for known exceptions',
  (_type, mapping, expected) => {
    const saved = mapping.topics.flatMap(({ fields }) => fields);
    const unsaved = Object.keys(mapping.fieldsOf(booking)).filter(
      (field) => !saved.includes(field),
    );
    // `sort` works in place, so the shared list is copied first.
    expect(unsaved.sort()).toEqual([...expected].sort());
  },
);
