/*
 * Turns a compact table into the seed bookings. A row holds the columns that a booking can't do
 * without, followed by any number of field fragments that small helpers and shared constants
 * supply. `seedBookings` numbers the rows, merges the fragments of a row into one object, passes
 * it to `buildBooking` and lets `withOwnRecords` detach the nested records. The table is a
 * function, so the clock is read at each call of `seedBookings` and not when the module loads.
 */
import {
  type Attachment,
  type Booking,
  buildBooking,
  type Provider,
  Status,
  type StatusCode,
  type TextTranslation,
} from './booking.ts';
import { daysFromToday, minutesFromNow, formatDateTime } from '../clock.ts';
import { letterFile } from './files.ts';
import { ARABIC, DARI, POLISH, SOMALI, SWEDISH } from './languages.ts';
import { ASTRID, KARIN, MIKKEL, SAMIRA, YUSUF } from './people.ts';

/**
 * Negative days lie in the past: `on(-2, '09:00')` is nine o'clock the day before yesterday.
 */
const on = (days: number, clock: string) => formatDateTime(daysFromToday(days, clock));
/**
 * Sets the last two digits, the seconds, to zero, so that a booking starts on a full minute like
 * those made with `on`. `earlierToday` also relies on the common format, because it sorts the two
 * strings as text and takes the later one. At 02:00, `earlierToday(240)` compares 22:00 yesterday
 * with 00:00 today and returns 00:00 today.
 */
const inMinutes = (minutes: number) =>
  formatDateTime(minutesFromNow(minutes)).replace(/\d\d$/, '00');

/**
 * Returns a start before now, but not before midnight: on the first day of a month, yesterday's
 * bookings can't be reported any more.
 */
const earlierToday = (minutes: number) => [inMinutes(-minutes), on(0, '00:00')].toSorted()[1];

/**
 * A fragment of a booking. Fragments of a row are merged from left to right, so a later one wins
 * where two set the same field.
 */
type Fields = Partial<Booking>;

/**
 * Fragments for a place are spread into the booking itself, not nested, so their keys must be
 * booking fields. The coordinates are one string, latitude first.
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

/** `withOwnRecords` completes the URL: the table only has the name of the room. */
const meeting = (provider: Provider, room: string): Fields => ({
  video_booking: { id: 1, provider, url: room },
});
/**
 * One object for several rows. That works because `withOwnRecords` gives each booking a copy with
 * its own id and full URL.
 */
const ownRoom = meeting('jitsi', 'room-174');

/**
 * `path` is the key of a seeded file, so the attachment leads to a document that exists in the
 * seed data.
 */
const attachment: Attachment = { id: 1, name: 'Kallelse.pdf', path: letterFile.key, type: 'pdf' };

/**
 * The id 1 is only a placeholder here, as in the other nested records: `withOwnRecords` overwrites
 * it with the id of the booking. The attachment in `files` is shared by every call until it is
 * cloned there.
 */
const convey = (message: string): Fields => ({
  convey: {
    id: 1,
    message,
    phone: '070-174 06 90',
    email: '',
    additional_info: null,
    files: [attachment],
  },
});

/**
 * `status` and `status_code` are passed separately and nothing here checks that they belong
 * together, so take a pair that the table already uses. `more` is spread last and can replace any
 * default: `{ cost: '1250.00' }` turns an unpriced request into one with a price. The file's
 * `words_count` repeats `words_amount`, so change both together.
 */
const translation = (
  status: number,
  status_code: string,
  more: Partial<TextTranslation> = {},
): Fields => ({
  language_pair_levels: ['certified', 'non-certified'],
  text_translation: {
    id: 1,
    status,
    status_code,
    can_resubmit_file: false,
    translator_resubmit_attempt: 0,
    deliver_with: 'vt_web',
    is_express: false,
    is_stamped: false,
    is_confidential: true,
    is_asking_price: false,
    is_scribonyx: false,
    cost: '0.00',
    descriptions: 'Kallelse till uppföljning',
    additional_text: null,
    translated_text: null,
    words_amount: 120,
    phone: '070-174 06 21',
    files: [{ ...attachment, pivot: { submission_type: 'review', words_count: 120 } }],
    ...more,
  },
});

