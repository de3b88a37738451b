import { useEffect, useEffectEvent } from 'react';
import type { BookingOrder } from '@/store/bookings/forms';
import { useStore } from '@/store/kit/useStore';

/** Whether two orders are for the same customer, language and time. Other fields may differ. */
const isSameOrder = (one: BookingOrder, other: BookingOrder | null) =>
  !!other &&
  (['customer_id', 'from_language_id', 'date', 'time', 'duration'] as const).every(
    (field) => one[field] === other[field],
  );

/** Calls `finish` when the order that the form sent last has been placed. */
export function useOnOrderPlaced(sent: () => BookingOrder | null, finish: () => void) {
  const placed = useStore((state) => state.bookings.createBookingResult);
  const compare = useEffectEvent(() => {
    if (placed && isSameOrder(placed, sent())) finish();
  });
  useEffect(() => compare(), [placed]);
}
