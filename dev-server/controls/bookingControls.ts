/*
 * Moves a booking straight to the status a test asks for, going through the booking lifecycle's
 * functions so that a forced step has the same effects as an ordinary one. `advance` finds the
 * booking, prepares the fields a step depends on, such as its start time or interpreter, and hands
 * over to the function for that step. Translations of texts differ: they carry a status and a
 * price of their own, which are changed here directly. Steps without a case of their own just set
 * the status and send an update.
 */
import { type Booking, Status, type StatusCode } from '../seed/booking.ts';
import {
  assignByStaff,
  cancelBooking,
  endBooking,
  expireBooking,
  notifyCustomer,
  sendUpdate,
  setStatus,
  startBooking,
} from '../bookingLifecycle.ts';
import { formatDateTime, formatTime } from '../clock.ts';
import { HttpError } from '../errors.ts';
import { findById } from '../lists.ts';
import { notify, type ServerContext } from '../notify.ts';

export interface BookingControls {
  /**
   * Moves a booking to another status at once, even if this normally takes time or is done by
   * staff.
   */
  advance: (bookingId: number, step: BookingStep, userId?: number) => void;
}

/** The status to move a booking to. "priced" sets the price of a translation instead. */
export type BookingStep = StatusCode | 'priced';

/**
 * Lets the date overflow turn minutes into a clock time: 90 becomes "01:30:00". A full day wraps
 * around, so 1440 gives "00:00:00".
 */
const formatMinutes = (minutes: number) => formatTime(new Date(2000, 0, 1, 0, minutes));

function completeBooking(context: ServerContext, booking: Booking) {
  if (!booking.text_translation) {
    return endBooking(context, booking, { session_time: formatMinutes(booking.duration) });
  }
  Object.assign(booking.text_translation, { status: 6, status_code: 'completed' });
  setStatus(booking, 'completed');
  notifyCustomer(context, booking, {
    event: 'booking.updated',
    notification: 'text-translation.completed',
    push: 'text-translation-completed-to-customer',
  });
}

function setPrice(context: ServerContext, booking: Booking) {
  if (!booking.text_translation) throw new HttpError(422, 'Only text translations have a price');
  booking.text_translation.cost = '1250.00';
  notifyCustomer(context, booking, {
    event: 'booking.updated',
    notification: 'text.translation.cost.notification',
    push: 'text-translation-customer-price',
  });
}

function advance(context: ServerContext, bookingId: number, step: BookingStep, userId?: number) {
  const booking = findById(context.data.bookings, bookingId);
  if (!booking) throw new HttpError(404, `There is no booking #${bookingId}`);
  // A function, so that only steps that need an interpreter can fail for lack of one. `userId`
  // takes precedence over the booking's current interpreter.
  const findInterpreter = () => {
    const interpreter = findById(context.data.people, userId ?? booking.translator_id);
    if (!interpreter?.translator_data) throw new HttpError(422, '"user" has to be an interpreter');
    return interpreter;
  };
  const now = formatDateTime(new Date());

  switch (step) {
    case 'priced':
      return setPrice(context, booking);
    case 'assigned':
      return assignByStaff(context, booking, findInterpreter());
    case 'planned': {
      const interpreter = findInterpreter();
      // The interpreter is only planned, so `translator_id` is cleared. A later step without
      // `userId` therefore finds no interpreter, because `findInterpreter` doesn't look at
      // `planned_translator_id`.
      setStatus(booking, step, { planned_translator_id: interpreter.id, translator_id: null });
      notify(context, interpreter, booking, { event: 'booking.updated' });
      return sendUpdate(context, booking);
    }
    case 'started':
      // `findInterpreter` runs before anything is assigned, so if it throws, the booking keeps its
      // old `due`.
      Object.assign(booking, { due: now, translator_id: findInterpreter().id });
      return startBooking(context, booking);
    case 'expired':
      Object.assign(booking, { due: now, time_slots: [] });
      return expireBooking(context, booking);
    case 'completed':
      return completeBooking(context, booking);
    case 'cancelled':
    case 'late_cancelled':
    case 'late_cancelled_customer':
    case 'late_cancelled_customer_interpreter':
      return cancelBooking(context, booking, step);
    case 'declined':
      // Has no `return`, so it continues with the general status change below. For a booking
      // without a text translation, the values land in a throwaway object.
      Object.assign(booking.text_translation ?? {}, {
        status: 9,
        status_code: 'submited_for_review',
      });
  }
  // The step can come from a request body, where the type `BookingStep` guarantees nothing, so it
  // is checked at run time.
  if (!(step in Status)) throw new HttpError(422, `No booking becomes "${step}"`);
  setStatus(booking, step);
  sendUpdate(context, booking);
}

export const createBookingControls = (context: ServerContext): BookingControls => ({
  advance: (bookingId, step, userId) => advance(context, bookingId, step, userId),
});
