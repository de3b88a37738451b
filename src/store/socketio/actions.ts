import type { Action } from '@/core/appStore';
import type { Booking } from '../bookings/records';

export const actions = {
  init: (): Action => ({ type: 'SOCKETIO_INIT' }),
  onBookingsCreated: (): Action => ({ type: 'SOCKETIO_BOOKINGS_CREATED' }),
  /** Takes the booking, or the whole event that holds it. */
  onBookingsAccepted: (data: Booking | { booking?: Booking }): Action => ({
    type: 'SOCKETIO_BOOKINGS_ACCEPTED',
    data,
  }),
  onBookingsExpired: (payload: Booking): Action => ({ type: 'SOCKETIO_BOOKINGS_EXPIRED', payload }),
  onBookingsUpdated: (payload: Booking): Action => ({ type: 'SOCKETIO_BOOKINGS_UPDATED', payload }),
  onBookingsCancelled: (payload: Booking): Action => ({
    type: 'SOCKETIO_BOOKINGS_CANCELLED',
    payload,
  }),
  onBookingsWidthrawn: (payload: Booking): Action => ({
    type: 'SOCKETIO_BOOKINGS_WITHDRAWN',
    payload,
  }),
};
