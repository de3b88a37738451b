import { LightBoxModal } from '@/components';
import type { Booking } from '@/store/bookings/records';

type Props = {
  booking: Booking;
  text: string | undefined;
  onChangeText: (text: string) => void;
  onClose: () => void;
};

/** Why a message could not be passed on. */
export function NotDoneForm({ onClose }: Props) {
  return <LightBoxModal onEscape={onClose} />;
}
