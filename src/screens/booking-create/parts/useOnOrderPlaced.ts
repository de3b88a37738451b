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

/** Calls `onPlaced` when the order that the form has sent to the confirmation screen was placed. */
export function useOnOrderPlaced(getSentOrder: () => BookingOrder | null, onPlaced: () => void) {
  const placed = useStore((state) => state.bookings.createBookingResult);
  const compare = useEffectEvent(() => {
    const sent = getSentOrder();
    if (placed && sent && isSameOrder(placed, sent)) onPlaced();
  });
  useEffect(() => compare(), [placed]);
}
