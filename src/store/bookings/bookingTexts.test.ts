import { BookingStatus } from '@/core/constants';
import { bookingText, sessionsOf } from './bookingTexts';
import type { GroupMember } from './records';

const { pending, offered, assigned, completed, planned, canceled, expired } = BookingStatus;

test.each([
  ['an offered group that are still offered', pending, [pending, offered]],
  ['an accepted group that weren’t cancelled', assigned, [assigned, completed]],
  ['a planned group', planned, [planned]],
  ['an expired group', expired, [expired]],
  ['a group that the server sends without their status', pending, [undefined]],
])('lists all sessions of %s', (_group, status_id, statuses) => {
  const sessions = statuses.map((status) => ({ status_id: status }) as GroupMember);
  const bookings = [...sessions, { status_id: canceled } as GroupMember];
  const booking = { status_id, booking_group: { same_translator: true, bookings } };
  expect(sessionsOf(booking)).toEqual(sessions);
});

test.each([
  ['start and end of a meeting', 'phone', '2039-01-05 10:00–10:30'],
  ['deadline of a message', 'convey', '2039-01-05 10:00'],
  ['deadline of a translation', 'text_translation', '2039-01-05 10:00'],
] as const)('names the %s', (_what, type, text) => {
  const times = { due: '2039-01-05 10:00:00', will_end_at: '2039-01-05 10:30:00' };
  expect(bookingText({ type, ...times })).toBe(text);
});
