import type { Action } from '@/core/appStore';
import type { Booking } from '../bookings/records';
import { carrying, plain } from '../kit/shapes';

declare module '@/core/appStore' {
  interface Fields {
    SOCKETIO_BOOKINGS_EXPIRED: { payload: Booking };
    SOCKETIO_BOOKINGS_UPDATED: { payload: Booking };
    SOCKETIO_BOOKINGS_CANCELLED: { payload: Booking };
    SOCKETIO_BOOKINGS_WITHDRAWN: { payload: Booking };
    SOCKETIO_BOOKINGS_ACCEPTED: { data: Partial<Booking> & { booking?: Booking } };
  }
}

export const actions = {
  init: plain('SOCKETIO_INIT'),
  onBookingsCreated: plain('SOCKETIO_BOOKINGS_CREATED'),
  /** Takes the booking, or the whole event that holds it. */
  onBookingsAccepted: (
    data: Booking | { booking?: Booking },
  ): Action<'SOCKETIO_BOOKINGS_ACCEPTED'> => ({
    type: 'SOCKETIO_BOOKINGS_ACCEPTED',
    data,
  }),
  onBookingsExpired: carrying('SOCKETIO_BOOKINGS_EXPIRED'),
  onBookingsUpdated: carrying('SOCKETIO_BOOKINGS_UPDATED'),
  onBookingsCancelled: carrying('SOCKETIO_BOOKINGS_CANCELLED'),
  onBookingsWidthrawn: carrying('SOCKETIO_BOOKINGS_WITHDRAWN'),
};
