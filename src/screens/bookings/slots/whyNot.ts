import { get } from '@/i18n';

const texts: Record<string, string> = {
  booking_conflict: 'BOOKING_CONFLICT',
  booking_due_is_past: 'BOOKING_DUE_IS_IN_PAST',
  translator_unavailable_time: 'BOOKING_CONFLICT_TIME_WITH_TRANSLATOR_UNAVALIBILYT',
};

/** Why an interpreter can't come at a time, for the reasons that the app knows. */
export const whyNot = (reason?: string | null, booking?: number | null): string | undefined => {
  const text = texts[reason ?? ''];
  return text && get(text, { booking });
};
