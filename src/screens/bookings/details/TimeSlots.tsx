import { isOffer } from '../card/texts';
import { acceptSlot } from '../slots/acceptSlot';
import { SlotSheet } from '../slots/SlotSheet';
import { isOwnTime, type OfferedSlot } from '../slots/slotsOf';
import type { DetailsActions } from './actions';
import type { Details } from './details';

type Props = { details: Details; actions: DetailsActions; isOpen: boolean; onClose: () => void };

/** A flexible booking is accepted at one of the times that its customer offers. */
export function TimeSlots({ details, actions, isOpen, onClose }: Props) {
  const { booking, bookingTimeSlots, isMissedBooking, isTranslator } = details;
  const accept = (slot: OfferedSlot) => {
    if (isOwnTime(booking, slot)) actions.onClickAcceptBooking();
    else acceptSlot(booking.id, slot, onClose);
  };
  return (
    <SlotSheet
      isOpen={isOpen}
      onClose={onClose}
      slots={bookingTimeSlots}
      isSelectable={isTranslator && isOffer(booking) && !isMissedBooking}
      onAccept={accept}
    />
  );
}
