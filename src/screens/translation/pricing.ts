import type { BookingOrder } from '@/store/bookings/forms';
import type { User } from '@/store/user/records';
import { isCounted, hasWordSpaces } from './words';

/**
 * "agency": the agency sets the price later. "quotation": the user sees an estimate before
 * ordering. "bill": the user sees the price only on the bill.
 */
export const pricingOf = (
  { text_translation_files = [], additional_text, is_auto_price_enabled }: BookingOrder,
  user: User | null,
): 'agency' | 'quotation' | 'bill' => {
  if (!text_translation_files.every(isCounted)) return 'agency';
  if (!hasWordSpaces(additional_text ?? '')) return 'agency';
  if (!is_auto_price_enabled) return 'bill';
  const municipality = user?.customer_data?.department?.company?.municipality;
  return municipality?.asking_price_enabled === true ? 'quotation' : 'agency';
};
