import { useEffect, useEffectEvent } from 'react';
import type { BookingOrder } from '@/store/bookings/forms';
import { isSameOrder } from '@/store/bookings/services/orders';
import { useStore } from '@/store/kit/useStore';

/** Calls `finish` when the order that the form sent last has been placed. */
export function useOnOrderPlaced(sent: () => BookingOrder | null, finish: () => void) {
  const placed = useStore((state) => state.bookings.createBookingResult);
  const compare = useEffectEvent(() => {
    if (placed && isSameOrder(placed, sent())) finish();
  });
  useEffect(() => compare(), [placed]);
}
