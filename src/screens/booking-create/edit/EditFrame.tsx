import { useEffect, type ReactElement } from 'react';
import { SceneFrame, LoadFailure, Spinner } from '@/components';
import { BookingStatus } from '@/core/constants';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { useWholeBooking } from '../details/useWholeBooking';

type Props = {
  /** The booking as its list knows it. */
  listed: Booking;
  renderForm: (booking: Booking) => ReactElement;
};

/** Around a form that changes a booking, which is there once the whole booking is. */
export function EditFrame({ listed, renderForm }: Props) {
  const { booking, failure, load } = useWholeBooking(listed);
  const isBusy = useStore((state) => state.bookings.loading);
  // What is locked shows it as soon as the rules are known.
  useStore((state) => state.bookings.lateCanelationRules);
  const { getBookingLcr, getEmailsConfirmation } = useActions(bookings);
  const { id } = listed;
  // Somebody may have accepted it since the list was loaded.
  const isAssigned = (booking ?? listed).status_id === BookingStatus.assigned;
  useEffect(() => void getEmailsConfirmation(), [getEmailsConfirmation]);
  useEffect(() => {
    if (isAssigned) getBookingLcr(id);
  }, [id, isAssigned, getBookingLcr]);

  return (
    <SceneFrame>
      {booking && renderForm(booking)}
      <LoadFailure reason={failure} onRetry={load} />
      <Spinner visible={isBusy || (!booking && failure === undefined)} />
    </SceneFrame>
  );
}
