import { useEffect } from 'react';
import { BusySpinner } from '@/components';
import { bookings } from '@/store/bookings';
import { useActions } from '@/store/kit/useStore';

/** Covers a form while its order is checked or sent, and no other screen after it. */
export function OrderSpinner() {
  const { setLoading } = useActions(bookings);
  useEffect(() => () => void setLoading(false), [setLoading]);
  return <BusySpinner when={(state) => state.bookings.loading} />;
}
