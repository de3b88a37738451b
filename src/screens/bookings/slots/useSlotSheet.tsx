import { useCallback, useState } from 'react';
import type { Booking } from '@/store/bookings/records';
import { acceptSlot } from './acceptSlot';
import { SlotSheet } from './SlotSheet';
import { isOwnTime, slotsOf, type OfferedSlot } from './slotsOf';

/**
 * The times of one booking after the other, for a list. `acceptOwnTime` takes the booking as it stands,
 * and says by its second argument that it was confirmed.
 */
export function useSlotSheet(acceptOwnTime: (booking: Booking, onConfirmed: () => void) => void) {
  const [booking, setBooking] = useState<Booking>();
  const [isOpen, setOpen] = useState(false);
  const close = useCallback(() => setOpen(false), []);
  const showSlots = useCallback((chosen: Booking) => {
    setBooking(chosen);
    setOpen(true);
  }, []);

  const accept = (slot: OfferedSlot) => {
    if (!booking) return;
    if (isOwnTime(booking, slot)) acceptOwnTime(booking, close);
    else acceptSlot(booking.id, slot, close);
  };
  const slotSheet = (
    <SlotSheet
      isOpen={isOpen}
      onClose={close}
      slots={booking ? slotsOf(booking) : []}
      isSelectable
      onAccept={accept}
    />
  );
  return { showSlots, slotSheet };
}
