/*
 * Answers the read requests about bookings: various lists, single bookings, conflicts, and details
 * for a session. The list routes hand their own condition to one shared function, which selects,
 * sorts, pages and serializes in that order. `canSee` decides whether a booking belongs to
 * someone. The routes that change bookings use it as well, along with the lookup and response
 * functions exported here.
 */
import { type RequestContext, type Api, ok } from '../api.ts';
import { type Booking, Status } from '../seed/booking.ts';
import { formatDate, formatTime, parseDateTime } from '../clock.ts';
import type { Data } from '../data.ts';
import { HttpError } from '../errors.ts';
import { findById, getById } from '../lists.ts';
import { isMissedBy, isOfferedTo } from '../matching.ts';
import { paginate, sortByQuery } from '../paging.ts';
import { PARTNER_EXTENSION, SIP_PASSWORD } from '../partnerLine.ts';
import type { Query } from '../requestSchema.ts';
import { findConflicts } from '../schedule.ts';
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
/**
 * Apart from `is_immediate` and `date_range`, `matchesFilter` reads these names straight from the
 * booking. A new entry must therefore be a property of `Booking` or get a case of its own there.
 */
const FILTERS = [
  'customer_id',
  'date_range',
  'from_language_id',
  'id',
  'is_immediate',
  'status_id',
  'type',
];

/**
 * Declared as `number[]` so that `includes` accepts any `status_id`.
 */
const PAST_STATUSES: number[] = [
  Status.completed,
  Status.cancelled,
  Status.late_cancelled,
  Status.compensation,
  Status.expired,
  Status.not_carried_out_interpreter,
  Status.not_carried_out_customer,
  Status.late_cancelled_customer,
  Status.late_cancelled_customer_interpreter,
];

/** Interpreters see their own bookings, customers those of their department. */
export function canSee(data: Data, me: Person, booking: Booking) {
  // Being assigned or planned counts, merely having been offered the booking does not. Offers have
  // their own condition, `isOfferedTo`.
  if (me.translator_data) {
    return [booking.translator_id, booking.planned_translator_id].includes(me.id);
  }
  // Goes through the customer who placed the order, so colleagues in the same department see each
  // other's bookings.
  const customer = findById(data.people, booking.customer_id);
  return customer?.customer_data?.department_id === me.customer_data?.department_id;
}

/**
 * Query values are text. Anything but these two spellings counts as false.
 */
const isTrue = (text: string) => text === 'true' || text === '1';

/**
 * Different filters must all match, while the values within one filter are alternatives:
 * `customer_id=4,7` with `is_immediate=1` finds immediate bookings of either customer. Without
 * filters, every booking matches.
 */
function matchesFilter(booking: Booking, filter: Query['filter']) {
  const { is_immediate, date_range, ...lists } = filter;
  if (is_immediate !== undefined && booking.is_immediate !== isTrue(is_immediate)) return false;
  if (date_range) {
    // Expects three parts, the field name, the first day and the last day. Spaces around the
    // commas are allowed.
    const [field, from, to] = date_range.split(',').map((part) => part.trim());
    if (field !== 'due') throw new HttpError(422, `Unknown date range of "${field}"`);
    // The first ten characters of `due` are the date. Leaving out the time makes the last day
    // count in full, and dates written year first compare correctly as text.
    const start = booking.due.slice(0, 10);
    if (start < from || start > to) return false;
  }
  // Compares whole values as text, so a filter for 1 matches the number 1 but not 12.
  return Object.entries(lists).every(([field, values]) =>
    values.split(',').includes(String(booking[field as keyof Booking])),
  );
}

function listBookings(
  { data, me, query }: RequestContext,
  isChosen: (booking: Booking) => boolean,
) {
  // Selection comes before paging, so `meta` is worked out from the bookings that this person may
  // get, not from the whole list.
  const found = data.bookings.filter((each) => isChosen(each) && matchesFilter(each, query.filter));
  // Paging before serializing means that only the bookings on the requested page are converted.
  const { items, meta } = paginate(sortByQuery(found, query), query);
  return ok({ bookings: items.map((each) => serializeBooking(data, me, each, query)) }, { meta });
}

/** Like `listBookings`, but without pages. */
const listAllBookings = (context: RequestContext, isChosen: (booking: Booking) => boolean) =>
  listBookings({ ...context, query: { ...context.query, plain: { all: 'true' } } }, isChosen);

/** Finds the booking whose id is in the path. */
export const findBooking = ({ data, params }: Pick<RequestContext, 'data' | 'params'>): Booking =>
  getById(data.bookings, Number(params.id), 'booking');

/**
 * Use this instead of `findBooking` wherever the booking must belong to the person who asks.
 */
export function findOwnBooking(context: RequestContext): Booking {
  const booking = findBooking(context);
  if (!canSee(context.data, context.me, booking)) throw new HttpError(403, 'Not your booking');
  return booking;
}

/**
 * Serializes without the query, unlike the list routes, so callers can use it whatever their
 * request contains.
 */
