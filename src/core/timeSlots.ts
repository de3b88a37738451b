import { get } from '@/i18n';
import { secondsOf } from './clockTimes';

/** A period in which an interpreter is free, possibly past midnight. Both times are "HH:mm:ss". */
export type TimeWindow = { start_time: string; end_time: string };

// Durations in seconds
const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const SLOT = 30 * MINUTE;

/**
 * Formats seconds since midnight as "HH:mm:ss". After 24 hours, the time starts again at 00:00:00.
 */
const timeOfDay = (seconds: number) =>
  [Math.floor(seconds / HOUR) % 24, Math.floor(seconds / MINUTE) % 60, seconds % MINUTE]
    .map((part) => String(part).padStart(2, '0'))
    .join(':');

const durationLabel = (seconds: number) => {
  const hours = Math.floor(seconds / HOUR);
  const minutes = Math.floor(seconds / MINUTE) % 60;
  return [hours > 0 && `${hours}hr`, (minutes > 0 || hours === 0) && `${minutes}mins`]
    .filter(Boolean)
    .join(' & ');
};

/** A slot every 30 minutes from the start of the window. The last slot may end after the window. */
const slotsIn = ({ start_time, end_time }: TimeWindow) => {
  const windowStart = secondsOf(start_time);
  let windowEnd = secondsOf(end_time);
  // `end_time` is a time of day: add 24 hours if the window ends at midnight or on the next day.
  if (windowEnd < windowStart || windowEnd === 0) windowEnd += DAY;
  const slots = [];
  for (let start = windowStart; start < windowEnd; start += SLOT) {
    const end = start + SLOT;
    slots.push({
      slot: {
        start: timeOfDay(start),
        end: timeOfDay(end),
        startTime: start_time,
        endTime: end_time,
      },
      isNextDay: start >= DAY,
      sinceWindowStart: end - windowStart,
      untilWindowEnd: windowEnd - start,
    });
  }
  return slots;
};

/**
 * If an interpreter's free periods overlap, several slots have the same start: keep the one of the
 * last period.
 */
const withoutDuplicates = (slots: ReturnType<typeof slotsIn>) => {
  const lastByStart = new Map(slots.map((entry) => [entry.slot.start, entry]));
  return slots.filter((entry) => lastByStart.get(entry.slot.start) === entry);
};

/** Start times for a booking. Each says how long the interpreter is available from then on. */
export const formatAvailableSlots = (windows: TimeWindow[]) => {
  const available = get('AVAILABLE').toLowerCase();
  const slots = windows.flatMap(slotsIn).filter(({ isNextDay }) => !isNextDay);
  return withoutDuplicates(slots).map(({ slot, untilWindowEnd }) => ({
    ...slot,
    timeDiff: `${durationLabel(untilWindowEnd)} ${available}`,
    key: slot.start,
  }));
};

/** End times for a booking, each with the duration that the booking would have. */
export const formatEndSlots = (windows: TimeWindow[]) =>
  withoutDuplicates(windows.flatMap(slotsIn)).map(({ slot, sinceWindowStart }) => ({
    ...slot,
    timeDiff: durationLabel(sinceWindowStart),
  }));
