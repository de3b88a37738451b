import { useState } from 'react';
import type { Booking } from '@/store/bookings/records';
import { asAssigned } from '@/store/bookings/services/lists';
import { useStore } from '@/store/kit/useStore';

/**
 * The booking as it is known by now. What the opener's list had asked for and a single record lacks,
 * such as the times that a customer offers, stays; of two records of this booking the later one holds.
 */
export function useRecord(opened: Booking): Booking {
  const loaded = useStore(({ bookings }) => bookings.bookingDetails);
  const [known, setKnown] = useState({ booking: opened, opened, loaded });
  if (opened === known.opened && loaded === known.loaded) return known.booking;

  const isOfThis = loaded !== known.loaded && loaded?.id === opened.id;
  const booking = {
    ...known.booking,
    ...(opened !== known.opened && opened),
    ...(isOfThis && asAssigned(loaded)),
  };
  setKnown({ booking, opened, loaded });
  return booking;
}