/**
 * Without `files`, the message gets a new empty list, not a missing field.
 */
const message = (text: string, files: Attachment[] = []): Fields => ({
  messages: { id: 1, message: text, files },
});

/**
 * Each tuple becomes one slot. The first ten characters of the formatted time are the date, and
 * the seconds are added by hand: `[5, '10:00', '12:00']` gives the date five days ahead,
 * `10:00:00` and `12:00:00`. Both times belong to the same date, so a slot can't run past
 * midnight.
 */
const slots = (...starts: [days: number, from: string, until: string][]): Fields => ({
  time_slots: starts.map(([days, from, until]) => ({
    date: on(days, from).slice(0, 10),
    start_time: `${from}:00`,
    end_time: `${until}:00`,
  })),
});

/**
 * The exclusive period ends two hours after seeding, however far away the booking is.
 */
const exclusiveTo = (id: number): Fields => ({
  exclusive_to: [id],
  exclusive_until: inMinutes(120),
});
/**
 * Rows form a group by passing the same number, as the two rows with 301 do.
 */
const inGroup = (booking_group_id: number): Fields => ({ booking_group_id, same_translator: true });
/**
 * `session_time` is a string with hours, minutes and seconds, and may differ from the booked
 * duration: one row books 90 minutes and reports `01:45:00`.
 */
const onSiteSession = (session_time: string): Fields => ({ session_time, pays_travel: true });
/**
 * Several rows share this object, but it needs no clone: merging copies its two numbers into the
 * booking.
 */
const reported = { translator_reported_session_time: 1, session_time_report_counter: 1 };

/**
 * The columns are positional, so their order must match the destructuring in `seedBookings`.
 * `translator_id` is null as long as nobody has taken the booking, and holds a user id such as
 * `SAMIRA`, not the interpreter id. What doesn't fit a column goes into the fragments at the end.
 */
type Row = [
  type: Booking['type'],
  status: StatusCode,
  due: string,
  duration: number,
  from_language_id: number,
  customer_id: number,
  translator_id: number | null,
  ...more: Fields[],
];

/**
 * Bookings of every type and status, relative to the current time, so that every screen has
 * content.
 */
