import { useEffect } from 'react';
import { UploadSpinner } from '@/components';
import { bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';

/**
 * Covers the form while its order is checked or sent. Resets `bookings.loading` on unmount:
 * otherwise, a spinner would cover the next screen.
 */
export function OrderSpinner({ isBusy = false }: { isBusy?: boolean }) {
  const { setLoading } = useActions(bookings);
  useEffect(() => () => void setLoading(false), [setLoading]);
  const isLoading = useStore((state) => state.bookings.loading);
  return <UploadSpinner visible={isLoading || isBusy} />;
}
