/*
 * Checks `buildChange` together with the real booking mapping, starting from one saved booking.
 * The first table edits the form and compares its topics with those of the booking as the server
 * would return it. The second looks at the order that would be sent.
 */
import '@/store';
import type { Booking } from '@/store/bookings/records';
import type { OrderFields } from '../parts/order';
import { bookingMapping, createEditForm } from './bookingMapping';
import { buildChange } from './buildChange';

const slot = { date: '2030-05-06', start_time: '13:00:00', end_time: '14:30:00' };
const zoom = { id: 1, provider: 'zoom', url: 'https://zoom.us/j/1' } as const;

/**
 * Has a video link, an alternative time with an id and a recipient, so the cases have something to
 * keep, change or remove.
 */
const booking: Booking = {
  id: 1,
  type: 'video_skype',
  status_id: 1,
  video_booking: zoom,
  booking_time_slots: [{ ...slot, id: 7 }],
  notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
};
/**
 * Makes a new form for each case. The `!` holds as long as no case has an invalid number for text
 * messages, which makes `buildChange` return undefined.
 */
const changeOf = (edits: Partial<OrderFields>) => {
  const form = createEditForm(booking);
  form.set(edits);
  return buildChange(bookingMapping, booking, form)!;
};

test.each<[string, Partial<OrderFields>, Partial<Booking>]>([
  [
    'a text without its trailing space',
    { message: 'Ring ' },
    { messages: { id: 1, message: 'Ring' } },
  ],
  ['the removal of all recipients', { emails: [] }, { notification_types: [] }],
  [
    'a change from another platform to Clinic24',
    { skypeBookingVideoApp: 'clinic' },
    { video_booking: { ...zoom, provider: 'clinic', url: '' } },
  ],
  [
    'an alternative time that ends later',
    { time_slots: [{ ...slot, end_time: '15:00' }] },
    { booking_time_slots: [{ ...slot, id: 8, end_time: '15:00:00' }] },
  ],
])('recognizes that the server has saved %s', (_change, edits, saved) => {
  const { topics, topicsOf } = changeOf(edits);
  // Shows that the edit is noticed at all; without this, the next check could pass for an edit
  // that the topics ignore. In the last case the saved slot has id 8 instead of 7, so ids must not
  // count in the comparison.
  expect(topics).not.toEqual(topicsOf(booking));
  expect(topics).toEqual(topicsOf({ ...booking, ...saved }));
});

test.each<[string, Partial<OrderFields>, object]>([
  ['sends the saved video link if the video platform is unchanged', {}, { video_url: zoom.url }],
  ['sends no video link for Clinic24', { skypeBookingVideoApp: 'clinic' }, { video_url: '' }],
  ['sends an unchanged alternative time with its id', {}, { time_slots: [{ ...slot, id: 7 }] }],
  [
    'sends a changed alternative time',
    { time_slots: [{ ...slot, end_time: '15:00' }] },
    { time_slots: [{ date: slot.date, end_time: '15:00' }] },
  ],
])('%s', (_title, edits, request) => {
  // Passes all topics as changed. `toMatchObject` checks just the listed keys and ignores the rest
  // of the order.
  const { topics, orderOf } = changeOf(edits);
  expect(orderOf(booking, topics, [])).toMatchObject(request);
});
