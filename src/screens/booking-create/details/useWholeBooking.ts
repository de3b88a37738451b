import { useEffect, useEffectEvent, useState } from 'react';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { settled, type Settled } from '@/store/kit/settled';

const read = settled(BookingApi.getBookingById);

/**
 * The booking with all that belongs to it. A list's record lacks some of that, which a form made of it
 * would wipe; what only the list knows stays.
 */
export function useWholeBooking(listed: Booking) {
  const [attempt, setAttempt] = useState(0);
  const [found, setFound] = useState<{ booking?: Booking; failure?: string }>({});
  const take = useEffectEvent((result: Settled<Booking>) =>
    setFound(
      result.ok
        ? { booking: { ...listed, ...result.answer } }
        : { failure: result.failure.message },
    ),
  );
  useEffect(() => {
    let isGone = false;
    void read(listed.id).then((result) => !isGone && take(result));
    return () => {
      isGone = true;
    };
  }, [listed.id, attempt]);
  const load = () => {
    setFound({});
    setAttempt(attempt + 1);
  };
  return { ...found, load };
}
