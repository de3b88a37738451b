import { HttpError } from '../errors.ts';
import { formatDate, formatTime } from '../clock.ts';
import { type Query } from '../requestSchema.ts';
import type { Data } from '../data.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import { findConflicts, isMissedBy, isOfferedTo } from '../matching.ts';
import { paginate, sortByQuery } from '../paging.ts';
import { PARTNER_EXTENSION, SIP_PASSWORD } from '../partnerLine.ts';
import type { Booking } from '../booking.ts';
import type { Person } from '../seed/people.ts';
import { serializeBooking } from '../serializeBooking.ts';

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

/** Statuses of past bookings. */
const ENDED = [4, 5, 6, 7, 8, 9, 10, 12, 13];

/** Interpreters see their own bookings, customers those of their department. */
export const canSee = (booking: Booking, me: Person, data: Data) =>
  me.translator_data
    ? [booking.translator_id, booking.planned_translator_id].includes(me.id)
    : data.people.find((each) => each.id === booking.customer_id)?.customer_data?.department_id ===
      me.customer_data?.department_id;

const isTrue = (text: string) => text === 'true' || text === '1';

function matchesFilter(booking: Booking, filter: Query['filter']) {
  const { is_immediate, date_range, ...lists } = filter;
  if (is_immediate !== undefined && booking.is_immediate !== isTrue(is_immediate)) return false;
  if (date_range) {
    const [field, from, to] = date_range.split(',').map((part) => part.trim());
    if (field !== 'due') throw new HttpError(422, `Unknown date range of "${field}"`);
    const start = booking.due.slice(0, 10);
    if (start < from || start > to) return false;
  }
  return Object.entries(lists).every(([field, values]) =>
    values.split(',').includes(String(booking[field as keyof Booking])),
  );
}

function listBookings({ data, me, query }: RequestContext, chosen: (booking: Booking) => boolean) {
  const found = data.bookings.filter((each) => chosen(each) && matchesFilter(each, query.filter));
  const { items, meta } = paginate(sortByQuery(found, query), query);
  return ok({ bookings: items.map((each) => serializeBooking(data, each, me, query)) }, { meta });
}

export function findBooking({ data, params }: Pick<RequestContext, 'data' | 'params'>): Booking {
  const booking = data.bookings.find((each) => each.id === Number(params.id));
  if (!booking) throw new HttpError(404, `There is no booking #${params.id}`);
  return booking;
}

/** Finds a booking and checks that the user can see it. */
export function findOwnBooking(context: RequestContext): Booking {
  const booking = findBooking(context);
  if (!canSee(booking, context.me, context.data)) throw new HttpError(403, 'Not your booking');
  return booking;
}

/**
 * What the customer entered in earlier orders, as suggestions for the confirmation form. The latest
 * order is last.
 */
export function listConfirmationFills(data: Data, me: Person) {
  const fills = data.bookings
    .filter(({ customer_id }) => customer_id === me.id)
    .toSorted((a, b) => b.id - a.id)
    .map(({ notification_types, booker_name, reference, staff_name, instructions }) => ({
      email: notification_types.find(({ type }) => type === 'email')?.recipient ?? null,
      booker_name,
      reference,
      staff_name,
      instructions,
    }))
    .filter((each) => Object.values(each).some(Boolean))
    .map((each) => JSON.stringify(each));
  return [...new Set(fills)]
    .slice(0, 10)
    .toReversed()
    .map((each) => JSON.parse(each));
}

/** Lists of bookings, single bookings, and details about them. */
export function addBookingRoutes(api: Api) {
  const path = '/api/v3/core/bookings';
  const lists = { query: PAGING, include: INCLUDES, sort: ['due', 'created_at'] };

  api.on('GET', path, { ...lists, filter: FILTERS, fields: ['bookings'], append: DUE }, (context) =>
    listBookings(context, (each) => canSee(each, context.me, context.data)),
  );
  api.on('GET', `${path}/historic`, { ...lists, filter: FILTERS }, (context) =>
    listBookings(
      context,
      (each) => ENDED.includes(each.status_id) && canSee(each, context.me, context.data),
    ),
  );
  api.on(
    'GET',
    `${path}/potential`,
    { ...lists, append: ['is_exclusive', 'exclusive_until', 'acceptable_booking_dates'] },
    (context) => listBookings(context, (each) => isOfferedTo(context.data, context.me, each)),
  );
  api.on(
    'GET',
    `${path}/missed`,
    { ...lists, append: ['reserved', 'acceptable_booking_dates'] },
    (context) => listBookings(context, (each) => isMissedBy(context.data, context.me, each)),
  );
  api.on(
    'GET',
    '/api/v3/core/planned-bookings',
    { query: ['with'], include: INCLUDES },
    (context) =>
      listBookings(
        { ...context, query: { ...context.query, plain: { all: 'true' } } },
        (each) => each.status_id === 15 && canSee(each, context.me, context.data),
      ),
  );
  api.on(
    'GET',
    '/api/v3/core/booking-needs-feedback',
    { query: ['with'], include: INCLUDES, sort: ['created_at'] },
    (context) =>
      listBookings(
        { ...context, query: { ...context.query, plain: { all: 'true' } } },
        (each) =>
          each.status_id === 4 &&
          [each.customer_id, each.translator_id].includes(context.me.id) &&
          !context.data.feedback.some(
            (review) => review.booking_id === each.id && review.review_from_id === context.me.id,
          ),
      ),
  );

  api.on('GET', `${path}/last-session`, { include: INCLUDES }, ({ data, me, query }) => {
    const sessions = data.bookings.filter((each) => each.status_id === 4 && canSee(each, me, data));
    const last = sessions.toSorted((a, b) => (a.due < b.due ? 1 : -1))[0];
    return ok(last ? { booking: serializeBooking(data, last, me, query) } : {});
  });
  api.on(
    'GET',
    `${path}/:id`,
    { include: INCLUDES, append: ['acceptable_booking_dates', '24_hour_email_setting'] },
    (context) => {
      // Interpreters can open any booking, as it may have been offered to them. Customers can't see
      // those of other departments.
      const booking = context.me.customer_data ? findOwnBooking(context) : findBooking(context);
      return ok({ booking: serializeBooking(context.data, booking, context.me, context.query) });
    },
  );
  api.on('GET', `${path}/:id/conflicts`, {}, (context) => {
    const { data, me } = context;
    const found = findConflicts(data, findBooking(context), me);
    return ok({ conflicted_bookings: found.map((each) => serializeBooking(data, each, me)) });
  });
  api.on('GET', `${path}/:id/current-session-time`, {}, (context) => {
    const running = Date.now() - new Date(findBooking(context).due.replace(' ', 'T')).getTime();
    const midnight = new Date(`${formatDate(new Date())}T00:00:00`).getTime();
    return ok(formatTime(new Date(midnight + Math.max(0, running))));
  });
  api.on('GET', `${path}/:id/sip-record`, {}, (context) =>
    ok({
      sip: {
        username: `booking-${findBooking(context).id}`,
        host: 'sip.vantorel.example',
        secret: SIP_PASSWORD,
      },
      extension: PARTNER_EXTENSION,
    }),
  );
  api.on('GET', `${path}/:id/issue-files`, {}, (context) => {
    const { id } = findBooking(context);
    const reports = context.data.reports.filter((each) => each.booking_id === id);
    return ok(reports.map((each) => ({ id: each.id, path: each.path })));
  });
  api.on('GET', '/api/v3/core/confirmation-fills', {}, ({ data, me }) =>
    ok({ 'confirmation-fills': listConfirmationFills(data, me) }),
  );
}
