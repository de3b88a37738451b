import { get } from '@/i18n';

/** The name of a group of booking issues, as shown. */
export const handlBookingIssueVerbiage = (name: string) => {
  if (name === 'Low Feedback') return get('LOW_FEEDBACK');
  if (name === 'Booking Problem') return get('BOOKING_PROBLEM');
  return name;
};

const importantToCustomers = [
  'booking-issue.customer.report',
  'ticket.created',
  'blog.created',
  'survey.created',
  'booking-issue.events.reminder',
];

const importantToInterpreters = [
  'ticket.created',
  'booking.late_cancel',
  'booking.accepted.by.admin',
  'booking.not-pickup-warning',
  'survey.created',
  'booking-issue.events.reminder',
];

export const isImportantNotification = (type: string, isCustomer: boolean) =>
  (isCustomer ? importantToCustomers : importantToInterpreters).includes(type);
