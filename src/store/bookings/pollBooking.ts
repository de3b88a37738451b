import { BookingStatus } from '@/core/constants';
import { EventBus } from '@/core/eventBus';
import { onForeground } from '@/platform/appState';
import { settled } from '../kit';
import type { Booking } from './records';
import { isCancelled, isTaken } from './rules';
import { BookingApi } from './services';

/** Nobody is searched for any more. */
const hasEnded = (booking: Booking) =>
  isTaken(booking) || isCancelled(booking) || booking.status_id === BookingStatus.expired;

const read = settled(BookingApi.getBookingById);

/** Milliseconds between two looks, and where the last one failed, or can't be true any more. */
const PAUSE = 15_000;
const SHORT_PAUSE = 3000;

/**
 * For whoever waits for an interpreter: shows how the booking stands, over and over until it is stopped, and
 * at once when somebody may have accepted. A look that fails ends no waiting: it shows nothing.
 */
export const pollBooking = (id: Booking['id'], show: (now?: Partial<Booking>) => void) => {
  let asked = 0;
  let answered = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** The search must have ended by now: an answer that says otherwise is older than that. */
  let isDue = false;

  const poll = async () => {
    const turn = ++asked;
    const lookAfter = (pause: number) => {
      clearTimeout(timer);
      timer = setTimeout(poll, pause);
    };
    lookAfter(PAUSE);
    const found = await read(id);
    // What was asked later knows better.
    if (turn < (found.ok ? answered : asked)) return;
    if (found.ok) answered = turn;
    if (found.ok && hasEnded(found.answer)) clearTimeout(timer);
    else if (!found.ok || isDue) lookAfter(SHORT_PAUSE);
    show(found.ok ? found.answer : undefined);
  };

  const pollFaster = () => {
    isDue = true;
    void poll();
  };
  const hear = (event?: { booking?: Partial<Booking> }) => {
    const told = event?.booking;
    // Something may have happened unheard.
    if (!told) return void poll();
    if (told.id !== id) return;
    pollFaster();
    show(told);
  };

  const ends = [
    onForeground(poll),
    EventBus.on('notify-channel:BOOKINGS_ACCEPTED', hear),
    EventBus.on('notify-channel:BOOKINGS_CANCELLED', hear),
  ];
  void poll();

  return {
    /** Looks at short intervals, until the back-end says how the search has ended. */
    pollFaster,
    stop() {
      asked = answered = Infinity;
      clearTimeout(timer);
      ends.forEach((end) => end());
    },
  };
};
