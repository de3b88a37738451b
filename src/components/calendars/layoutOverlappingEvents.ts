import type { Dayjs } from '@/core/dates';
import type { TimedEvent } from './entries';

const MINUTES_PER_DAY = 24 * 60;

/** The position of an event on its day: its minutes, and its share (0 to 1) of the width. */
export type EventLayout = {
  timed: TimedEvent;
  from: number;
  to: number;
  left: number;
  width: number;
};

export const minuteOf = (moment: Dayjs) => moment.hour() * 60 + moment.minute();

/**
 * Places overlapping events side by side. Short events are extended to `minMinutes`, so that their
 * text is readable.
 */
export function layoutOverlappingEvents(events: TimedEvent[], minMinutes: number): EventLayout[] {
  const spans = events
    .map((timed) => {
      const from = Math.min(minuteOf(timed.start), MINUTES_PER_DAY - minMinutes);
      // If an event continues on the next day, show it until midnight.
      const end = timed.end.isAfter(timed.start, 'day') ? MINUTES_PER_DAY : minuteOf(timed.end);
      return { timed, from, to: Math.max(end, from + minMinutes) };
    })
    .sort((one, other) => one.from - other.from || other.to - one.to);

  // Events that overlap, directly or through others, form a group with the same columns.
  let group = { columnEnds: [] as number[] };
  const placed = spans.map((span) => {
    if (span.from >= Math.max(0, ...group.columnEnds)) group = { columnEnds: [] };
    const { columnEnds } = group;
    const freeColumn = columnEnds.findIndex((end) => end <= span.from);
    const column = freeColumn < 0 ? columnEnds.length : freeColumn;
    columnEnds[column] = span.to;
    return { ...span, group, column };
  });

  return placed.map(({ timed, from, to, group: own, column }) => {
    const columns = own.columnEnds.length;
    const occupiedColumns = placed
      .filter((other) => other.group === own && other.column > column)
      .filter((other) => other.from < to && other.to > from)
      .map((other) => other.column);
    // Extend the event over the free columns to its right.
    const endColumn = Math.min(columns, ...occupiedColumns);
    return { timed, from, to, left: column / columns, width: (endColumn - column) / columns };
  });
}
