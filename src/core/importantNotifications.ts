/**
 * Decides whether a notification type is important by an exact match in the list for the user's
 * role. A type in neither list is unimportant to everybody.
 */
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
