/*
 * Checks each notification type once as a customer and once as an interpreter, with types from one
 * list, from both and from neither.
 */
import { isImportantNotification } from './importantNotifications';

test.each([
  ['blog.created', 'customers only', true, false],
  ['booking.late_cancel', 'interpreters only', false, true],
  ['survey.created', 'all users', true, true],
  ['booking.updated', 'no user', false, false],
])('marks the notification %s as important for %s', (type, _users, customer, interpreter) => {
  expect(isImportantNotification(type, true)).toBe(customer);
  expect(isImportantNotification(type, false)).toBe(interpreter);
});
