import { useEffect, useRef } from 'react';
import { module as bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';

/**
 * Fetches a booking when its details open, and again when the lists have been: whatever changed them,
 * here or on the other side, may have changed this one.
 */
export function useLoading(id: number) {
  const { getBookingDetailsById, getBookingDetailsByIdWithoutLoading, setLoading } =
    useActions(bookings);
  const { mine, offered } = useStore(({ bookings: { myBookings, potentialBookings } }) => ({
    mine: myBookings,
    offered: potentialBookings,
  }));
  const isOpen = useRef(false);
  useEffect(() => {
    if (isOpen.current) getBookingDetailsByIdWithoutLoading({ id });
  }, [getBookingDetailsByIdWithoutLoading, id, mine, offered]);
  useEffect(() => {
    isOpen.current = true;
    getBookingDetailsById({ id });
    return () => {
      isOpen.current = false;
      setLoading(false);
    };
  }, [getBookingDetailsById, setLoading, id]);
}
