import { useCallback, useEffect, useRef, useState } from 'react';
import { BookingStatus } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { onReturn } from '@/platform/returns';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { popFrom } from '@/store/kit/popFrom';
import { settled } from '@/store/kit/settled';

const read = settled(BookingApi.getBookingById);

/** An alert waits until the screen has changed, in ms. */
const SOON = 500;

/** Leaves the wait, unless the customer has done so. */
export const leaveFor = (open: () => void) => {
  popFrom({ key: 'bookingCounter' });
  open();
};
export const toBookings = () => leaveFor(() => Router.open('customerMyBooking'));

/** The search for somebody who takes a booking now: until one does, or its time is over. */
export function useSearch(ordered: Booking, isCustomer: boolean) {
  const { id } = ordered;
  const [booking, setBooking] = useState<Booking>();
  const [loading, setLoading] = useState(false);
  const [isExpired, setExpired] = useState(false);
  /** It has ended, and is told once. */
  const isOver = useRef(false);
  const isGone = useRef(false);

  const end = useCallback(
    (tell: () => void) => {
      if (isOver.current || isGone.current) return;
      isOver.current = true;
      EventBus.emit('turnOffCounter', id);
      setTimeout(() => !isGone.current && tell(), SOON);
    },
    [id],
  );

  const expire = useCallback(
    () =>
      end(() => {
        setExpired(true);
        showAlert(get('APP_NAME'), get('BOOKING_EXPIRED'), [
          { text: get('OK'), onPress: toBookings },
        ]);
      }),
    [end],
  );

  const look = useCallback(async () => {
    setLoading(true);
    const found = await read(id);
    if (isGone.current) return;
    setLoading(false);
    if (!found.ok) return;
    const { status_id, assigned_translator } = found.answer;
    if (status_id === BookingStatus.assigned || status_id === BookingStatus.started) {
      setBooking(found.answer);
      end(() =>
        showAlert(get('BOOKING_ACCEPTED'), assigned_translator?.name ?? '', [{ text: get('OK') }]),
      );
    } else if (status_id === BookingStatus.expired) expire();
  }, [id, end, expire]);

  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);

  useEffect(() => {
    if (!isCustomer) return;
    const stopLooking = onReturn(look);
    const hear = (event?: { booking?: Partial<Booking> }) => {
      // Somebody may accept another of the customer's bookings meanwhile, or have accepted unheard.
      if (event?.booking && event.booking.id !== id) return;
      if (event?.booking) CrashReporter.log(`Booking Accepted - Booking#: ${id}`);
      void look();
    };
    // The back-end may say first that nobody came; then the customer is being told.
    const hearEnd = (of: unknown) => {
      if (of !== id || isOver.current) return;
      isOver.current = true;
      setExpired(true);
    };
    EventBus.on('notify-channel:BOOKINGS_ACCEPTED', hear);
    EventBus.on('turnOffCounter', hearEnd);
    return () => {
      stopLooking();
      EventBus.removeListener('turnOffCounter', hearEnd);
      EventBus.removeListener('notify-channel:BOOKINGS_ACCEPTED', hear);
    };
  }, [id, isCustomer, look]);

  return { booking, isExpired, loading, look, expire };
}
