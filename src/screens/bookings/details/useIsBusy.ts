import { useState } from 'react';
import { useStore } from '@/store/kit/useStore';

/**
 * Whether something that the user asked for is under way. While the rest of the booking is fetched
 * after opening, what is known already can be read and used.
 */
export function useIsBusy() {
  const { isLoading, isDeciding } = useStore(({ bookings, user }) => ({
    isLoading: bookings.loading,
    isDeciding: bookings.isPotentialLoading || user.loading,
  }));
  const [opening, setOpening] = useState<'before' | 'fetching' | 'done'>('before');
  if (opening === 'before' && isLoading) setOpening('fetching');
  if (opening === 'fetching' && !isLoading) setOpening('done');
  return isDeciding || (opening === 'done' && isLoading);
}
