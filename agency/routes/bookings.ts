/*
 * Serves the reading of bookings, for interpreters and customers alike. Each list route brings its
 * own condition to `list`, which also applies the request's filters, sorts, cuts out a page and
 * renders it with `showBooking`. `concerns` and `isOfferedTo` decide which bookings belong to the
 * person asking. Routes for a single booking go through `findBooking`, which refuses an unknown
 * id. The bookings themselves are not changed here.
 */
import { day, time } from '../clock.ts';
import { type Query, Refusal } from '../contract.ts';
import type { Data } from '../data.ts';
import { type Call, type Desk, ok } from '../desk.ts';
import { page, sorted } from '../paging.ts';
import type { Booking } from '../seed/booking.ts';
import type { Person } from '../seed/people.ts';
import { conflicts, showBooking } from '../show.ts';

const INCLUDES = [
  'alternativeLanguages',
  'assigned_translator',
  'booking_group',
  'booking_time_slots',
  'convey',
  'convey.files',
  'countries',
  'customer',
  'customer_type',
  'direct_salary',
  'feedback',
  'issues.type',
  'language_pair_levels',
  'messages.files',
  'municipality_name',
  'notificationTypes',
  'planned_translator.translator.translator_data',
  'specific_translators',
  'text_translation.files',
  'translator_levels',
  'translator_trainings',
  'travel_time',
  'video_booking',
];
const PAGING = ['all', 'page', 'per_page'];
const FILTERS = [
  'customer_id',
  'date_range',
  'from_language_id',
  'id',
  'is_immediate',
  'status_id',
  'type',
];
const DUE = ['is_booking_due_greater_than_10_minutes', '24_hour_email_setting'];

/** Statuses of bookings that are over. */
const ENDED = [4, 5, 6, 7, 8, 9, 10, 12, 13];

/** An interpreter sees their own bookings, a customer those of the department. */
const concerns = (booking: Booking, me: Person, data: Data) =>
  me.translator_data
    ? [booking.translator_id, booking.planned_translator_id].includes(me.id)
    : data.people.find((each) => each.id === booking.customer_id)?.customer_data?.department_id ===
      me.customer_data?.department_id;

/** Bookings that are still to be taken, in a language of this interpreter. */
export const isOfferedTo = (me: Person, booking: Booking) =>
  [1, 16].includes(booking.status_id) &&
  !booking.translator_id &&
  !booking.is_locked_to_partner &&
  me.languages.some((language) => language.language_id === booking.from_language_id) &&
  !booking.rejected_by.includes(me.id);

const truth = (text: string) => text === 'true' || text === '1';

/**
 * All given filters must hold, and without any the booking passes. Two have a form of their own;
 * each of the others is a list of allowed values, so a `status_id` of "1,16" lets through both
 * statuses.
 */
function passes(booking: Booking, filter: Query['filter']) {
  const { is_immediate, date_range, ...lists } = filter;
  if (is_immediate !== undefined && booking.is_immediate !== truth(is_immediate)) return false;
  if (date_range) {
    // The range reads like "due, 2024-05-01, 2024-05-31", with or without the spaces.
    const [field, from, to] = date_range.split(',').map((part) => part.trim());
    if (field !== 'due') throw new Refusal(422, `Unknown date range of "${field}"`);
    // Only the date part is compared, so a booking at 23:00 on the last day still lies in the
    // range.
    const start = booking.due.slice(0, 10);
    if (start < from || start > to) return false;
  }
  // The values arrive as text, so the booking's field is made text before it is looked for.
  return Object.entries(lists).every(([field, values]) =>
    values.split(',').includes(String(booking[field])),
  );
}

/**
 * Filtering and sorting come before paging, so pages are cut from the complete, ordered result.
 * Only the bookings of the requested page are rendered.
 */
function list({ data, me, query }: Call, chosen: (booking: Booking) => boolean) {
  const found = data.bookings.filter((each) => chosen(each) && passes(each, query.filter));
  const { items, meta } = page(sorted(found, query), query);
  return ok({ bookings: items.map((each) => showBooking(data, each, me, query)) }, { meta });
}

/**
 * An id that is no number becomes NaN, equals nothing and ends in the same 404.
 */
export function findBooking({ data, params }: Pick<Call, 'data' | 'params'>): Booking {
  const booking = data.bookings.find((each) => each.id === Number(params.id));
  if (!booking) throw new Refusal(404, `There is no booking #${params.id}`);
  return booking;
}

