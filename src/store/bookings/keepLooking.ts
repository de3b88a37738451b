import { BookingStatus } from '@/core/constants';
import { EventBus } from '@/core/eventBus';
import { onReturn } from '@/platform/appInFront';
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
export const keepLooking = (id: Booking['id'], show: (now?: Partial<Booking>) => void) => {
  let asked = 0;
  let answered = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** The search must have ended by now: an answer that says otherwise is older than that. */
  let isDue = false;

  const look = async () => {
    const turn = ++asked;
    const lookAfter = (pause: number) => {
      clearTimeout(timer);
      timer = setTimeout(look, pause);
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

  const insist = () => {
    isDue = true;
    void look();
  };
  const hear = (event?: { booking?: Partial<Booking> }) => {
    const told = event?.booking;
    // Something may have happened unheard.
    if (!told) return void look();
    if (told.id !== id) return;
    insist();
    show(told);
  };

  const ends = [
    onReturn(look),
    EventBus.on('notify-channel:BOOKINGS_ACCEPTED', hear),
    EventBus.on('notify-channel:BOOKINGS_CANCELLED', hear),
  ];
  void look();

  return {
    /** Looks at short intervals, until the back-end says how the search has ended. */
    insist,
    stop() {
      asked = answered = Infinity;
      clearTimeout(timer);
      ends.forEach((end) => end());
    },
  };
};
