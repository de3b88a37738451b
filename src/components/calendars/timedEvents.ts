import { CalendarEventType } from '@/core/constants';
import { dayjs, type Dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { bookingTypeNames, type CalendarItem } from './entries';

/** A calendar's entry as a block on the hours of its day. */
export type TimedEvent = CalendarItem & {
  start: Dayjs;
  end: Dayjs;
  title: string;
  summary: string;
};

/** An end that isn't after its start is one of the next day. */
const endAfter = (start: Dayjs, end: Dayjs) => {
  if (!end.isValid()) return start;
  return end.isAfter(start) ? end : end.add(1, 'day');
};

export function timedEvent({ event, eventType }: CalendarItem): TimedEvent {
  if (eventType === CalendarEventType.avilableTime) {
    const names = bookingTypeNames(event.translator_available_booking_types).join(', ');
    const start = dayjs(event.available_from);
    return {
      event,
      eventType,
      start,
      end: endAfter(start, dayjs(event.available_until)),
      title: get('AVAILABLE'),
      summary: `${get('BOOKING_TYPES')}: ${names}`,
    };
  }
  if (eventType === CalendarEventType.unavilableTime) {
    // The part of the period on this day: "2026-06-05 10:00:00-23:59:00".
    const [day, times = ''] = String(event.date).split(' ');
    const [start, end = start] = times.split('-').map((time) => dayjs(`${day} ${time}`));
    return {
      event,
      eventType,
      start,
      end: endAfter(start, end),
      title: get('UNAVAILABLE'),
      summary: 'Tid',
    };
  }
  const start = dayjs(event.due);
  return {
    event,
    eventType,
    start,
    end: start.add(Number(event.duration) || 0, 'minute'),
    title: `BOKN. ID: ${event.id} ${event.language_name ?? ''}`,
    summary: 'Tid',
  };
}

const MINUTES_A_DAY = 24 * 60;

/** Where an event lies on its day: its minutes, and its share of the width. */
export type Block = { timed: TimedEvent; from: number; to: number; left: number; width: number };

export const minuteOf = (moment: Dayjs) => moment.hour() * 60 + moment.minute();

/** Puts events that overlap beside each other; each has at least `shortest` minutes to be read in. */
export function sideBySide(events: TimedEvent[], shortest: number): Block[] {
  const spans = events
    .map((timed) => {
      const from = Math.min(minuteOf(timed.start), MINUTES_A_DAY - shortest);
      // What runs on into the next day ends with this one.
      const end = timed.end.isAfter(timed.start, 'day') ? MINUTES_A_DAY : minuteOf(timed.end);
      return { timed, from, to: Math.max(end, from + shortest) };
    })
    .sort((one, other) => one.from - other.from || other.to - one.to);

  // Columns are shared by all who overlap, be it only through others.
  let group = { columnEnds: [] as number[] };
  const placed = spans.map((span) => {
    if (span.from >= Math.max(0, ...group.columnEnds)) group = { columnEnds: [] };
    const { columnEnds } = group;
    const free = columnEnds.findIndex((end) => end <= span.from);
    const column = free < 0 ? columnEnds.length : free;
    columnEnds[column] = span.to;
    return { ...span, group, column };
  });

  return placed.map(({ timed, from, to, group: own, column }) => {
    const columns = own.columnEnds.length;
    const nextTaken = placed
      .filter((other) => other.group === own && other.column > column)
      .filter((other) => other.from < to && other.to > from)
      .map((other) => other.column);
    const end = Math.min(columns, ...nextTaken);
    return { timed, from, to, left: column / columns, width: (end - column) / columns };
  });
}