// oxfmt-ignore
const rows = (): Row[] => [
  ['phone', 'pending', inMinutes(45), 30, ARABIC, KARIN, null, { is_immediate: true }],
  ['physical', 'started', inMinutes(-50), 60, ARABIC, KARIN, SAMIRA, clinic, { pays_travel: true }],
  ['phone', 'assigned', inMinutes(90), 30, SOMALI, MIKKEL, YUSUF],
  ['video', 'assigned', inMinutes(180), 45, ARABIC, KARIN, SAMIRA, ownRoom],
  ['physical', 'completed', earlierToday(240), 60, ARABIC, KARIN, SAMIRA, clinic, onSiteSession('01:00:00')],
  ['phone', 'completed', earlierToday(300), 30, SOMALI, MIKKEL, YUSUF, { session_time: '00:30:00' }],
  // The booked time is over, but the interpreter hasn't ended the session.
  ['phone', 'started', inMinutes(-90), 30, ARABIC, MIKKEL, SAMIRA, { is_immediate: true }],

  ['physical', 'assigned', on(1, '09:00'), 60, ARABIC, KARIN, SAMIRA, clinic, message('Ta hissen till plan 3.', [attachment])],
  ['phone', 'pending', on(1, '09:30'), 30, ARABIC, MIKKEL, null, { message_to_translator: 'Ring receptionen om ingen svarar.' }],
  ['phone', 'pending', on(1, '13:30'), 30, ARABIC, KARIN, null, { specific_translator_ids: [SAMIRA] }],
  ['convey', 'pending', on(1, '15:00'), 30, ARABIC, KARIN, null, convey('Tiden är flyttad till fredag kl. 10.')],
  ['physical', 'pending', on(2, '10:00'), 90, SOMALI, MIKKEL, null, clinic, exclusiveTo(YUSUF)],
  ['phone', 'pending', on(2, '11:00'), 45, ARABIC, MIKKEL, null, exclusiveTo(SAMIRA)],
  ['video_physical', 'assigned', on(2, '14:00'), 60, SOMALI, KARIN, YUSUF, court, meeting('video_physical', 'sal-4')],
  ['convey', 'assigned', on(2, '15:00'), 30, SOMALI, MIKKEL, YUSUF, convey('Provsvaren är bra. Ingen ny tid behövs.')],
  ['phone', 'pending', on(3, '09:15'), 30, SOMALI, KARIN, null, { missed_by: [YUSUF] }],
  ['video_skype', 'pending', on(3, '11:00'), 45, ARABIC, MIKKEL, null, meeting('ms_teams', 'teams-174')],
  ['physical', 'pending', on(4, '08:30'), 120, ARABIC, KARIN, null, court, slots([5, '10:00', '12:00'], [6, '13:00', '15:00'])],
  ['phone', 'offered', on(5, '09:00'), 30, SOMALI, MIKKEL, null],
  ['text_translation', 'pending', on(5, '12:00'), 10, SOMALI, KARIN, null, translation(1, 'awaiting_price', { is_asking_price: true })],
  ['text_translation', 'pending', on(6, '12:00'), 10, ARABIC, KARIN, null, translation(1, 'awaiting_price', { is_asking_price: true, cost: '1250.00' })],
  ['text_translation', 'pending', on(6, '16:00'), 10, SWEDISH, MIKKEL, null, { to_language_id: ARABIC }, translation(2, 'being_translated')],
  ['physical', 'pending', on(6, '09:00'), 60, ARABIC, KARIN, null, clinic, { missed_by: [SAMIRA] }],
  ['phone', 'pending', on(6, '10:00'), 30, ARABIC, MIKKEL, null, { missed_by: [SAMIRA], reserved_by: [SAMIRA] }],
  ['physical', 'to_be_planned', on(6, '13:00'), 60, DARI, KARIN, null, clinic],
  ['physical', 'planned', on(7, '10:00'), 60, ARABIC, KARIN, null, school, { planned_translator_id: SAMIRA }],
  ['physical', 'planned', on(7, '13:00'), 60, SOMALI, MIKKEL, null, court, { planned_translator_id: YUSUF }],
  ['phone', 'temporary_pending', on(7, '15:00'), 30, POLISH, KARIN, null],
  ['physical', 'assigned', on(8, '09:00'), 60, ARABIC, ASTRID, SAMIRA, school, { direct_salary: true }],
  ['physical', 'pending', on(8, '09:30'), 60, ARABIC, KARIN, null, clinic, inGroup(301)],
  ['physical', 'pending', on(9, '09:30'), 60, ARABIC, KARIN, null, clinic, inGroup(301)],
  ['phone', 'pending', on(9, '14:00'), 30, ARABIC, ASTRID, null, { parent_booking_id: 5001, presumptive_translator_id: SAMIRA }],
  ['text_translation', 'assigned', on(8, '12:00'), 10, ARABIC, MIKKEL, SAMIRA, translation(2, 'being_translated')],
  ['text_translation', 'in_review', on(9, '12:00'), 10, ARABIC, KARIN, SAMIRA, translation(5, 'in_review')],
  ['text_translation', 'declined', on(10, '12:00'), 10, SOMALI, KARIN, YUSUF, translation(9, 'submited_for_review')],

  ['phone', 'completed', on(-1, '10:00'), 30, ARABIC, KARIN, SAMIRA, { session_time: '00:30:00' }],
  ['physical', 'completed', on(-2, '09:00'), 60, ARABIC, KARIN, SAMIRA, clinic, onSiteSession('01:00:00')],
  ['phone', 'cancelled', on(-2, '14:00'), 30, ARABIC, KARIN, null],
  ['physical', 'completed', on(-3, '13:00'), 90, SOMALI, MIKKEL, YUSUF, court, onSiteSession('01:45:00'), reported, {
    break_minutes: 30,
    travel_time: { id: 1, traveled_by: 'transit', travel_time: 35, travel_distance: 12, comment: '', travel_time_update_counter: 1 },
  }],
  ['phone', 'completed', on(-3, '16:00'), 30, ARABIC, ASTRID, SAMIRA, { session_time: '00:30:00' }, reported],
  ['video', 'completed', on(-4, '11:00'), 45, SOMALI, KARIN, YUSUF, ownRoom, { session_time: '00:45:00' }],
  ['text_translation', 'completed', on(-5, '12:00'), 10, ARABIC, KARIN, SAMIRA, translation(6, 'completed', { can_resubmit_file: true })],
  ['convey', 'completed', on(-6, '15:00'), 30, ARABIC, MIKKEL, SAMIRA, convey('Medicinen finns att hämta.')],
  ['physical', 'late_cancelled', on(-7, '09:00'), 60, SOMALI, KARIN, YUSUF, clinic],
  ['phone', 'compensation', on(-8, '10:00'), 30, ARABIC, MIKKEL, SAMIRA, { is_compensation: true }],
  ['phone', 'expired', on(-9, '16:00'), 30, DARI, KARIN, null],
  ['physical', 'not_carried_out_interpreter', on(-10, '08:00'), 60, SOMALI, KARIN, YUSUF, clinic],
  ['phone', 'not_carried_out_customer', on(-11, '09:30'), 30, ARABIC, KARIN, SAMIRA],
  ['video_physical', 'late_cancelled_customer', on(-12, '13:00'), 60, SOMALI, MIKKEL, null, court, ownRoom],
  ['video_skype', 'late_cancelled_customer_interpreter', on(-13, '10:30'), 45, ARABIC, KARIN, SAMIRA, meeting('zoom', 'zoom-174')],
  ['phone', 'completed', on(-50, '09:00'), 30, SOMALI, KARIN, YUSUF, { session_time: '00:30:00' }],

  // A translation that the interpreter writes on the web page /scribonyx
  ['text_translation', 'assigned', on(11, '12:00'), 10, ARABIC, MIKKEL, SAMIRA, translation(2, 'being_translated', { is_scribonyx: true })],
];

