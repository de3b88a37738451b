/*
 * Moves bookings along and sends notices without a request from the app. `openBackOffice` binds
 * the shared house and the push sender to its functions. `advance` picks one path for each turn
 * and leaves most changes of state to the functions of life.ts, while `tell` informs the person
 * concerned. Notices and pushes have their type checked before anything is looked up. What cannot
 * be done is thrown as a `Refusal`.
 */
import { stamp, time } from './clock.ts';
import { Refusal } from './contract.ts';
import { assign, become, cancel, end, expire, personOf, start, update } from './life.ts';
import { type Booking, Status, type StatusCode } from './seed/booking.ts';
import { aboutNotice, aboutPush, noticeTypes, pushTypes } from './kinds.ts';
import type { AdditionalData, Push } from './push.ts';
import { type House, tell } from './tell.ts';

export interface BackOffice {
  /** Brings a booking to its next turn, for which it would otherwise wait for time or for the staff. */
  advance: (bookingId: number, turn: Turn, userId?: number) => void;
  /** Tells the user of something under any type that the app's list of notifications knows. */
  notify: (userId: number, type: string, bookingId?: number) => void;
  /** What a push notification of that type carries. */
  pushOf: (userId: number, type: string, bookingId?: number) => AdditionalData;
  /** Opens the latest push notification that lies on the user's phone, as a tap on it would. */
  openPush: (userId: number) => number;
}

/** What the agency's staff decides, and what else would only come with time. */
export type Turn = StatusCode | 'priced';

/**
 * Without an id this gives undefined instead of refusing, because a notice may name no booking.
 * Only an id that matches nothing ends in a 404.
 */
function find({ data }: House, id?: number) {
  const booking = data.bookings.find((each) => each.id === id);
  if (id !== undefined && !booking) throw new Refusal(404, `There is no booking #${id}`);
  return booking;
}

/**
 * `Date` carries minutes beyond 59 into the hours, so 90 becomes 01:30 on that day. From 1440 on
 * the hours begin again at zero.
 */
const hours = (minutes: number) => time(new Date(2000, 0, 1, 0, minutes));

/**
 * A text translation has no session, so it closes through its own status fields and a message to
 * the customer. Every other booking goes to `end`, with the booked duration as its session time.
 */
function finish(house: House, booking: Booking) {
  const { text_translation } = booking;
  if (!text_translation) return end(house, booking, { session_time: hours(booking.duration) });
  Object.assign(text_translation, { status: 6, status_code: 'completed' });
  become(booking, 'completed');
  tell(house, personOf(house, booking.customer_id)!, booking, {
    event: 'booking.updated',
    notification: 'text-translation.completed',
    push: 'text-translation-completed-to-customer',
  });
}

function price(house: House, booking: Booking) {
  if (!booking.text_translation) throw new Refusal(422, 'Only text translations have a price');
  booking.text_translation.cost = '1250.00';
  tell(house, personOf(house, booking.customer_id)!, booking, {
    event: 'booking.updated',
    notification: 'text.translation.cost.notification',
    push: 'text-translation-customer-price',
  });
}

function advance(house: House, id: number, turn: Turn, userId?: number) {
  const booking = find(house, id)!;
  // A user given by the caller wins over the interpreter whom the booking already has.
  const interpreter = personOf(house, userId ?? booking.translator_id);
  // Checked only when a turn calls it, so that a turn such as "expired" also works for a booking
  // without an interpreter.
  const needed = () => {
    if (!interpreter?.translator_data) throw new Refusal(422, 'Missing the "user" who interprets');
    return interpreter;
  };
  const now = stamp(new Date());

  // "priced" changes the cost and is no status code, so it must be handled before the check
  // against `Status`.
  if (turn === 'priced') return price(house, booking);
  if (!(turn in Status)) throw new Refusal(422, `No booking becomes "${turn}"`);
  if (turn === 'assigned') {
    return assign(house, booking, needed(), personOf(house, booking.customer_id));
  }
  if (turn === 'planned') {
    // `needed()` runs before `become`, so a refusal leaves the booking as it was. A planned
    // interpreter is not yet the assigned one, hence the null.
    become(booking, turn, { planned_translator_id: needed().id, translator_id: null });
    tell(house, needed(), booking, { event: 'booking.updated' });
    return update(house, booking);
  }
  if (turn === 'started') {
    Object.assign(booking, { due: now, translator_id: needed().id });
    return start(house, booking);
  }
  if (turn === 'expired') {
    // Both fields are overwritten first, so that `expire` meets a booking that is due now and has
    // no other slots.
    Object.assign(booking, { due: now, time_slots: [] });
    return expire(house, booking);
  }
  if (turn === 'completed') return finish(house, booking);
  if (turn === 'declined') {
    // For a booking without a translation this fills a throwaway object. There is no return here:
    // the status of the booking itself changes further down.
    Object.assign(booking.text_translation ?? {}, {
      status: 9,
      status_code: 'submited_for_review',
    });
  }
  if (turn.includes('cancelled')) return cancel(house, booking, turn);
  become(booking, turn);
  update(house, booking);
}

/** What happens to bookings and people without a request of the app. */
export const openBackOffice = (house: House, { send }: Push): BackOffice => {
  const { data } = house;
  const known = (types: string[], type: string) => {
    if (!types.includes(type)) throw new Refusal(422, `Unknown type "${type}"`);
  };
  return {
    advance: (id, turn, userId) => advance(house, id, turn, userId),
    notify(userId, type, bookingId) {
      known(noticeTypes, type);
      // Without a booking from the caller, the `booking_id` that `aboutNotice` gives back decides
      // which one the notice is about.
      const { booking_id } = aboutNotice(data, userId, type, find(house, bookingId));
      const person = personOf(house, userId);
      if (!person) throw new Refusal(404, `There is no user ${userId}`);
      tell(house, person, find(house, booking_id)!, { notification: type });
    },
    pushOf(userId, type, bookingId) {
      known(pushTypes, type);
      return aboutPush(data, userId, type, find(house, bookingId));
    },
    openPush(userId) {
      // The search runs from the end, so the newest push is opened. It is also taken out of the
      // list, and a second call opens the one before it.
      const index = data.pushes.findLastIndex((each) => each.user_id === userId);
      if (index < 0) return 0;
      const [{ additionalData }] = data.pushes.splice(index, 1);
      return send(userId, additionalData);
    },
  };
};
