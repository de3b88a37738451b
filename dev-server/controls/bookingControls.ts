import { HttpError } from '../errors.ts';
import { formatDateTime, formatTime } from '../clock.ts';
import {
  assignInterpreter,
  setStatus,
  cancelBooking,
  endBooking,
  expireBooking,
  findPerson,
  startBooking,
  sendUpdate,
} from '../bookingLifecycle.ts';
import { type Booking, Status, type StatusCode } from '../booking.ts';
import {
  createNotificationData,
  createPushData,
  notificationTypes,
  pushTypes,
} from '../notificationTypes.ts';
import type { AdditionalData, PushService } from '../push.ts';
import { type ServerContext, notify } from '../notify.ts';

export interface BookingControls {
  /**
   * Moves a booking to another status at once, even if this normally takes time or is done by
   * staff.
   */
  advance: (bookingId: number, step: BookingStep, userId?: number) => void;
  /** Adds a notification of any type to the user's list. */
  notify: (userId: number, type: string, bookingId?: number) => void;
  /** Returns sample data for a push notification of this type, to send it with `push`. */
  pushDataFor: (userId: number, type: string, bookingId?: number) => AdditionalData;
  /**
   * Simulates a tap on the user's latest push notification. Returns the number of open apps that
   * received it.
   */
  openPush: (userId: number) => number;
}

/** The status to move a booking to. "priced" sets the price of a translation instead. */
export type BookingStep = StatusCode | 'priced';

function findBooking({ data }: ServerContext, id?: number) {
  const booking = data.bookings.find((each) => each.id === id);
  if (id !== undefined && !booking) throw new HttpError(404, `There is no booking #${id}`);
  return booking;
}

const formatMinutes = (minutes: number) => formatTime(new Date(2000, 0, 1, 0, minutes));

function complete(context: ServerContext, booking: Booking) {
  const { text_translation } = booking;
  if (!text_translation)
    return endBooking(context, booking, { session_time: formatMinutes(booking.duration) });
  Object.assign(text_translation, { status: 6, status_code: 'completed' });
  setStatus(booking, 'completed');
  notify(context, findPerson(context, booking.customer_id)!, booking, {
    event: 'booking.updated',
    notification: 'text-translation.completed',
    push: 'text-translation-completed-to-customer',
  });
}

function setPrice(context: ServerContext, booking: Booking) {
  if (!booking.text_translation) throw new HttpError(422, 'Only text translations have a price');
  booking.text_translation.cost = '1250.00';
  notify(context, findPerson(context, booking.customer_id)!, booking, {
    event: 'booking.updated',
    notification: 'text.translation.cost.notification',
    push: 'text-translation-customer-price',
  });
}

function advance(context: ServerContext, id: number, step: BookingStep, userId?: number) {
  const booking = findBooking(context, id)!;
  const interpreter = findPerson(context, userId ?? booking.translator_id);
  const requireInterpreter = () => {
    if (!interpreter?.translator_data) throw new HttpError(422, '"user" has to be an interpreter');
    return interpreter;
  };
  const now = formatDateTime(new Date());

  if (step === 'priced') return setPrice(context, booking);
  if (!(step in Status)) throw new HttpError(422, `No booking becomes "${step}"`);
  if (step === 'assigned') {
    return assignInterpreter(
      context,
      booking,
      requireInterpreter(),
      findPerson(context, booking.customer_id),
    );
  }
  if (step === 'planned') {
    setStatus(booking, step, {
      planned_translator_id: requireInterpreter().id,
      translator_id: null,
    });
    notify(context, requireInterpreter(), booking, { event: 'booking.updated' });
    return sendUpdate(context, booking);
  }
  if (step === 'started') {
    Object.assign(booking, { due: now, translator_id: requireInterpreter().id });
    return startBooking(context, booking);
  }
  if (step === 'expired') {
    Object.assign(booking, { due: now, time_slots: [] });
    return expireBooking(context, booking);
  }
  if (step === 'completed') return complete(context, booking);
  if (step === 'declined') {
    Object.assign(booking.text_translation ?? {}, {
      status: 9,
      status_code: 'submited_for_review',
    });
  }
  if (step.includes('cancelled')) return cancelBooking(context, booking, step);
  setStatus(booking, step);
  sendUpdate(context, booking);
}

/** Test controls for changes that the app can't request, such as those by staff. */
export const createBookingControls = (
  context: ServerContext,
  { send }: PushService,
): BookingControls => {
  const { data } = context;
  const checkType = (types: string[], type: string) => {
    if (!types.includes(type)) throw new HttpError(422, `Unknown type "${type}"`);
  };
  return {
    advance: (id, step, userId) => advance(context, id, step, userId),
    notify(userId, type, bookingId) {
      checkType(notificationTypes, type);
      const { booking_id } = createNotificationData(
        data,
        userId,
        type,
        findBooking(context, bookingId),
      );
      const person = findPerson(context, userId);
      if (!person) throw new HttpError(404, `There is no user ${userId}`);
      notify(context, person, findBooking(context, booking_id)!, { notification: type });
    },
    pushDataFor(userId, type, bookingId) {
      checkType(pushTypes, type);
      return createPushData(data, userId, type, findBooking(context, bookingId));
    },
    openPush(userId) {
      const index = data.pushes.findLastIndex((each) => each.user_id === userId);
      if (index < 0) return 0;
      const [{ additionalData }] = data.pushes.splice(index, 1);
      return send(userId, additionalData);
    },
  };
};
