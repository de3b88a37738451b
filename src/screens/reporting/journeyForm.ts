/*
 * Turns a booking into the starting values of the journey form, and the completed form into a
 * report for the back-end. `startOf` formats the numbers from `proposed` as text, and
 * `journeyReport` parses that text again with `minutesOf` and `kilometres`. `isCommentMissing`
 * compares the entered time with expected minutes that its caller supplies.
 */
import { clockTime, minutesOf } from '@/core/clockTimes';
import { AppStore } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { origin } from '@/core/http/origin';
import type { TravelReport } from '@/store/bookings/forms';
import type { Assignment, Booking, SalaryItem, TravelTime } from '@/store/bookings/records';
import { kilometres } from './DistanceField';
import { inconvenienceFee, inconvenientTime } from './inconvenience';
import type { Mode } from './travelModes';

/**
 * Each pair is the time first, then the distance: `proposed` reads them by position.
 */
const suggestions = {
  transit: ['temp_travel_time_public', 'temp_travel_distance_public'],
  driving: ['temp_travel_time_car', 'temp_travel_distance_car'],
  bicycling: ['temp_travel_time_bicycling', 'temp_travel_distance_bicycling'],
  walking: ['temp_travel_time_walking', 'temp_travel_distance_walking'],
} as const satisfies Record<Mode, readonly (keyof Assignment)[]>;

/** Minutes and kilometres to begin with: what was reported, or else what the back-end reckons. */
export const proposed = (mode: Mode, { assigned_translator }: Booking, saved?: TravelTime) => {
  // A saved journey is used whatever `mode` says, and gaps in it become 0 or an empty text, not
  // the estimate.
  if (saved)
    return { minutes: Number(saved.travel_time ?? 0), distance: saved.travel_distance ?? '' };
  const [time, distance] = suggestions[mode];
  return {
    minutes: Number(assigned_translator?.[time] ?? 0),
    distance: assigned_translator?.[distance] ?? 0,
  };
};

/** What the form holds. Times are "HH:mm". */
export type Journey = { time: string; distance: string; comment: string; inconvenient?: string };

export const startOf = (mode: Mode, booking: Booking, saved?: TravelTime): Journey => {
  const { minutes, distance } = proposed(mode, booking, saved);
  return { time: clockTime(minutes), distance: String(distance), comment: saved?.comment ?? '' };
};

/** A journey that took half as long again as expected wants a word of explanation. */
export const isCommentMissing = ({ time, comment }: Journey, expected: number) =>
  expected > 0 && minutesOf(time) > 1.5 * expected && !comment.trim();

type About = { mode: Mode; booking: Booking; saved?: TravelTime; userId: Id };

/**
 * A saved journey is identified by its id and gets no `created_via`. The fee is added only if
 * there is an item; if no inconvenient time was chosen, the item's own quantity is used.
 */
export const journeyReport = (
  { time, distance, comment, inconvenient }: Journey,
  { mode, booking, saved, userId }: About,
  item?: SalaryItem,
): TravelReport => ({
  travelTime: {
    ...(saved?.id && { id: saved.id }),
    by_user_id: userId,
    entity_id: booking.id,
    entity_type: 'bookings',
    travel_distance: kilometres(distance),
    travel_time: minutesOf(time),
    comment,
    traveled_by: mode,
    manual: true,
    ...(!saved && { created_via: origin }),
  },
  ...(item && {
    inconvenienceTime: inconvenienceFee(booking, item, inconvenient ?? inconvenientTime(item)),
  }),
});

/** Where the user's ways begin. */
export const homeAddress = (): string => {
  // Reads the store at the time of the call, so a component that shows the address isn't rendered
  // again when it changes.
  const { isTranslator, userDetails } = AppStore.getState().user;
  const own = isTranslator ? userDetails?.translator_data : userDetails?.customer_data;
  return own?.address || '';
};
