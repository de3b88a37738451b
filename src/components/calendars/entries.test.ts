import { CalendarEventType } from '@/core/constants';
import { toTimedEvent } from './entries';
import { entriesOn, setUpCalendar } from './testing/calendar';

const { unavilableTime, avilableTime } = CalendarEventType;

setUpCalendar();

test.each([
  ['booking', '14:30', '16:00', 'BOKN. ID: 501 Arabic', 'Tid'],
  ['historic', '09:00', '10:00', 'BOKN. ID: 502 Somali', 'Tid'],
  ['unavailable', '10:00', '23:59', 'Unavailable', 'Tid'],
  ['available', '08:00', '17:00', 'Available', 'Booking types: Phone, text_translation'],
] as const)(
  'returns the times and texts of a calendar entry of the type "%s"',
  (kind, from, to, title, summary) => {
    const { start, end, ...texts } = toTimedEvent(entriesOn('2026-06-10')[kind]);
    expect([start, end].map((time) => time.format('YYYY-MM-DD HH:mm'))).toEqual([
      `2026-06-10 ${from}`,
      `2026-06-10 ${to}`,
    ]);
    expect(texts).toMatchObject({ ...entriesOn('2026-06-10')[kind], title, summary });
  },
);

test('tells offers from accepted jobs', () => {
  const { eventType, event } = entriesOn('2026-06-10').booking;
  const titleWith = (status_id: number) =>
    toTimedEvent({ eventType, event: { ...event, status_id } }).title;
  expect([1, 2].map(titleWith)).toEqual(['BOKN. ID: 501 Arabic (Pending)', 'BOKN. ID: 501 Arabic']);
});

test('shows the right end of a booking during which daylight saving time begins', () => {
  const { eventType, event } = entriesOn('2028-03-26').booking;
  const night = { ...event, due: '2028-03-26 01:00:00', duration: 120 };
  expect(toTimedEvent({ eventType, event: night }).end.format('HH:mm')).toBe('04:00');
});

test.each([
  ['20:00', '02:00', '06-11 02:00'],
  ['22:00', '00:00', '06-11 00:00'],
  ['08:00', 'null', '06-10 08:00'],
])('lets a calendar entry on 06-10 from %s to %s end at %s', (from, until, expected) => {
  const day = '2026-06-10';
  const available = { available_from: `${day} ${from}`, available_until: `${day} ${until}` };
  const date = `${day} ${from}:00-${until}:00`;
  for (const item of [
    { eventType: avilableTime, event: { id: 1, ...available } },
    { eventType: unavilableTime, event: { id: 1, date } },
  ])
    expect(toTimedEvent(item).end.format('MM-DD HH:mm')).toBe(expected);
});

test('ends an unavailable time on the same day if its start and end are equal', () => {
  const event = { id: 1, date: '2026-06-10 10:15:07-10:15:07' };
  const { start, end } = toTimedEvent({ eventType: unavilableTime, event });
  expect(end.diff(start)).toBe(0);
});
