import '@/store';
import { translationMapping } from '@/screens/translation/translationOrder';
import type { Booking } from '@/store/bookings/records';
import { messageMapping } from '../conveying/message';
import { newOrderOnlyFields } from '../parts/order';
import { bookingMapping } from './changeBooking';
import type { FormMapping } from './formMapping';

const booking: Booking = { id: 1, type: 'phone', status_id: 1 };

/**
 * Only fields that belong to a topic are saved. Add new fields to a topic, or to the exceptions
 * here.
 */
test.each<[string, FormMapping<any>, string[]]>([
  ['bookings', bookingMapping, []],
  ['messages', messageMapping, []],
  [
    'translations',
    translationMapping,
    ['attachments', 'attachmentsToRemove', 'isAutoPriceEnabled', 'uploading'],
  ],
])(
  'checks every editable field of %s for conflicts, except for those that are saved separately',
  (_form, mapping, others) => {
    const covered = mapping.topics.flatMap(({ fields }) => fields);
    const uncovered = Object.keys(mapping.fieldsOf(booking)).filter(
      (key) => !covered.includes(key),
    );
    const savedOtherwise = ['selectedNotificationType', 'messageAttachments', ...others];
    expect(uncovered.sort()).toEqual(
      [...Object.keys(newOrderOnlyFields), ...savedOtherwise].sort(),
    );
  },
);
