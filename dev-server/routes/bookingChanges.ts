/*
 * Lets customers check and then make changes to a booking, and informs the interpreters concerned.
 * A change is validated, written into the stored booking and compared with a copy from before, and
 * the differences decide who is notified. An assigned interpreter either keeps the booking or is
 * removed from it, and those to whom it was offered earlier are told what changed. A separate
 * route updates just the video link and the address, without this process.
 */
import type { Api, RequestContext } from '../api.ts';
import { type Booking, isLateToCancel, Status } from '../seed/booking.ts';
import { changeAndReoffer, removeInterpreter, sendUpdate } from '../bookingLifecycle.ts';
import { formatDateTime } from '../clock.ts';
import { bookingRejection, HttpError } from '../errors.ts';
import { findById } from '../lists.ts';
import { isOfferedTo, meetsRequirements } from '../matching.ts';
import { notify } from '../notify.ts';
import { CHANGE_FIELDS } from '../order/fields.ts';
import { parseOrder } from '../order/parse.ts';
import { ensureFutureStart, ensureNoErrors, validateOrder } from '../order/validation.ts';
import { findConflicts, fitsSchedule } from '../schedule.ts';
import type { Person } from '../seed/people.ts';
import { estimateInterpreters } from '../seed/reference.ts';
import { bookingResponse, canSee, findBooking, findOwnBooking } from './bookings.ts';

/**
 * A booking in another status, such as completed or cancelled, is refused with `wrong_status`.
 */
const CHANGEABLE_STATUSES: number[] = [
  Status.pending,
  Status.assigned,
  Status.to_be_planned,
  Status.planned,
  Status.offered,
];

/**
 * Both the validation and the change itself start here, so they refuse the same bookings. Access
 * is checked before the status, so customers of another department get a 403 whatever state the
 * booking is in.
 */
function findChangeableBooking(context: RequestContext) {
  const booking = findBooking(context);
  if (!context.me.customer_data || !canSee(context.data, context.me, booking)) {
    throw new HttpError(403, 'Only the customer can change a booking');
  }
  if (!CHANGEABLE_STATUSES.includes(booking.status_id)) throw bookingRejection('wrong_status');
  return booking;
}

/**
 * Without an assigned interpreter a change is never late, however soon the booking starts.
 */
const isLateForInterpreter = (booking: Booking) =>
  booking.status_id === Status.assigned && isLateToCancel(booking);

/**
 * Only these fields count as changes worth telling interpreters about. An edit to others alone,
 * such as the reference, ends in `sendUpdate`.
 */
const COMPARED_FIELDS = [
  'from_language_id',
  'due',
  'type',
  'gender',
  'duration',
  'address',
] as const;

/**
 * Changing the duration from 60 to 90 gives `{ duration: { from: 60, to: 90 } }`. The comparison
 * uses `!==`, so it suits plain values: an object rebuilt with the same content would count as
 * changed.
 */
function findChanges(before: Booking, after: Booking) {
  const changed = COMPARED_FIELDS.filter((field) => before[field] !== after[field]);
  return Object.fromEntries(
    changed.map((field) => [field, { from: before[field], to: after[field] }]),
  );
}

/**
 * Notifies the interpreter of a change. If the booking no longer suits them, it is offered to
 * others.
 */
function notifyInterpreter(api: Api, booking: Booking, interpreter: Person, wasLate: boolean) {
  const { data } = api;
  const isStillSuitable =
    meetsRequirements(data, interpreter, booking) &&
    fitsSchedule(data, interpreter, booking) &&
    !findConflicts(data, interpreter, booking).length;
  if (isStillSuitable) {
    const type = 'translator-match-after-customer-changes';
    notify(api, interpreter, booking, { event: 'booking.updated', notification: type, push: type });
    return;
  }
  // The interpreter is passed on separately to `notify` below, so they still get the message after
  // losing the booking.
  removeInterpreter(api, booking, { presumptive_translator_id: interpreter.id });
  notify(api, interpreter, booking, {
    event: 'booking.not-matching',
    notification: 'translator-did-not-match-after-customer-changes',
    push: `translator-withdrawn-due-to-customer-change-booking-${wasLate ? 'within' : 'prior-to'}-late-cancel-time`,
  });
}

function changeBooking(api: Api, context: RequestContext) {
  const { data, me, body } = context;
  const booking = findChangeableBooking(context);
  // Throws on invalid input, so it must come before the booking is touched.
  ensureNoErrors(validateOrder(data, body));
  // The booking is edited in place below. Without this copy, the comparison would set the booking
  // against itself and find no changes.
  const before = { ...booking };
  const previousCandidates = changeAndReoffer(api, booking, () => {
    // Assigning into the existing object, instead of replacing it, keeps `data.bookings` and this
    // function working on the same booking.
    Object.assign(booking, parseOrder(data, body, booking.id, booking));
    booking.updated_at = formatDateTime(new Date());
  });

  const changes = findChanges(before, booking);
  if (!Object.keys(changes).length) {
    sendUpdate(api, booking, me);
    return;
  }
  const interpreter = findById(data.people, booking.translator_id);
  // Lateness is judged by the copy, because the edit may have moved the start or altered the
  // status.
  if (interpreter) notifyInterpreter(api, booking, interpreter, isLateForInterpreter(before));
  for (const person of previousCandidates) {
    // Someone who had the offer before may not match the changed booking. They are skipped here.
    if (!isOfferedTo(data, person, booking)) continue;
    notify(api, person, booking, {
      event: 'booking.potential',
      push: 'booking-updated-potential-booking',
      payload: { changes },
    });
  }
}

export function addBookingChangeRoutes(api: Api) {
  const path = '/api/v3/core/bookings/:id';

  api.on('PUT', `${path}/validate-update`, { body: CHANGE_FIELDS }, (context) => {
    const { data, body } = context;
    const booking = findChangeableBooking(context);
    // Leave out the files: the app only uploads them after this validation.
    ensureNoErrors(validateOrder(data, { ...body, message_files: [], convey_files: [] }));
    ensureFutureStart(body);
    return {
      status: 'success',
      // The status that the booking would get if it were cancelled now.
      status_id: isLateForInterpreter(booking)
        ? Status.late_cancelled_customer_interpreter
        : Status.cancelled,
      total_translators: estimateInterpreters(body),
    };
  });
  api.on('PUT', path, { body: CHANGE_FIELDS }, (context) => {
    changeBooking(api, context);
    return bookingResponse(context, findBooking(context));
  });

  // Accept all fields: the app sends the whole booking, although only the video link and the
  // address can change.
  api.on('POST', `${path}/update-video`, { body: 'any' }, (context) => {
    const booking = findOwnBooking(context);
    const { video_booking, address, city } = context.body;
    // Only the link is taken over, and only if the booking already has a video booking.
    if (booking.video_booking && video_booking) booking.video_booking.url = video_booking.url;
    // `??` keeps the old value only when the field is missing or null, so an empty string clears
    // it.
    Object.assign(booking, { address: address ?? booking.address, city: city ?? booking.city });
    return bookingResponse(context, booking);
  });
}
