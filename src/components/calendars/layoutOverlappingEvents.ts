import type { Dayjs } from '@/core/dates';
import type { TimedEvent } from './entries';

const MINUTES_A_DAY = 24 * 60;

/** Where an event lies on its day: its minutes, and its share of the width. */
export type EventLayout = {
  timed: TimedEvent;
  from: number;
  to: number;
  left: number;
  width: number;
};

export const minuteOf = (moment: Dayjs) => moment.hour() * 60 + moment.minute();

/** Puts events that overlap beside each other; each has at least `shortest` minutes to be read in. */
export function layoutOverlappingEvents(events: TimedEvent[], shortest: number): EventLayout[] {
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
