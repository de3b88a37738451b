import { minutesOf } from '@/core/clockTimes';
import { TravelMode } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import { origin } from '@/core/http/origin';
import { firstRecord } from '@/core/sharedHelpers';
import type { InconvenienceFee, TravelTimeReport } from '@/store/bookings/forms';
import type { Booking, SalaryItem } from '@/store/bookings/records';
import type { BreakOption } from './BreakField';
import { kilometres } from './DistanceField';
import { inconvenienceFee, inconvenientTime } from './inconvenience';
import type { Mode } from './travelModes';

/** What the form holds. Times are "HH:mm". */
export type Entered = {
  sessionTime: string;
  /** Only what was chosen: a suggestion is not sent. */
  breakTime?: BreakOption;
  mode: Mode;
  travelTime: string;
  distance: string;
  /** Without it, what is paid anyway. */
  inconvenient?: string;
  /** Without it, what was written before. */
  comment?: string;
};

/** Changes of a journey that the app lets through; then customer service takes over. */
const CHANGES = 3;

export const isTravelLocked = ({ travel_time }: Booking) =>
  (firstRecord(travel_time)?.travel_time_update_counter ?? 0) >= CHANGES;

export const isTime = (text: string) => /^([01]\d|2[0-3]):[0-5]\d$/.test(text);

type Travel = { travelTime: TravelTimeReport; inconvenienceTime?: InconvenienceFee };

/** What is to be sent of the journey: nothing while there is none, or nothing new. */
export function travelReport(
  booking: Booking,
  entered: Entered,
  by_user_id: Id,
  inconvenience?: SalaryItem,
): Partial<Travel> {
  const saved = firstRecord(booking.travel_time);
  const { mode, inconvenient, comment = saved?.comment ?? '' } = entered;
  const travel_time = minutesOf(entered.travelTime);
  const isDriven = mode === TravelMode.car;
  const travel_distance = isDriven ? kilometres(entered.distance) : 0;
  const isChanged =
    mode !== saved?.traveled_by ||
    travel_time !== Number(saved.travel_time) ||
    (isDriven && travel_distance !== Number(saved.travel_distance ?? 0)) ||
    comment !== (saved.comment ?? '') ||
    (!!inconvenience && !!inconvenient && inconvenient !== inconvenientTime(inconvenience));
  if (isTravelLocked(booking) || travel_time === 0 || !isChanged) return {};

  return {
    travelTime: {
      ...(saved?.id && { id: saved.id }),
      by_user_id,
      entity_id: booking.id,
      entity_type: 'bookings',
      travel_distance,
      travel_time,
      comment,
      traveled_by: mode,
      manual: true,
      created_via: origin,
    },
    ...(inconvenience && {
      inconvenienceTime: inconvenienceFee(
        booking,
        inconvenience,
        inconvenient ?? inconvenientTime(inconvenience),
      ),
    }),
  };
}
