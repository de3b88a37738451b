import { reasons } from '../contract.ts';
import { nextId } from '../data.ts';
import { type Desk, ok } from '../desk.ts';
import { makeBooking } from '../seed/booking.ts';
import { showBooking } from '../show.ts';
import { findBooking, isOfferedTo } from './bookings.ts';

/** New bookings and what becomes of them: taken, by a partner's interpreters as well, or not needed. */
export function orders(desk: Desk) {
  const path = '/api/v3/core/bookings';

  desk.on(
    'POST',
    path,
    { body: 'any', required: ['type', 'from_language_id', 'date', 'time', 'duration'] },
    ({ data, me, body }) => {
      const { type, from_language_id, date, time, duration, is_immediate } = body;
      const booking = makeBooking({
        id: nextId(data.bookings),
        status_id: 1,
        due: `${date} ${time}`,
        customer_id: body.customer_id ?? me.id,
        is_immediate: Boolean(is_immediate),
        type,
        from_language_id,
        duration,
        messages: body.message_files ? { files: body.message_files } : null,
      });
      data.bookings.push(booking);
      for (const person of data.people) {
        if (isOfferedTo(person, booking)) desk.emit(person.id, 'booking.created');
      }
      return ok({ booking: showBooking(data, booking, me) });
    },
  );

  // The customer did not need the interpreter.
  desk.on('POST', `${path}/:id/invalidate`, { query: ['locale'] }, (call) => {
    const booking = findBooking(call);
    booking.status_id = 10;
    return ok({ booking: showBooking(call.data, booking, call.me) });
  });

  desk.on(
    'POST',
    `${path}/:id/accept`,
    { query: ['locale'], body: ['created_via', 'accepted_via'], required: ['accepted_via'] },
    (call) => {
      const { data, me } = call;
      const booking = findBooking(call);
      if (!isOfferedTo(me, booking)) throw reasons(['The booking is no longer available.']);
      Object.assign(booking, { status_id: 2, translator_id: me.id });
      const shown = showBooking(data, booking, me);
      desk.emit(booking.customer_id, 'booking.accepted', {
        action: 'booking.accepted',
        booking: shown,
      });
      return ok({ booking: shown });
    },
  );

  desk.on('POST', `${path}/:id/lock-to-language-partner`, {}, (call) => {
    findBooking(call).is_locked_to_partner = true;
    return ok({});
  });
  desk.on('POST', `${path}/:id/assign-to-language-partner`, {}, (call) => {
    const booking = findBooking(call);
    booking.status_id = 2;
    booking.partner_interpreter = { name: 'Partner', accepted_via: 'language-partner' };
    return ok({ booking: showBooking(call.data, booking, call.me) });
  });
}
