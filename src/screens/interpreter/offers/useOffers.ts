import { useMemo } from 'react';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { BookingActions } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { get } from '@/i18n';
import {
  answerBy,
  answersOver,
  confirmRejection,
  submitTranslation,
  type Answers,
} from '@/screens/bookings/cardActions';
import { useSlotSheet } from '@/screens/bookings/slots/SlotSheet';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';

const { rejectBooking, reserveBooking, unReserveBooking } = bookings.actions;

type Accept = (booking: Booking) => void;

const confirmAcceptance = (onConfirmed: () => void) =>
  askFirst(get('ACCEPT_BOOKING_CONFIRMATION'), onConfirmed, {
    yes: get('ACCEPT'),
    no: get('CANCEL'),
  });

const answers: Answers = {
  // The dashboard also shows what is over.
  ...answersOver,
  // Before a text is taken, one sees there what there is to translate.
  [BookingActions.submitFile]: submitTranslation,
  [BookingActions.reserve]: (booking) => AppStore.dispatch(reserveBooking(booking)),
  [BookingActions.unreserve]: (booking) => AppStore.dispatch(unReserveBooking(booking)),
  [BookingActions.reject](booking) {
    logAction('Reject Booking', booking);
    confirmRejection(() => AppStore.dispatch(rejectBooking(booking)));
  },
};

/**
 * What a list of offers does with the wishes of its cards. `accept` takes a booking at its own time; keep
 * it the same from draw to draw. Where the customer offers several times, the sheet lets one be chosen.
 */
export function useOffers(accept: Accept) {
  const { showSlots, slotSheet } = useSlotSheet((booking, onConfirmed) =>
    confirmAcceptance(() => {
      onConfirmed();
      accept(booking);
    }),
  );
  const answer = useMemo(
    () =>
      answerBy({
        ...answers,
        [BookingActions.accept]: (booking) =>
          booking.booking_time_slots?.length
            ? showSlots(booking)
            : confirmAcceptance(() => accept(booking)),
      }),
    [accept, showSlots],
  );
  return { answer, showSlots, slotSheet };
}
