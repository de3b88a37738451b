/*
 * Checks the text that `handleNotificationTypes` makes from sample data, including missing dates
 * and types without a text of their own. The title, icon and route are not checked.
 */
import type { Notification } from '@/store/notifications';
import { store } from '@/store';
import { handleNotificationTypes } from './notificationTexts';

// Each row gives the name of the case, the notification type, its additional fields and a pattern
// for the text. Patterns with `^` and `$` must match the whole text.
test.each([
  [
    'a reminder of a booking with its start',
    'booking.started.reminder',
    { booking_due: '2024-05-01 14:30:00' },
    /2024-05-01, 02:30pm/,
  ],
  [
    'a reminder of a booking whose start is missing',
    'booking.started.reminder',
    {},
    /Booking 7 is about to begin/,
  ],
  [
    'a reminder of a booking whose start is invalid',
    'booking.started.reminder',
    { booking_due: 'soon' },
    /Booking 7 is about to begin/,
  ],
  [
    'the first reminder of a translation with its deadline',
    'text-translation.deadline-reminder',
    { title: 'text_translation_first_reminder_title', deadline: '2024-05-01 14:30:00' },
    /due to 01-05-2024 14:30/,
  ],
  [
    'the third reminder of a translation with its deadline in words',
    'text-translation.deadline-reminder',
    { title: 'text_translation_third_reminder_title', deadline_text: 'noon' },
    /by noon/,
  ],
  [
    'an unknown deadline reminder with the text that the server sent',
    'text-translation.deadline-reminder',
    { title: 'Second reminder', content: 'Hand it in' },
    /^Hand it in$/,
  ],
  [
    'an unknown notification with the text that the server sent',
    'unheard-of',
    { title: 'T', content: 'As it is' },
    /^As it is$/,
  ],
  [
    'a changed booking, replacing only the first of two equal placeholders',
    'translator-match-after-customer-changes',
    { title: 'changed', message: 'why', new_booking: { type: 'phone', address: '$& 1' } },
    /^7 {booking_id} now Telephone at \$& 1$/,
  ],
])('describes %s', (_kind, notification_type, fields, text) => {
  // There are only English texts, which also serve as the fallback. In 'why', the first
  // '{booking_id}' becomes 7 and the second stays; '$& 1' must be inserted literally.
  const verbiages = {
    en: { changed: 'Changed', why: '{booking_id} {booking_id} now {type} at {address}' },
  };
  // Has to come before the call below, which reads these texts from the store.
  store.dispatch({ type: 'SET_VERBIAGES', payload: verbiages });
  const data = { notification_type, booking_id: 7, ...fields };
  expect(handleNotificationTypes({ data } as unknown as Notification).content).toMatch(text);
});