/** Reading bookings: the lists of both roles, and a single one with what belongs to it. */
export function bookings(desk: Desk) {
  const path = '/api/v3/core/bookings';
  const lists = { query: PAGING, include: INCLUDES, sort: ['due', 'created_at'] };

  desk.on('GET', path, { ...lists, filter: FILTERS, fields: ['bookings'], append: DUE }, (call) =>
    list(call, (each) => concerns(each, call.me, call.data)),
  );
  desk.on('GET', `${path}/historic`, { ...lists, filter: FILTERS }, (call) =>
    list(call, (each) => ENDED.includes(each.status_id) && concerns(each, call.me, call.data)),
  );
  // This list and the one of missed bookings divide the same offers between them: `missed_by`
  // decides in which of the two an offer appears.
  desk.on(
    'GET',
    `${path}/potential`,
    { ...lists, append: ['is_exclusive', 'exclusive_until', 'acceptable_booking_dates'] },
    (call) =>
      list(call, (each) => isOfferedTo(call.me, each) && !each.missed_by.includes(call.me.id)),
  );
  desk.on(
    'GET',
    `${path}/missed`,
    { ...lists, append: ['reserved', 'acceptable_booking_dates'] },
    (call) =>
      list(call, (each) => isOfferedTo(call.me, each) && each.missed_by.includes(call.me.id)),
  );
  // This request has no paging fields, so `plain` is replaced with a fixed `all` before the shared
  // `list` reads it.
  desk.on('GET', '/api/v3/core/planned-bookings', { query: ['with'], include: INCLUDES }, (call) =>
    list(
      { ...call, query: { ...call.query, plain: { all: 'true' } } },
      (each) => each.status_id === 15 && concerns(each, call.me, call.data),
    ),
  );
  // A booking stays here until this person has reviewed it; a review by the other side does not
  // remove it.
  desk.on(
    'GET',
    '/api/v3/core/booking-needs-feedback',
    { query: ['with'], include: INCLUDES, sort: ['created_at'] },
    (call) =>
      list(
        { ...call, query: { ...call.query, plain: { all: 'true' } } },
        (each) =>
          each.status_id === 4 &&
          concerns(each, call.me, call.data) &&
          !call.data.feedback.some(
            (review) => review.booking_id === each.id && review.review_from_id === call.me.id,
          ),
      ),
  );

  desk.on('GET', `${path}/last-session`, { include: INCLUDES }, ({ data, me, query }) => {
    const sessions = data.bookings.filter(
      (each) => each.status_id === 4 && concerns(each, me, data),
    );
    // The latest due time comes first. `toSorted` works on a copy, and with no sessions `last` is
    // undefined and the answer is an empty object.
    const last = sessions.toSorted((a, b) => (a.due < b.due ? 1 : -1))[0];
    return ok(last ? { booking: showBooking(data, last, me, query) } : {});
  });
  // Fastify prefers a fixed path to a parameter, so "historic" or "missed" never arrives here as
  // an id.
  desk.on(
    'GET',
    `${path}/:id`,
    { include: INCLUDES, append: ['acceptable_booking_dates', '24_hour_email_setting'] },
    (call) => ok({ booking: showBooking(call.data, findBooking(call), call.me, call.query) }),
  );
  desk.on('GET', `${path}/:id/conflicts`, {}, (call) => {
    const { data, me } = call;
    const found = conflicts(data, findBooking(call), me);
    return ok({ conflicted_bookings: found.map((each) => showBooking(data, each, me)) });
  });
  desk.on('GET', `${path}/:id/current-session-time`, {}, (call) => {
    // The "T" makes the stored text an ISO date-time, which is read as local time. The difference
    // is negative before the booking begins.
    const running = Date.now() - new Date(findBooking(call).due.replace(' ', 'T')).getTime();
    const midnight = new Date(`${day(new Date())}T00:00:00`).getTime();
    // The elapsed time is added to today's midnight, so that its time of day shows it: after 75
    // minutes that is 01:15. Before the start it stays at midnight.
    return ok(time(new Date(midnight + Math.max(0, running))));
  });
  desk.on('GET', `${path}/:id/sip-record`, {}, (call) =>
    ok({
      sip: {
        username: `booking-${findBooking(call).id}`,
        host: 'sip.vantorel.example',
        secret: 'development',
      },
      extension: '1740',
    }),
  );
  desk.on('GET', `${path}/:id/issue-files`, {}, (call) => {
    // Called only for its refusal: an unknown booking gets a 404 instead of an empty list.
    findBooking(call);
    return ok([]);
  });
  desk.on('GET', '/api/v3/core/confirmation-fills', {}, ({ me }) =>
    ok({
      'confirmation-fills': [
        {
          email: me.email,
          booker_name: me.name,
          reference: 'VC-17',
          staff_name: null,
          instructions: null,
        },
      ],
    }),
  );
}
