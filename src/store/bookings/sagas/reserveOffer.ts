import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { withoutSeconds } from '@/core/clockTimes';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import type { SeenBooking } from '../forms';
import { BookingApi } from '../services';
import { inParallel, LATER, sendOrVerify, showSuccess } from '../../kit';
import { alertBookingErrors } from './alertBookingErrors';
import { changesSince, ensureUnchanged, offerDecision } from './changeStatus';
import { closeDetails } from './details';

const isReserved = async ({ id }: SeenBooking) =>
  (await BookingApi.missedBookings()).find((each) => each.id === id)?.reserved;

const setReserved = (isWanted: boolean) =>
  offerDecision(function* (offer: SeenBooking) {
    const send = isWanted ? BookingApi.reserve : BookingApi.unreserve;
    const isDone = async () => (await isReserved(offer)) === isWanted;
    yield* ensureUnchanged(offer, changesSince(offer));
    yield* sendOrVerify<unknown>(() => send(offer), isDone);
    closeDetails(offer);
    const notice = isWanted ? 'RERSERVED_MESSAGE' : 'UNRESERVED_MESSAGE';
    showSuccess(notice, { bookingIds: [offer.id], wait: LATER });
  });

/**
 * Reserves an offer at its original time, the only one that can be reserved. If the interpreter has
 * chosen another time, asks first.
 */
function reserve({ time_slot, ...offer }: SeenBooking) {
  const send = (payload: SeenBooking) =>
    AppStore.dispatch({ type: 'BOOKING_RESERVE_BOOKING', payload });
  if (!time_slot) return send(offer);
  const { due_date: date, due_time, end_time } = offer;
  const times = { start_time: withoutSeconds(due_time), end_time: withoutSeconds(end_time) };
  const atOwnTime = { ...offer, due: `${date} ${due_time}`, duration: undefined };
  askFirst(get('SUGGESTED_BOOKING_ALERT', { date, ...times }), () => send(atOwnTime));
}

/**
 * Shown when the interpreter accepts an offer too late, after their exclusive time. They can
 * reserve it instead, and get it if no other interpreter accepts it.
 */
export const reservationButtons = (offer: SeenBooking) =>
  modalButtons(
    {
      title: get('I_WANT_THIS_JOB'),
      onPress: () => {
        Router.pop();
        setTimeout(() => reserve(offer), LATER);
      },
    },
    { title: get('CLOSE'), onPress: Router.pop, outline: true },
  );

export const reservationSagas = alertBookingErrors({
  BOOKING_RESERVE_BOOKING: inParallel(setReserved(true)),
  BOOKING_UNRESERVE_BOOKING: inParallel(setReserved(false)),
});
