import { useEffect, useEffectEvent } from 'react';
import type { BookingOrder } from '@/store/bookings/forms';
import { isSameOrder } from '@/store/bookings/services/orders';
import { useStore } from '@/store/kit/useStore';

/** Calls back when the order was placed that a form has sent last. */
export function useOnOrderPlaced(sent: () => BookingOrder | null, finish: () => void) {
  const placed = useStore((state) => state.bookings.createBookingResult);
  const compare = useEffectEvent(() => {
    if (placed && isSameOrder(placed, sent())) finish();
  });
  useEffect(() => compare(), [placed]);
}
