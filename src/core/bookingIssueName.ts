import { get } from '@/i18n';

/** Translates the names of the predefined groups of booking issues. */
export const handlBookingIssueVerbiage = (name: string) => {
  if (name === 'Low Feedback') return get('LOW_FEEDBACK');
  if (name === 'Booking Problem') return get('BOOKING_PROBLEM');
  return name;
};
