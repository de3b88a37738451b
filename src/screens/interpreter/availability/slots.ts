import { addMinutes, minutesBetween, minutesOf } from '@/core/clockTimes';
import { clockOf, dayjs } from '@/core/dates';
import { get } from '@/i18n';
import type { Week } from '@/store/availableTime/scheduleForm';

export type DayName = keyof Week;

/** A period on a weekday, such as 8:00 to 12:00, with its booking types. */
export type Slot = Week[DayName]['day_schedule'][number];

/** A slot that is being edited. `index` is its position on the day; a new slot has none. */
export type Draft = { day: DayName; index?: number; start: string; end: string; types: string[] };

export const slotTypes = (): { code: string; label: string }[] => [
  { code: 'all', label: 'All' },
  { code: 'phone', label: get('TELEPHONE') },
  { code: 'physical', label: get('PHYSICAL') },
  { code: 'video', label: get('JITSI') },
  { code: 'video_skype', label: get('OTHER_VIDEO_PLATFORMS') },
  { code: 'video_physical', label: get('VIDEO_PHYSICAL') },
  { code: 'convey', label: get('B_TYPE_CONVEY') },
];

export const newDraft = (day: DayName): Draft => {
  const start = clockOf(dayjs());
  return { day, start, end: addMinutes(60, start), types: [] };
};

export const toDraft = (day: DayName, slots: Slot[], index: number): Draft => {
  const { start_time, end_time, booking_types } = slots[index];
  return {
    day,
    index,
    start: clockOf(start_time),
    end: clockOf(end_time),
    types: booking_types.map(String),
  };
};

const MINUTES_PER_DAY = 24 * 60;

/**
 * Start and end in minutes after midnight. An end that isn't after the start is on the next day.
 */
const rangeOf = (start: string, end: string) => {
  const from = minutesOf(start);
  return { from, until: from + (minutesBetween(start, end) || MINUTES_PER_DAY) };
};

export const overlapsOtherSlot = (slots: Slot[], draft: Draft) => {
  const range = rangeOf(draft.start, draft.end);
  const others = slots.filter((_, index) => index !== draft.index);
  return others.some(({ start_time, end_time }) => {
    const other = rangeOf(start_time, end_time);
    return range.from < other.until && other.from < range.until;
  });
};

export const withDraft = (slots: Slot[], { start, end, types, index }: Draft): Slot[] => {
  const slot = { start_time: start, end_time: end, booking_types: types };
  if (index === undefined) return [...slots, slot];
  return slots.map((other, position) => (position === index ? slot : other));
};
