import { useStore } from '@/store/kit/useStore';

/** The booking that is being cancelled, and everything about it once that has come: never another's. */
export const useCancelled = () =>
  useStore(({ bookings: { currentSelectedBooking: selected, bookingDetails } }) => ({
    selected,
    details: bookingDetails?.id === selected?.id ? bookingDetails : null,
  }));
