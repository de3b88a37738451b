import { useEffect, useRef, useState } from 'react';
import { BookingStatus } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { pollBooking } from '@/store/bookings/pollBooking';
import type { Booking } from '@/store/bookings/records';
import { isCancelled, isTaken } from '@/store/bookings/rules';
import { useStore } from '@/store/kit/useStore';

export type Outcome = 'accepted' | 'cancelled' | 'expired';

const outcomeOf = (booking: Partial<Booking>): Outcome | undefined => {
  // An interpreter may have accepted and finished the call while the app was in the background:
  // `isTaken` is also true for completed bookings.
  if (isTaken(booking)) return 'accepted';
  if (isCancelled(booking)) return 'cancelled';
  return booking.status_id === BookingStatus.expired ? 'expired' : undefined;
};

/** How long the updated screen is visible before an alert covers it. */
const ALERT_DELAY_MS = 500;

/**
 * Polls an immediate booking until the screen closes, because an interpreter who has accepted can
 * still withdraw. Calls `showOutcome` each time the outcome changes.
 */
export function useInterpreterSearch(
  ordered: Booking,
  showOutcome: (outcome: Outcome, booking: Booking) => void,
) {
  const { id } = ordered;
  const isCustomer = useStore(({ user }) => user.isCustomer);
  const [booking, setBooking] = useState(ordered);
  const [isOffline, setOffline] = useState(false);
  const polling = useRef<ReturnType<typeof pollBooking>>(undefined);

  useEffect(() => {
    if (!isCustomer) return;
    let shown: Outcome | undefined;
    let alertTimer: ReturnType<typeof setTimeout>;
    const update = (current?: Booking) => {
      setOffline(!current);
      if (!current) return;
      setBooking((before) => ({ ...before, ...current }));
      const outcome = outcomeOf(current);
      if (outcome === shown) return;
      shown = outcome;
      clearTimeout(alertTimer);
      if (!outcome) return;
      EventBus.emit('turnOffCounter', id);
      if (outcome === 'accepted') CrashReporter.log(`Booking Accepted - Booking#: ${id}`);
      alertTimer = setTimeout(() => showOutcome(outcome, current), ALERT_DELAY_MS);
    };
    // `store/socketio` sends this event when the search has expired, and shows a message about it.
    // So only update the screen here.
    const unsubscribe = EventBus.on('turnOffCounter', (bookingId: unknown) => {
      if (bookingId !== id || shown) return;
      shown = 'expired';
      setBooking((before) => ({ ...before, status_id: BookingStatus.expired }));
    });
    polling.current = pollBooking(id, update);
    return () => {
      polling.current?.stop();
      clearTimeout(alertTimer);
      unsubscribe();
    };
  }, [id, isCustomer, showOutcome]);

  const pollFaster = () => polling.current?.pollFaster();
  return { booking, outcome: outcomeOf(booking), isOffline, pollFaster };
}
