/*
 * Moves bookings forward and delivers notifications without a request from the app, standing in
 * for the staff and the passing of time. createBookingControls binds these actions to one server
 * context and to the function that sends pushes. `advance` picks a path by the requested step and
 * leaves most state changes to bookingLifecycle.ts. Unknown bookings, steps and types end in an
 * HttpError.
 */
import { stamp, time } from './clock.ts';
import { HttpError } from './requestSchema.ts';
import {
  assign,
  setStatus,
  cancel,
  end,
  expire,
  personOf,
  start,
  update,
} from './bookingLifecycle.ts';
import { type Booking, Status, type StatusCode } from './seed/booking.ts';
import { notificationData, pushData, noticeTypes, pushTypes } from './notificationTypes.ts';
import type { AdditionalData, Push } from './push.ts';
import { type ServerContext, notify } from './notify.ts';

export interface BookingControls {
  /** Brings a booking to its next turn, for which it would otherwise wait for time or for the staff. */
  advance: (bookingId: number, step: BookingStep, userId?: number) => void;
  /** Tells the user of something under any type that the app's list of notifications knows. */
  notify: (userId: number, type: string, bookingId?: number) => void;
  /** What a push notification of that type carries. */
  pushOf: (userId: number, type: string, bookingId?: number) => AdditionalData;
  /** Opens the latest push notification that lies on the user's phone, as a tap on it would. */
  openPush: (userId: number) => number;
}

/** What the agency's staff decides, and what else would only come with time. */
export type BookingStep = StatusCode | 'priced';

/**
 * An omitted id gives undefined without an error, because the notification calls work without a
 * booking. An id that matches nothing throws a 404.
 */
function find({ data }: ServerContext, id?: number) {
  const booking = data.bookings.find((each) => each.id === id);
  if (id !== undefined && !booking) throw new HttpError(404, `There is no booking #${id}`);
  return booking;
}

/**
 * Counts the minutes from midnight and lets Date carry them over into hours, so 90 minutes become
 * half past one.
 */
const hours = (minutes: number) => time(new Date(2000, 0, 1, 0, minutes));

/**
 * An ordinary booking ends with its planned duration as session time. A text translation has no
 * session; its own status and the booking's are both set here, before the customer is told.
 */
function finish(context: ServerContext, booking: Booking) {
  const { text_translation } = booking;
  if (!text_translation) return end(context, booking, { session_time: hours(booking.duration) });
  Object.assign(text_translation, { status: 6, status_code: 'completed' });
  setStatus(booking, 'completed');
  notify(context, personOf(context, booking.customer_id)!, booking, {
    event: 'booking.updated',
    notification: 'text-translation.completed',
    push: 'text-translation-completed-to-customer',
  });
}

/**
 * Refuses other bookings before anything is changed. The booking's status stays as it was; only
 * the cost is set.
 */
function price(context: ServerContext, booking: Booking) {
  if (!booking.text_translation) throw new HttpError(422, 'Only text translations have a price');
  booking.text_translation.cost = '1250.00';
  notify(context, personOf(context, booking.customer_id)!, booking, {
    event: 'booking.updated',
    notification: 'text.translation.cost.notification',
    push: 'text-translation-customer-price',
  });
}

function advance(context: ServerContext, id: number, step: BookingStep, userId?: number) {
  const booking = find(context, id)!;
  // Read before any step changes the booking, so `planned` can clear translator_id and still
  // notify this person.
  const interpreter = personOf(context, userId ?? booking.translator_id);
  // A function, so that a missing interpreter is an error only in the steps that call it;
  // `expired`, for one, works without.
  const needed = () => {
    if (!interpreter?.translator_data)
      throw new HttpError(422, 'Missing the "user" who interprets');
    return interpreter;
  };
  const now = stamp(new Date());

  // Not a StatusCode, so it has to branch off before the check against Status.
  if (step === 'priced') return price(context, booking);
  if (!(step in Status)) throw new HttpError(422, `No booking becomes "${step}"`);
  if (step === 'assigned') {
    return assign(context, booking, needed(), personOf(context, booking.customer_id));
  }
  if (step === 'planned') {
    // needed() is evaluated before setStatus runs, so a missing interpreter leaves the booking
    // unchanged.
    setStatus(booking, step, { planned_translator_id: needed().id, translator_id: null });
    notify(context, needed(), booking, { event: 'booking.updated' });
    return update(context, booking);
  }
  if (step === 'started') {
    // The booking is moved to the present and given its interpreter before `start` handles it.
    Object.assign(booking, { due: now, translator_id: needed().id });
    return start(context, booking);
  }
  if (step === 'expired') {
    // Sets the due time to now and empties the alternative slots before `expire` sees the booking.
    Object.assign(booking, { due: now, time_slots: [] });
    return expire(context, booking);
  }
  if (step === 'completed') return finish(context, booking);
  if (step === 'declined') {
    // For a booking without a text translation, this writes to a throwaway object. Either way, the
    // step goes on to the general status change at the end.
    Object.assign(booking.text_translation ?? {}, {
      status: 9,
      status_code: 'submited_for_review',
    });
  }
  // Catches every code that contains the word and passes the exact one on, so `cancel` can tell
  // the variants apart.
  if (step.includes('cancelled')) return cancel(context, booking, step);
  setStatus(booking, step);
  update(context, booking);
}

/** What happens to bookings and people without a request of the app. */
export const createBookingControls = (context: ServerContext, { send }: Push): BookingControls => {
  const { data } = context;
  const known = (types: string[], type: string) => {
    if (!types.includes(type)) throw new HttpError(422, `Unknown type "${type}"`);
  };
  return {
    advance: (id, step, userId) => advance(context, id, step, userId),
    notify(userId, type, bookingId) {
      known(noticeTypes, type);
      // The booking is looked up again by the id that notificationData returns, so the notice and
      // its data concern the same one.
      const { booking_id } = notificationData(data, userId, type, find(context, bookingId));
      const person = personOf(context, userId);
      if (!person) throw new HttpError(404, `There is no user ${userId}`);
      notify(context, person, find(context, booking_id)!, { notification: type });
    },
    pushOf(userId, type, bookingId) {
      known(pushTypes, type);
      return pushData(data, userId, type, find(context, bookingId));
    },
    openPush(userId) {
      // Searches from the end, where the newest push lies. With none left for this user the result
      // is 0; otherwise the push is taken off the list before sending, so the next call opens the
      // one before it.
      const index = data.pushes.findLastIndex((each) => each.user_id === userId);
      if (index < 0) return 0;
      const [{ additionalData }] = data.pushes.splice(index, 1);
      return send(userId, additionalData);
    },
  };
};
