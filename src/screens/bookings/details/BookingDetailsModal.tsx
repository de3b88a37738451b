import { LightBoxModal } from '@/components';
import type { Booking } from '@/store/bookings/records';
import { BookingDetails } from './BookingDetails';

/** The same over whatever is shown, for a booking that a notification or a link has opened. */
export const BookingDetailsModal = ({ booking }: { booking: Booking }) => (
  <LightBoxModal>
    <BookingDetails booking={booking} />
  </LightBoxModal>
);
