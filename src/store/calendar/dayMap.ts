import { CalendarEventType } from '@/core/constants';
import { daysOf } from '@/core/dates';
import type { Booking } from '../bookings/records';

type EventType = (typeof CalendarEventType)[keyof typeof CalendarEventType];

export type CalendarItem = { event: { id: number; [field: string]: any }; eventType: EventType };

/** What there is on each day, by "YYYY-MM-DD"; a day without anything is not in it. */
export type DayMap = Record<string, CalendarItem[]>;

type Entry = { day: string; item: CalendarItem };

/** What calendars show, by the list that it comes in. */
export type Lists = {
  past: Booking[];
  /** The interpreter's own jobs. */
  mine: Booking[];
  planned: Booking[];
  offered: Booking[];
  away: CalendarItem['event'][];
  available: CalendarItem['event'][];
};

const { booking, historic, unavilableTime, avilableTime } = CalendarEventType;

/** A period as one entry a day, each with its hours of that day in `date`. */
const entriesOf = (record: CalendarItem['event'], eventType: EventType): Entry[] => {
  const isAvailable = eventType === avilableTime;
  const from: string | null = isAvailable ? record.available_from : record.unavailable_from;
  const until: string | null = isAvailable ? record.available_until : record.unavailable_until;
  const [firstDay, start] = (from ?? '').split(' ');
  // One that is open to an end stands at least where it begins.
  const [lastDay, end] = (until || `${firstDay} 23:59:00`).split(' ');
  const days = daysOf(firstDay, lastDay);
  // What ends at midnight takes nothing of the day that begins then.
  if (days.length > 1 && end?.startsWith('00:00')) days.pop();
  return days.map((date) => {
    const day = date.format('YYYY-MM-DD');
    const opens = day === firstDay ? start : '00:00:00';
    const closes = day === lastDay ? end : '23:59:00';
    const event = { ...record, date: `${day} ${opens}-${closes}` };
    return { day, item: { event, eventType } };
  });
};

/** Everything on its day. The lists come one after the other: of a booking that stands in two, the first knows more. */
export function dayMapOf(lists: Partial<Lists>): DayMap {
  const { past = [], mine = [], planned = [], offered = [], away = [], available = [] } = lists;
  const shown = new Set<number>();
  const bookingsOf = (bookings: Booking[], eventType: EventType): Entry[] =>
    bookings.flatMap((event) => {
      if (!event.due || shown.has(event.id)) return [];
      shown.add(event.id);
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