export const bookingResponse = ({ data, me }: RequestContext, booking: Booking) =>
  ok({ booking: serializeBooking(data, me, booking) });

/**
 * The customer's entries in earlier orders, as suggestions for the confirmation form. The latest
 * order is last.
 */
export function listConfirmationFills(data: Data, me: Person) {
  // Sorts the newest first, so that the limit of ten further down drops the oldest. Orders in
  // which all five entries are empty are left out, as they suggest nothing.
  const entries = data.bookings
    .filter(({ customer_id }) => customer_id === me.id)
    .toSorted((a, b) => b.id - a.id)
    .map(({ notification_types, booker_name, reference, staff_name, instructions }) => ({
      email: notification_types.find(({ type }) => type === 'email')?.recipient ?? null,
      booker_name,
      reference,
      staff_name,
      instructions,
    }))
    .filter((each) => Object.values(each).some(Boolean));
  // Objects with equal content are still different keys, so their JSON text serves as the key. A
  // repeated key keeps its first place, that of the newest order: A, B, A becomes A, B, and the
  // final reversal returns B, A.
  const uniqueEntries = new Map(entries.map((each) => [JSON.stringify(each), each]));
  return [...uniqueEntries.values()].slice(0, 10).toReversed();
}

export function addBookingRoutes(api: Api) {
  const path = '/api/v3/core/bookings';
  // Shared by the four paged lists, which add their own filters and appended fields.
  const lists = {
    query: ['all', 'page', 'per_page'],
    include: INCLUDES,
    sort: ['due', 'created_at'],
  };

  api.on(
    'GET',
    path,
    {
      ...lists,
      filter: FILTERS,
      fields: ['bookings'],
      append: ['is_booking_due_greater_than_10_minutes', '24_hour_email_setting'],
    },
    (context) => listBookings(context, (each) => canSee(context.data, context.me, each)),
  );
  // Being past is judged by status alone, so a booking whose time has gone by appears here only
  // once its status says so.
  api.on('GET', `${path}/historic`, { ...lists, filter: FILTERS }, (context) =>
    listBookings(
      context,
      (each) => PAST_STATUSES.includes(each.status_id) && canSee(context.data, context.me, each),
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
      listAllBookings(
        context,
        (each) => each.status_id === Status.planned && canSee(context.data, context.me, each),
      ),
  );
  api.on(
    'GET',
    '/api/v3/core/booking-needs-feedback',
    { query: ['with'], include: INCLUDES, sort: ['created_at'] },
    (context) => {
      const { data, me } = context;
      // Customer and interpreter give feedback separately. A booking leaves someone's list only
      // after their own review, not after the other party's.
      const hasFeedback = (booking: Booking) =>
        data.feedback.some(
          (review) => review.booking_id === booking.id && review.review_from_id === me.id,
        );
      return listAllBookings(
        context,
        (each) =>
          each.status_id === Status.completed &&
          [each.customer_id, each.translator_id].includes(me.id) &&
          !hasFeedback(each),
      );
    },
  );

  api.on('GET', `${path}/last-session`, { include: INCLUDES }, ({ data, me, query }) => {
    const sessions = data.bookings.filter(
      (each) => each.status_id === Status.completed && canSee(data, me, each),
    );
    // The latest start comes first. Without completed bookings `last` is undefined, and the answer
    // is an empty object instead of an error.
    const last = sessions.toSorted((a, b) => (a.due < b.due ? 1 : -1))[0];
    return ok(last ? { booking: serializeBooking(data, me, last, query) } : {});
  });
  api.on(
    'GET',
    `${path}/:id`,
    { include: INCLUDES, append: ['acceptable_booking_dates', '24_hour_email_setting'] },
    (context) => {
      // Interpreters can open any booking, as it may have been offered to them. Customers only see
      // those of their department.
      const booking = context.me.customer_data ? findOwnBooking(context) : findBooking(context);
      return ok({ booking: serializeBooking(context.data, context.me, booking, context.query) });
    },
  );
  api.on('GET', `${path}/:id/conflicts`, {}, (context) => {
    const { data, me } = context;
    // The conflicts are looked up for the person who asks, not for the interpreter assigned to the
    // booking.
    const found = findConflicts(data, me, findBooking(context));
    return ok({ conflicted_bookings: found.map((each) => serializeBooking(data, me, each)) });
  });
  api.on('GET', `${path}/:id/current-session-time`, {}, (context) => {
    // The time since the start is returned as a time of day, by adding it to today's midnight: 75
    // minutes after the start gives a quarter past one.
    const elapsed = Date.now() - parseDateTime(findBooking(context).due).getTime();
    const midnight = parseDateTime(`${formatDate(new Date())} 00:00:00`).getTime();
    // Before the start the difference is negative. `Math.max` then holds it at zero, as midnight
    // would otherwise yield a time from the evening before.
    return ok(formatTime(new Date(midnight + Math.max(0, elapsed))));
  });
  // Only the username depends on the booking: number 12 gets `booking-12`. The host, secret and
  // extension are constants.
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
