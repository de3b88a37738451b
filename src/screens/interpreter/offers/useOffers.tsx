import { useCallback, useMemo, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { BookingActions } from '@/core/constants';
import { logAction } from '@/core/logAction';
import {
  confirmRejection,
  createActionHandler,
  pastBookingActions,
  submitTranslation,
  type ActionHandlers,
} from '@/screens/bookings/cardActions';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { offeredSlots, type OfferedSlot } from '@/store/bookings/slots';
import { useStore } from '@/store/kit/useStore';
import { acceptSlot, confirmAcceptance } from './acceptOffer';
import { SlotSheet } from './SlotSheet';

const { rejectBooking, reserveBooking, unReserveBooking } = bookings.actions;

const handlers: ActionHandlers = {
  // Include the actions of past bookings: the dashboard lists past bookings too, and uses these
  // handlers for all its cards.
  ...pastBookingActions,
  [BookingActions.submitFile]: submitTranslation,
  [BookingActions.reserve]: (booking) => AppStore.dispatch(reserveBooking(booking)),
  [BookingActions.unreserve]: (booking) => AppStore.dispatch(unReserveBooking(booking)),
  [BookingActions.reject](booking) {
    logAction('Reject Booking', booking);
    confirmRejection(booking, () => AppStore.dispatch(rejectBooking(booking)));
  },
};

/**
 * Handles the buttons on the cards of a list of offers. If the customer has suggested alternative
 * start times, a sheet opens to choose one. `accept` must be stable, because cards are memoized.
 */
export function useOffers(accept: (booking: Booking) => void) {
  const [opened, setOpened] = useState<Booking>();
  // Read the offer from the store: the customer may change its times while the sheet is open.
  const latest = useStore(({ bookings: { potentialBookings: offers } }) =>
    [...offers.emergency, ...offers.normal].find(({ id }) => id === opened?.id),
  );
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const showSlots = useCallback((booking: Booking) => {
    setOpened(booking);
    setOpen(true);
  }, []);

  const handleAction = useMemo(
    () =>
      createActionHandler({
        ...handlers,
        [BookingActions.accept](offer) {
          if (offeredSlots(offer).length) showSlots(offer);
          else confirmAcceptance(offer, () => accept(offer));
        },
      }),
    [accept, showSlots],
  );

  const acceptChosenSlot = (slot: OfferedSlot, offer: Booking) => {
    const acceptOwnTime = () =>
      confirmAcceptance(offer, () => {
        close();
        accept(offer);
      });
    acceptSlot(slot, offer, acceptOwnTime, close);
  };
  const slotSheet = (
    <SlotSheet
      isSelectable
      isOpen={isOpen}
      onClose={close}
      booking={latest ?? opened}
      onAccept={acceptChosenSlot}
    />
  );
  return { handleAction, showSlots, slotSheet };
}
