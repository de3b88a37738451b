import { get } from '@/i18n';
import './testing/app';
import {
  handleAccesability,
  handleDuration,
  isImportantNotification,
  splitTextFoVoiceOver,
} from './appHelpers';

test.each([
  [90, '1 {hours} 30 {minutes}'],
  [120, '2 {hours}'],
  [45, '45 {minutes}'],
  [0, ''],
  [59.6, '60 {minutes}'],
])('formats %d minutes as "%s"', (minutes, text) => {
  const expected = text.replace('{hours}', get('HOUR2')).replace('{minutes}', get('MIN'));
  expect(handleDuration(minutes)).toBe(expected);
});

test('separates the digits of numbers for screen readers', () => {
  expect(handleAccesability('Booking 12 of 345')).toBe('Booking 1,2 of 3,4,5');
  expect(handleAccesability('#12, 2026-03-01 14:30:00')).toBe('#1,2, 2026-03-01 14:30:00');
  expect(handleAccesability('#12, 01-03-2026 14:30')).toBe('#1,2, 01-03-2026 14:30');
  expect(handleAccesability('No booking')).toBe('No booking');
  expect(handleAccesability(null)).toBe('');
  expect(splitTextFoVoiceOver(45, '!')).toBe('4 5!');
  expect(splitTextFoVoiceOver('45', '!')).toBe('4,5!');
  expect([0, '', null, undefined].map((value) => splitTextFoVoiceOver(value, '!'))).toEqual(
    Array(4).fill(''),
  );
});

test.each([
  ['blog.created', 'customers only', true, false],
  ['booking.late_cancel', 'interpreters only', false, true],
  ['survey.created', 'all users', true, true],
  ['booking.updated', 'no user', false, false],
])('marks the notification %s as important for %s', (type, _users, customer, interpreter) => {
  expect(isImportantNotification(type, true)).toBe(customer);
  expect(isImportantNotification(type, false)).toBe(interpreter);
});
