import { get } from '@/i18n';

const reasons: Record<string, string> = {
  booking_conflict: 'BOOKING_CONFLICT',
  booking_due_is_past: 'BOOKING_DUE_IS_IN_PAST',
  translator_unavailable_time: 'BOOKING_CONFLICT_TIME_WITH_TRANSLATOR_UNAVALIBILYT',
};

/** Returns a text about the reason for a conflict, or undefined if the app has none. */
export const conflictText = (
  reason?: string | null,
  booking?: number | null,
): string | undefined => {
  const text = reasons[reason ?? ''];
  return text && get(text, { booking });
};
