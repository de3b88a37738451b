import { CalendarEventType } from '@/core/constants';
import { daysOf } from '@/core/dates';
import type { Booking } from '../bookings/records';

type EventType = (typeof CalendarEventType)[keyof typeof CalendarEventType];

export type CalendarItem = { event: { id: number; [field: string]: any }; eventType: EventType };

/** Entries by day, "YYYY-MM-DD". Days without entries are missing. */
export type DayMap = Record<string, CalendarItem[]>;

type Entry = { day: string; item: CalendarItem };

export type Lists = {
  past: Booking[];
  mine: Booking[];
  planned: Booking[];
  offered: Booking[];
  away: CalendarItem['event'][];
  available: CalendarItem['event'][];
};

const { booking, historic, unavilableTime, avilableTime } = CalendarEventType;

/**
 * Splits a period into one entry for each day. The entry's `date` is the day with the hours, such
 * as "2026-03-31 08:00:00-12:00:00".
 */
const entriesOf = (record: CalendarItem['event'], eventType: EventType): Entry[] => {
  const isAvailable = eventType === avilableTime;
  const from: string | null = isAvailable ? record.available_from : record.unavailable_from;
  const until: string | null = isAvailable ? record.available_until : record.unavailable_until;
  const [firstDay, start] = (from ?? '').split(' ');
  // A period without an end is shown on its first day.
  const [lastDay, end] = (until || `${firstDay} 23:59:00`).split(' ');
  const days = daysOf(firstDay, lastDay);
  // A period that ends at midnight has no entry on the day that begins then.
  if (days.length > 1 && end?.startsWith('00:00')) days.pop();
  return days.map((date) => {
    const day = date.format('YYYY-MM-DD');
    const opens = day === firstDay ? start : '00:00:00';
    const closes = day === lastDay ? end : '23:59:00';
    const event = { ...record, date: `${day} ${opens}-${closes}` };
    return { day, item: { event, eventType } };
  });
};

/**
 * Groups the entries of all lists by day. If several lists contain a booking, uses the record of
 * the first list, because it has more details.
 */
export function dayMapOf(lists: Partial<Lists>): DayMap {
  const { past = [], mine = [], planned = [], offered = [], away = [], available = [] } = lists;
  const addedIds = new Set<number>();
  const bookingsOf = (bookings: Booking[], eventType: EventType): Entry[] =>
    bookings.flatMap((event) => {
      if (!event.due || addedIds.has(event.id)) return [];
      addedIds.add(event.id);
      return { day: event.due.slice(0, 10), item: { event, eventType } };
    });

  const map: DayMap = {};
  for (const { day, item } of [
    ...bookingsOf(past, historic),
    ...bookingsOf([...mine, ...planned, ...offered], booking),
    ...away.flatMap((record) => entriesOf(record, unavilableTime)),
    ...available.flatMap((record) => entriesOf(record, avilableTime)),
  ])
    (map[day] ??= []).push(item);
  return map;
}
