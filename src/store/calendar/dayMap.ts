import { CalendarEventType } from '@/core/constants';
import { daysOf } from '@/core/dates';
import type { Booking } from '../bookings/records';

type EventType = (typeof CalendarEventType)[keyof typeof CalendarEventType];

export type CalendarItem = { event: { id: number; [field: string]: any }; eventType: EventType };

/** What there is on each day, by "YYYY-MM-DD"; a day without anything is not in it. */
export type DayMap = Record<string, CalendarItem[]>;

type Entry = { day: string; item: CalendarItem };

const { booking, historic, unavilableTime, avilableTime } = CalendarEventType;

export const isBooking = ({ eventType }: CalendarItem) =>
  eventType === booking || eventType === historic;

export const withoutItems = (
  map: DayMap,
  isGone: (item: CalendarItem, day: string) => boolean,
): DayMap =>
  Object.fromEntries(
    Object.entries(map)
      .map(([day, items]) => [day, items.filter((item) => !isGone(item, day))] as const)
      .filter(([, items]) => items.length > 0),
  );

/**
 * Whether a newer item of a day replaces an older one. Bookings and times away each have numbers of
 * their own, and all hours of a weekly schedule share one.
 */
const isSame = (one: CalendarItem, other: CalendarItem) =>
  one.event.id === other.event.id &&
  one.event.available_from === other.event.available_from &&
  (one.eventType === other.eventType || (isBooking(one) && isBooking(other)));

const withEntries = (map: DayMap, entries: Entry[]): DayMap => {
  const merged: DayMap = Object.fromEntries(
    Object.entries(map).map(([day, items]) => [day, [...items]]),
  );
  for (const { day, item } of entries) {
    const items = (merged[day] ??= []);
    const place = items.findIndex((held) => isSame(held, item));
    if (place < 0) items.push(item);
    else items[place] = item;
  }
  return merged;
};

/** Puts bookings on their days, and takes those that were moved off the days before. */
export const mergeBookings = (
  map: DayMap,
  bookings: Booking[],
  eventType: typeof booking | typeof historic,
): DayMap => {
  const entries = bookings
    .filter(({ due }) => due)
    .map((event) => ({ day: event.due!.slice(0, 10), item: { event, eventType } }));
  const dayOf = new Map(entries.map(({ day, item }) => [item.event.id, day]));
  const isMoved = (item: CalendarItem, day: string) =>
    isBooking(item) && (dayOf.get(item.event.id) ?? day) !== day;
  return withEntries(withoutItems(map, isMoved), entries);
};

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

/** Puts all periods of a kind on their days, in place of those that were there. */
export const mergeTimes = (
  map: DayMap,
  records: CalendarItem['event'][],
  eventType: typeof unavilableTime | typeof avilableTime,
): DayMap =>
  withEntries(
    withoutItems(map, (item) => item.eventType === eventType),
    records.flatMap((record) => entriesOf(record, eventType)),
  );
