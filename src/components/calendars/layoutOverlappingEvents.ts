import type { Dayjs } from '@/core/dates';
import type { TimedEvent } from './entries';

const MINUTES_PER_DAY = 24 * 60;

/**
 * The position of an event on its day. `from` and `to` are minutes since midnight, `left` and
 * `width` are shares of the day's width, from 0 to 1.
 */
export type EventLayout = {
  timedEvent: TimedEvent;
  from: number;
  to: number;
  left: number;
  width: number;
};

export const minuteOf = (moment: Dayjs) => moment.hour() * 60 + moment.minute();

/**
 * Places overlapping events side by side. Short events last at least `minMinutes`, so that their
 * text is readable.
 */
export function layoutOverlappingEvents(events: TimedEvent[], minMinutes: number): EventLayout[] {
  const spans = events
    .map((timedEvent) => {
      const from = Math.min(minuteOf(timedEvent.start), MINUTES_PER_DAY - minMinutes);
      // If an event continues on the next day, show it until midnight.
      const end = timedEvent.end.isAfter(timedEvent.start, 'day')
        ? MINUTES_PER_DAY
        : minuteOf(timedEvent.end);
      return { timedEvent, from, to: Math.max(end, from + minMinutes) };
    })
    .sort((one, other) => one.from - other.from || other.to - one.to);

  // Events that overlap, directly or through a third event, form a group and share its columns.
  let group = { columnEnds: [] as number[] };
  const placed = spans.map((span) => {
    const startsNewGroup = group.columnEnds.every((end) => end <= span.from);
    if (startsNewGroup) group = { columnEnds: [] };
    const { columnEnds } = group;
    const freeColumn = columnEnds.findIndex((end) => end <= span.from);
    const column = freeColumn < 0 ? columnEnds.length : freeColumn;
    columnEnds[column] = span.to;
    return { ...span, group, column };
  });

  return placed.map(({ timedEvent, from, to, group, column }) => {
    const columns = group.columnEnds.length;
    const occupiedColumns = placed
      .filter((other) => other.group === group && other.column > column)
      .filter((other) => other.from < to && other.to > from)
      .map((other) => other.column);
    // Extend the event over the free columns to its right.
    const endColumn = Math.min(columns, ...occupiedColumns);
    return { timedEvent, from, to, left: column / columns, width: (endColumn - column) / columns };
  });
}
