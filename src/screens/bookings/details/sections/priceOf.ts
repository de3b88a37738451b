import { BookingStatus } from '@/core/constants';
import type { Details } from '../details';

const { pending, assigned } = BookingStatus;

/** What the agency wants for a translation; empty until it has said so, undefined where nobody asked. */
export function priceOf({ booking, isCustomer }: Details): string | undefined {
  const { text_translation: text, status_id } = booking;
  const isOpen = status_id === pending || status_id === assigned;
  if (!isCustomer || !isOpen || !text?.is_asking_price) return undefined;
  return text.cost === '0.00' ? '' : (text.cost ?? '');
}
