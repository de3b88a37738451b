import { BookingStatus } from '@/core/constants';
import { acceptSlot } from '../slots/acceptSlot';
import { SlotSheet, type OfferedSlot } from '../slots/SlotSheet';
import type { DetailsActions } from './actions';
import type { Details } from './details';

type Props = { details: Details; actions: DetailsActions; isOpen: boolean; onClose: () => void };

const { pending, offered } = BookingStatus;

/** A flexible booking is accepted at one of the times that its customer offers. */
export function TimeSlots({ details, actions, isOpen, onClose }: Props) {
  const { booking, bookingTimeSlots, isMissedBooking, isTranslator } = details;
  const { id, status_id, due_date, due_time } = booking;
  const isOffered = status_id === pending || status_id === offered;
  const accept = (slot: OfferedSlot) => {
    if (`${slot.date} ${slot.start_time}` === `${due_date} ${due_time}`)
      actions.onClickAcceptBooking();
    else acceptSlot(id, slot, onClose);
  };
  return (
    <SlotSheet
      isOpen={isOpen}
      onClose={onClose}
      slots={bookingTimeSlots}
      isSelectable={isTranslator && isOffered && !isMissedBooking}
      onAccept={accept}
    />
  );
}
