import type { Action } from '@/core/appStore';
import type { Booking } from '../bookings/records';
import { carrying, plain } from '../kit/shapes';

export const actions = {
  init: plain('SOCKETIO_INIT'),
  onBookingsCreated: plain('SOCKETIO_BOOKINGS_CREATED'),
  /** Takes the booking, or the whole event that holds it. */
  onBookingsAccepted: (data: Booking | { booking?: Booking }): Action => ({
    type: 'SOCKETIO_BOOKINGS_ACCEPTED',
    data,
  }),
  onBookingsExpired: carrying<Booking>('SOCKETIO_BOOKINGS_EXPIRED'),
  onBookingsUpdated: carrying<Booking>('SOCKETIO_BOOKINGS_UPDATED'),
  onBookingsCancelled: carrying<Booking>('SOCKETIO_BOOKINGS_CANCELLED'),
  onBookingsWidthrawn: carrying<Booking>('SOCKETIO_BOOKINGS_WITHDRAWN'),
};
