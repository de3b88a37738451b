import { useEffect, useEffectEvent } from 'react';
import type { BookingOrder } from '@/store/bookings/forms';
import { useStore } from '@/store/kit/useStore';

/**
 * Whether two orders are the same. Compares only fields that the confirmation screen can't change.
 */
const isSameOrder = (one: BookingOrder, other: BookingOrder) =>
  (['customer_id', 'from_language_id', 'date', 'time', 'duration'] as const).every(
    (field) => one[field] === other[field],
  );

/**
 * Calls `onPlaced` once the order from `getSentOrder` was placed. A form sends its order to the
 * confirmation screen, where the customer places it.
 */
export function useOnOrderPlaced(getSentOrder: () => BookingOrder | null, onPlaced: () => void) {
  const placed = useStore((state) => state.bookings.createBookingResult);
  const compare = useEffectEvent(() => {
    const sent = getSentOrder();
    if (placed && sent && isSameOrder(placed, sent)) onPlaced();
  });
  useEffect(() => compare(), [placed]);
}