/**
 * Must have an entry for each customer in the table, since `seedBookings` looks up the recipient
 * here. For an unlisted id the type still promises a string, but the recipient would be undefined.
 */
const emails: Record<number, string> = {
  [KARIN]: 'karin@example.com',
  [MIKKEL]: 'mikkel@example.com',
  [ASTRID]: 'astrid@example.com',
};

/**
 * Copies the objects that several rows of the table share, so that a change affects one booking
 * only.
 */
function withOwnRecords(booking: Booking, serverUrl: string): Booking {
  // The booking is changed in place and also returned, so that the call fits into the `map` of
  // `seedBookings`. Records that a booking lacks are skipped.
  const { id, text_translation, messages, convey: conveyed, video_booking: video } = booking;
  // The clone is deep because the `files` inside are shared too. `id` comes after the spread,
  // otherwise the placeholder 1 would win.
  if (text_translation) booking.text_translation = { ...structuredClone(text_translation), id };
  if (messages) booking.messages = { ...structuredClone(messages), id };
  if (conveyed) booking.convey = { ...structuredClone(conveyed), id };
  // A shallow copy is enough, as the record only has plain values. `serverUrl` must end with a
  // slash: `room-174` is appended to it as `meeting/room-174`.
  if (video) booking.video_booking = { ...video, id, url: `${serverUrl}meeting/${video.url}` };
  return booking;
}

/**
 * Ids follow the position in the table: the first row is 5001 with the reference `VC-5001`, the
 * fifth is 5005. A row inserted in the middle renumbers all rows after it, while
 * `parent_booking_id: 5001` in the table keeps pointing to the first row, so new rows are best
 * added at the end. The merged fragments are spread last and can therefore override the columns
 * and the defaults above them.
 */
export const seedBookings = (serverUrl: string): Booking[] =>
  rows().map(
    ([type, status, due, duration, from_language_id, customer_id, translator_id, ...more], index) =>
      withOwnRecords(
        buildBooking({
          id: 5001 + index,
          type,
          status_id: Status[status],
          due,
          duration,
          from_language_id,
          customer_id,
          translator_id,
          reference: `VC-${5001 + index}`,
          notification_types: [{ type: 'email', recipient: emails[customer_id] }],
          ...Object.assign({}, ...more),
        }),
        serverUrl,
      ),
  );
