import { BookingType } from '@/core/constants';
import type { Booking, TextTranslation } from '@/store/bookings/records';

const handedIn = ['submited_for_review', 'complete', 'completed'];

/** What is to be translated, and what was handed in. */
export function translationFiles({ type, text_translation }: Booking) {
  const files = (type === BookingType.textTranslations && text_translation?.files) || [];
  return {
    toReview: files.filter(({ pivot }) => pivot?.submission_type === 'review'),
    translated: files.filter(({ pivot }) => handedIn.includes(pivot?.submission_type ?? '')),
  };
}

/** As it was counted for the whole text, or else file by file. */
export const wordCount = ({ words_amount, files }: TextTranslation): string => {
  const inFiles = (files ?? []).reduce((sum, { pivot }) => sum + (pivot?.words_count ?? 0), 0);
  return String(words_amount && words_amount > 0 ? words_amount : inFiles);
};
