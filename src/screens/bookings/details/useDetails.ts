import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useIsInFront, useLoadFailure, useSceneEvent } from '@/components';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { asAssigned } from '@/store/bookings/listHelpers';
import { useActions, useStore } from '@/store/kit/useStore';

/**
 * Merges every response about the booking into the record with which the details were opened. Some
 * fields, such as the possible times, are only in that record.
 */
export function useLatestBooking(opened: Booking): Booking {
  const loaded = useStore(({ bookings }) => bookings.bookingDetails);
  const [known, setKnown] = useState({ booking: opened, opened, loaded });
  if (opened === known.opened && loaded === known.loaded) return known.booking;

  const hasNewResponse = loaded !== known.loaded && loaded?.id === opened.id;
  const booking = {
    ...known.booking,
    ...(opened !== known.opened && opened),
    ...(hasNewResponse && asAssigned(loaded)),
  };
  setKnown({ booking, opened, loaded });
  return booking;
}

/**
 * Loads the booking when its details open, when the lists of bookings were reloaded, and when the
 * user returns from another screen. Returns a function to retry if the last request has failed.
 */
export function useBookingRefresh(id: number) {
  const { getBookingDetailsByIdWithoutLoading, setLoading } = useActions(bookings);
  const { myBookings, potentialBookings } = useStore(({ bookings }) => ({
    myBookings: bookings.myBookings,
    potentialBookings: bookings.potentialBookings,
  }));
  const isInFront = useIsInFront();
  // When the details open, the last effect loads the booking. These flags keep the other effects
  // from loading it at the same time.
  const isOpen = useRef(false);
  const wasLeft = useRef(false);
  const refresh = () => {
    if (isOpen.current && isInFront()) getBookingDetailsByIdWithoutLoading({ id });
  };

  const refreshWithLists = useEffectEvent(refresh);
  useEffect(() => refreshWithLists(), [myBookings, potentialBookings]);
  useSceneEvent('blur', () => {
    wasLeft.current = true;
  });
  useSceneEvent('focus', () => {
    if (wasLeft.current) refresh();
  });
  useEffect(() => {
    isOpen.current = true;
    getBookingDetailsByIdWithoutLoading({ id });
    return () => {
      isOpen.current = false;
      setLoading(false);
    };
  }, [getBookingDetailsByIdWithoutLoading, setLoading, id]);
  const hasFailed = !!useLoadFailure('GET_BOOKING_DETAILS_BY_ID_NO_LOADING');
  return hasFailed && (() => getBookingDetailsByIdWithoutLoading({ id }));
}
