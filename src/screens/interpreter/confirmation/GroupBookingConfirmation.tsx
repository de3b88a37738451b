import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { Confirmation } from './Confirmation';

type Props = {
  booking: Booking;
  /** The interpreter's own, with which some of the group clash. */
  conflictedWithBookings?: Booking[] | null;
};

/** Some bookings of a group take place while the interpreter has other jobs. */
export const GroupBookingConfirmation = ({ booking, conflictedWithBookings }: Props) => {
  const group = booking.booking_group;
  return (
    <Confirmation
      booking={booking}
      inTheWay={group && conflictedWithBookings}
      title={get('ACCEPT_GROUP_BOOKING_MESSAGE')}
      message={group?.same_translator ? get('SAME_INTERPRETER_CONFLICT_MESSAGE') : undefined}
      question={get('CONFIRMATION_QUESTION')}
      options={{
        accepted: get('ACCEPT_AND_WITHDRAW_GROUP_BOOKING'),
        rejected: get('REJECT_GROUP_BOOKING'),
      }}
    />
  );
};
