import { get } from '@/i18n';

export const handlBookingIssueVerbiage = (name: string) => {
  if (name === 'Low Feedback') return get('LOW_FEEDBACK');
  if (name === 'Booking Problem') return get('BOOKING_PROBLEM');
  return name;
};
