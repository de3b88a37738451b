import { get } from '@/i18n';
import { secondsOf } from '../clockTimes';

/** Free time on one day, as "HH:mm:ss". */
export type TimeWindow = { start_time: string; end_time: string };

const MINUTE = 60;
const SLOT = 30 * MINUTE;

// Counted in seconds of the day: a clock that is put forward or back must not move a slot.
const timeOf = (seconds: number) =>
  [Math.floor(seconds / 3600) % 24, Math.floor(seconds / MINUTE) % 60, seconds % MINUTE]
    .map((part) => String(part).padStart(2, '0'))
    .join(':');

const durationLabel = (seconds: number) => {
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor(seconds / MINUTE) % 60;
  return [hours > 0 && `${hours}hr`, (minutes > 0 || hours === 0) && `${minutes}mins`]
    .filter(Boolean)
    .join(' & ');
};

/** A slot every half an hour from the window's own start. The last one may end after the window. */
const slotsIn = ({ start_time, end_time }: TimeWindow) => {
  const windowStart = secondsOf(start_time);
  const windowEnd = secondsOf(end_time);
  const slots = [];
  for (let start = windowStart; start < windowEnd; start += SLOT) {
    const end = start + SLOT;
    slots.push({
      slot: { start: timeOf(start), end: timeOf(end), startTime: start_time, endTime: end_time },
      sinceWindowStart: end - windowStart,
      untilWindowEnd: windowEnd - start,
    });
  }
  return slots;
};

/** Where windows overlap, the later one's slot stays. */
const slotsOf = (windows: TimeWindow[]) => {
  const slots = windows.flatMap(slotsIn);
  const latest = new Map(slots.map((entry) => [entry.slot.start, entry]));
  return slots.filter((entry) => latest.get(entry.slot.start) === entry);
};

/** The times at which a booking can start, with how long the interpreter is free from then. */
export const formatAvailableSlots = (windows: TimeWindow[]) => {
  const available = get('AVAILABLE').toLowerCase();
  return slotsOf(windows).map(({ slot, untilWindowEnd }) => ({
    ...slot,
    timeDiff: `${durationLabel(untilWindowEnd)} ${available}`,
    key: slot.start,
  }));
};

/** The times at which a booking can end, with how long it then is. */
export const formatEndSlots = (windows: TimeWindow[]) =>
  slotsOf(windows).map(({ slot, sinceWindowStart }) => ({
    ...slot,
    timeDiff: durationLabel(sinceWindowStart),
  }));
