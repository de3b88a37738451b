/*
 * Builds calendar entries around today, grouped under `YYYY-MM-DD` keys: first the bookings, then
 * a blocked period, then an available one.
 */
import { CalendarEventType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import type { CalendarEntries } from '../calendars/entries';

const languages = ['Arabiska', 'Somaliska', 'Persiska (Dari)', 'Tigrinja'];

/** An interpreter's calendar with about a thousand bookings, four on each day except Sunday. */
export function busyCalendar(): CalendarEntries {
  const entries: CalendarEntries = {};
  const today = dayjs().startOf('day');
  for (let index = 0; index < 1000; index++) {
    // Four indexes share a day: 0 to 3 fall 125 days ago, 500 to 503 today, and 996 to 999 in 124
    // days.
    const day = today.add(Math.floor(index / 4) - 125, 'day');
    if (day.day() === 0) continue;
    const key = day.format('YYYY-MM-DD');
    (entries[key] ??= []).push({
      eventType: day.isBefore(today) ? CalendarEventType.historic : CalendarEventType.booking,
      event: {
        id: 5000 + index,
        due: `${key} ${['08:30', '10:00', '10:30', '14:30'][index % 4]}:00`,
        duration: [30, 60, 90, 120][index % 4],
        language_name: languages[index % 4],
      },
    });
  }
  // One absence across midnight, split into a part for each day under the same id.
  for (const [days, times] of [
    [0, '15:00:00-23:59:00'],
    [1, '00:00:00-12:00:00'],
  ] as const) {
    const key = today.add(days, 'day').format('YYYY-MM-DD');
    (entries[key] ??= []).push({
      eventType: CalendarEventType.unavilableTime,
      event: { id: 71, date: `${key} ${times}` },
    });
  }
  const key = today.format('YYYY-MM-DD');
  // Needs no `??=`: the loop above has made today's list, even on a Sunday.
  entries[key].push({
    eventType: CalendarEventType.avilableTime,
    event: {
      id: 12,
      available_from: `${key} 08:00:00`,
      available_until: `${key} 12:00:00`,
      translator_available_booking_types: ['phone', 'video_physical', 'text_translation'],
    },
  });
  return entries;
}
