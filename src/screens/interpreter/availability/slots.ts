import { withoutSeconds } from '@/core/clockTimes';
import type { ScheduleBody, ScheduleForm, Week } from '@/store/availableTime';

export type DayName = keyof Week;
export type Slot = Week[DayName]['day_schedule'][number];

/** Hours that are being entered: new ones of a day, or those at a place of its list. */
export type Draft = { day: DayName; place?: number; start: string; end: string; types: string[] };

export const MOST_SLOTS = 3;

const isBetween = (time: string, [start, end]: string[]) => start < time && time < end;

/** Whether two spans of "HH:mm" share a part of the day; those that only touch don't. */
const isOverlapping = (one: string[], other: string[]) =>
  one[0] === other[0] ||
  one.some((time) => isBetween(time, other)) ||
  other.some((time) => isBetween(time, one));

export const isTaken = (slots: Slot[], { start, end, place }: Draft) =>
  slots.some(
    ({ start_time, end_time }, at) =>
      at !== place &&
      isOverlapping([start, end], [withoutSeconds(start_time), withoutSeconds(end_time)]),
  );

/** The day's hours with the entered ones at their place, or at the end. */
export const withDraft = (slots: Slot[], { start, end, types, place }: Draft): Slot[] => {
  const slot = { start_time: start, end_time: end, booking_types: types };
  return place === undefined
    ? [...slots, slot]
    : slots.map((held, at) => (at === place ? slot : held));
};

/** What is sent: the ticked days that have hours. */
export const bodyOf = ({ translatorSchedule, ...period }: ScheduleForm): ScheduleBody => ({
  ...period,
  translatorSchedule: Object.fromEntries(
    Object.entries(translatorSchedule)
      .filter(([, { active, day_schedule }]) => active && day_schedule.length > 0)
      .map(([name, day]) => {
        // A day that wasn't ticked when the form was filled has its times as they were stored.
        const day_schedule = day.day_schedule.map((slot) => ({
          ...slot,
          start_time: withoutSeconds(slot.start_time),
          end_time: withoutSeconds(slot.end_time),
        }));
        return [name, { ...day, day_schedule }];
      }),
  ),
});
