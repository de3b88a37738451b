/*
 * Builds the bookings the agency starts with, dated relative to the present so that they stay
 * ahead or behind whenever the seed is made. Small helpers produce partial bookings for a place, a
 * meeting, a message or a letter, and the table combines them with the basic fields of each row.
 * `seedBookings` merges every row into one object, and `makeBooking` fills in whatever the row
 * leaves out.
 */
import { daysFromToday, minutesFromNow, stamp } from '../clock.ts';
import { type Booking, makeBooking } from './booking.ts';

/**
 * Ids of people, which the rows use as customer_id, translator_id or in lists such as `missed_by`.
 * They must match the ids of the seeded people, or a booking points at nobody.
 */
const [KARIN, MIKKEL, SAMIRA, YUSUF] = [101, 102, 201, 202];
const [ARABIC, DARI, POLISH, SOMALI] = [3, 11, 51, 66];

/**
 * Counts whole days from today with a fixed clock time, so `on(-1, '10:00')` is yesterday at ten,
 * whatever the hour now.
 */
const on = (days: number, clock: string) => stamp(daysFromToday(days, clock));
/**
 * Counts minutes from this moment and sets the final two digits of the stamp to 00, so a time
 * ending in 10:42:37 becomes 10:42:00.
 */
const near = (minutes: number) => stamp(minutesFromNow(minutes)).replace(/\d\d$/, '00');

/**
 * The keys are those of a booking, so a place listed in a row replaces the null address, city and
 * coordinates that `makeBooking` would set.
 */
const clinic = {
  address: 'Karl Johansgatan 27, 414 59 Göteborg',
  city: 'Göteborg',
  coordinates: '57.6936,11.9189',
};
const court = {
  address: 'Ullevigatan 15, 411 40 Göteborg',
  city: 'Göteborg',
  coordinates: '57.7039,11.9842',
};
const school = {
  address: 'Skånegatan 55, 116 37 Stockholm',
  city: 'Stockholm',
  coordinates: '59.3128,18.0807',
};

const meeting = (provider: string, url: string) => ({ video_booking: { id: 1, provider, url } });
/**
 * Several rows share this constant, and the merge copies only the outer level, so their bookings
 * hold the same `video_booking` object. Changing a field inside it would show in all of them;
 * replacing the whole object affects one booking.
 */
const ownRoom = meeting('jitsi', 'https://meet.vantorel.example/room-174');

const convey = (message: string) => ({
  convey: { message, phone: '070-174 06 90', email: '', additional_info: null, files: [] },
});

/**
 * `more` is spread last and overrides the defaults: `letter(1, 'awaiting_price', {
 * is_asking_price: true })` differs from the plain letter in its status, its code and that flag.
 * Each call builds a new object, so letters are not shared between bookings.
 */
const letter = (status: number, status_code: string, more: object = {}) => ({
  text_translation: {
    status,
    status_code,
    can_resubmit_file: false,
    translator_resubmit_attempt: 0,
    deliver_with: 'email',
    is_express: false,
    is_stamped: false,
    is_confidential: true,
    is_asking_price: false,
    is_scribonyx: true,
    cost: '0.00',
    descriptions: '',
    additional_text: 'Kallelse till uppföljning hos distriktssköterskan.',
    translated_text: null,
    words_amount: 120,
    phone: '',
    files: [],
    ...more,
  },
});

const message = (text: string) => ({ messages: { id: 1, message: text, files: [] } });

/**
 * The first seven places are fixed by position, and swapping two numbers, such as status and
 * duration, would still pass the type check. After them come any number of partial bookings,
 * merged from left to right, so a later one wins where keys collide.
 */
type Row = [
  type: string,
  status_id: number,
  due: string,
  duration: number,
  from_language_id: number,
  customer_id: number,
  translator_id: number | null,
  ...more: object[],
];

