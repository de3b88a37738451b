import type { Dayjs } from '@/core/dates';
import type { TimedEvent } from './timedEvents';

export const MINUTES_A_DAY = 24 * 60;

/** Where an event's block lies: its minutes of the day, and its column among those beside it. */
export type Block = {
  timed: TimedEvent;
  from: number;
  to: number;
  column: number;
  group: { columns: number; to: number };
};

export const minuteOf = (moment: Dayjs) => moment.hour() * 60 + moment.minute();

/** Puts events that overlap beside each other; each gets at least the `shortest` minutes to be read in. */
export function sideBySide(events: TimedEvent[], shortest: number): Block[] {
  const blocks = events
    .map((timed) => {
      const from = Math.min(minuteOf(timed.start), MINUTES_A_DAY - shortest);
      // What runs on into the next day ends with this one.
      const end = timed.end.isAfter(timed.start, 'day') ? MINUTES_A_DAY : minuteOf(timed.end);
      return { timed, from, to: Math.max(end, from + shortest) };
    })
    .sort((one, other) => one.from - other.from || other.to - one.to);

  let group = { columns: 0, to: 0 };
  let columnEnds: number[] = [];
  return blocks.map((block) => {
    if (block.from >= group.to) {
      group = { columns: 0, to: 0 };
      columnEnds = [];
    }
    const free = columnEnds.findIndex((end) => end <= block.from);
    const column = free < 0 ? columnEnds.length : free;
    columnEnds[column] = block.to;
    group.columns = columnEnds.length;
    group.to = Math.max(group.to, block.to);
    return { ...block, column, group };
  });
}
