import { put } from '../../kit';
import type { Booking } from '../records';

/** Takes a booking that the user no longer has out of the device's calendar and the app's. */
export function* leaveCalendars(booking: Pick<Booking, 'id'>) {
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR', payload: booking.id });
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING', payload: booking });
}