/** Every type and every status, so that each screen has something to show on any day. */
// oxfmt-ignore
const rows = (): Row[] => [
  // today
  ['phone', 1, near(10), 30, ARABIC, KARIN, null, { is_immediate: true }],
  ['physical', 3, near(-15), 60, ARABIC, KARIN, SAMIRA, clinic],
  ['phone', 2, near(90), 30, SOMALI, MIKKEL, YUSUF],
  ['video', 2, near(180), 45, ARABIC, KARIN, SAMIRA, ownRoom],

  // ahead
  ['physical', 2, on(1, '09:00'), 60, ARABIC, KARIN, SAMIRA, clinic, message('Ta hissen till plan 3.')],
  ['phone', 1, on(1, '13:30'), 30, ARABIC, KARIN, null, { specific_translator_ids: [SAMIRA] }],
  ['convey', 1, on(1, '16:00'), 60, ARABIC, KARIN, null, convey('Tiden är flyttad till fredag kl. 10.')],
  ['physical', 1, on(2, '10:00'), 90, SOMALI, MIKKEL, null, clinic, { is_exclusive: true, exclusive_until: near(120) }],
  ['video_physical', 2, on(2, '14:00'), 60, SOMALI, KARIN, YUSUF, court, meeting('video_physical', 'https://meet.vantorel.example/sal-4')],
  ['convey', 2, on(2, '15:00'), 60, SOMALI, MIKKEL, YUSUF, convey('Provsvaren är bra. Ingen ny tid behövs.')],
  ['phone', 1, on(3, '09:15'), 30, SOMALI, KARIN, null, { missed_by: [YUSUF] }],
  ['video_skype', 1, on(3, '11:00'), 45, ARABIC, MIKKEL, null, meeting('ms_teams', 'https://teams.example/vantorel')],
  ['physical', 1, on(4, '08:30'), 120, ARABIC, KARIN, null, court, { slot_starts: [on(4, '08:30'), on(5, '10:00'), on(6, '13:00')] }],
  ['phone', 16, on(5, '09:00'), 30, SOMALI, MIKKEL, null],
  ['text_translation', 1, on(5, '12:00'), 0, SOMALI, KARIN, null, letter(1, 'awaiting_price', { is_asking_price: true })],
  ['physical', 1, on(6, '09:00'), 60, ARABIC, KARIN, null, clinic, { missed_by: [SAMIRA] }],
  ['physical', 14, on(6, '13:00'), 60, DARI, KARIN, null, clinic],
  ['physical', 15, on(7, '10:00'), 60, ARABIC, KARIN, null, school, { planned_translator_id: SAMIRA }],
  ['phone', 11, on(7, '15:00'), 30, POLISH, KARIN, null],
  ['text_translation', 2, on(8, '12:00'), 0, ARABIC, MIKKEL, SAMIRA, letter(2, 'being_translated')],
  ['text_translation', 23, on(9, '12:00'), 0, ARABIC, KARIN, SAMIRA, letter(5, 'in_review')],
  ['text_translation', 24, on(10, '12:00'), 0, SOMALI, KARIN, YUSUF, letter(9, 'submited_for_review')],

  // behind
  ['phone', 4, on(-1, '10:00'), 30, ARABIC, KARIN, SAMIRA, { session_time: '00:30:00' }],
  ['physical', 4, on(-2, '09:00'), 60, ARABIC, KARIN, SAMIRA, clinic, { session_time: '01:00:00', pays_travel: true }],
  ['phone', 5, on(-2, '14:00'), 30, ARABIC, KARIN, null],
  ['physical', 4, on(-3, '13:00'), 90, SOMALI, MIKKEL, YUSUF, court, {
    session_time: '01:45:00',
    break_minutes: 30,
    pays_travel: true,
    travel_time: { id: 1, traveled_by: 'transit', travel_time: 35, travel_distance: 12, travel_time_update_counter: 0 },
  }],
  ['video', 4, on(-4, '11:00'), 45, SOMALI, KARIN, YUSUF, ownRoom, { session_time: '00:45:00' }],
  ['text_translation', 4, on(-5, '12:00'), 0, ARABIC, KARIN, SAMIRA, letter(6, 'completed', { can_resubmit_file: true })],
  ['convey', 4, on(-6, '15:00'), 60, ARABIC, MIKKEL, SAMIRA, convey('Medicinen finns att hämta.')],
  ['physical', 6, on(-7, '09:00'), 60, SOMALI, KARIN, YUSUF, clinic],
  ['phone', 7, on(-8, '10:00'), 30, ARABIC, MIKKEL, SAMIRA, { is_compensation: true }],
  ['phone', 8, on(-9, '16:00'), 30, DARI, KARIN, null],
  ['physical', 9, on(-10, '08:00'), 60, SOMALI, KARIN, YUSUF, clinic],
  ['phone', 10, on(-11, '09:30'), 30, ARABIC, KARIN, SAMIRA],
  ['video_physical', 12, on(-12, '13:00'), 60, SOMALI, MIKKEL, null, court, ownRoom],
  ['video_skype', 13, on(-13, '10:30'), 45, ARABIC, KARIN, SAMIRA, meeting('zoom', 'https://zoom.example/174')],
  ['phone', 4, on(-50, '09:00'), 30, SOMALI, KARIN, YUSUF, { session_time: '00:30:00' }],
];

/**
 * Ids follow the position in the table: the first row is 5001, the second 5002. A row inserted in
 * the middle shifts the ids of all that follow, so anything that refers to a booking by number is
 * affected. The second row, for instance, becomes booking 5002 with customer 101, interpreter 201,
 * language 3 and the clinic's address. Since `rows` is a function, each call works out the dates
 * afresh. The merge goes into a new object literal, which leaves the shared places and rooms
 * unaltered.
 */
export const seedBookings = (): Booking[] =>
  rows().map(
    (
      [type, status_id, due, duration, from_language_id, customer_id, translator_id, ...more],
      index,
    ) =>
      makeBooking(
        Object.assign(
          {
            id: 5001 + index,
            type,
            status_id,
            due,
            duration,
            from_language_id,
            customer_id,
            translator_id,
          },
          ...more,
        ),
      ),
  );
