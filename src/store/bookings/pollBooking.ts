import { BookingStatus } from '@/core/constants';
import { EventBus } from '@/core/eventBus';
import { onForeground } from '@/platform/appState';
import { settled } from '../kit';
import type { Booking } from './records';
import { isCancelled, isTaken } from './rules';
import { BookingApi } from './services';

const fetchBooking = settled(BookingApi.getBookingById);

const isSearchOver = (booking: Booking) =>
  isTaken(booking) || isCancelled(booking) || booking.status_id === BookingStatus.expired;

const INTERVAL_MS = 15_000;
const SHORT_INTERVAL_MS = 3000;

/**
 * Polls an immediate booking until `stop` is called, also after an interpreter has accepted: the
 * booking can still change. Calls `update` without a booking if a request has failed.
 */
export const pollBooking = (id: Booking['id'], update: (current?: Booking) => void) => {
  let lastRequest = 0;
  let lastResponse = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isFast = false;
  let isStopped = false;

  const pollIn = (delay: number) => {
    clearTimeout(timer);
    timer = setTimeout(poll, delay);
  };
  const poll = async () => {
    if (isStopped) return;
    const request = ++lastRequest;
    pollIn(INTERVAL_MS);
    const response = await fetchBooking(id);
    // Ignore responses that arrive out of order. A failure only counts if it belongs to the latest
    // request.
    const isOutdated = request < (response.ok ? lastResponse : lastRequest);
    if (isStopped || isOutdated) return;
    if (response.ok) {
      lastResponse = request;
      if (isSearchOver(response.data)) isFast = false;
    }
    if (!response.ok || isFast) pollIn(SHORT_INTERVAL_MS);
    update(response.ok ? response.data : undefined);
  };

  /**
   * Polls at short intervals until the server has ended the search for an interpreter. Call it when
   * the search should be over.
   */
  const pollFaster = () => {
    isFast = true;
    void poll();
  };
  // An event without a booking means that the connection was restored. Fetch the booking: events
  // may have been missed meanwhile.
  const onEvent = (event?: { booking?: Partial<Booking> }) => {
    if (!event?.booking) void poll();
    else if (event.booking.id === id) pollFaster();
  };
  const unsubscribe = [
    onForeground(poll),
    EventBus.on('notify-channel:BOOKINGS_ACCEPTED', onEvent),
    EventBus.on('notify-channel:BOOKINGS_CANCELLED', onEvent),
  ];
  void poll();

  return {
    pollFaster,
    stop() {
      isStopped = true;
      clearTimeout(timer);
      unsubscribe.forEach((end) => end());
    },
  };
};
