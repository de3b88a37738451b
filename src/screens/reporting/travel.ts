import { clockTime, minutesOf } from '@/core/clockTimes';
import { TravelMode } from '@/core/constants';
import { clientName } from '@/core/http/api';
import type { Id } from '@/core/http/endpoints';
import { normalizeNumber } from '@/core/normalizeNumber';
import { get } from '@/i18n';
import type { InconvenienceFee, TravelReport } from '@/store/bookings/forms';
import type { Booking, SalaryItem, TravelTime } from '@/store/bookings/records';

export type Mode = (typeof TravelMode)[keyof typeof TravelMode];

export const travelModes: { mode: Mode; icon: string }[] = [
  { mode: TravelMode.bus, icon: 'bus' },
  { mode: TravelMode.car, icon: 'car' },
  { mode: TravelMode.bicycle, icon: 'bicycle' },
  { mode: TravelMode.walk, icon: 'walk' },
];

export const modeName = (mode: Mode) => get(mode.toUpperCase());

/** Travel times up to this length were probably meant in hours: the user is asked to check them. */
export const SUSPICIOUS_MINUTES = 3;

/** A journey to a session, as entered in a form. Times are "HH:mm". */
export type Journey = {
  mode: Mode;
  travelTime: string;
  /** The distance in kilometres, as the user has typed it. */
  distance: string;
  /**
   * The travel time at inconvenient hours. Undefined if the user keeps the time that the server has
   * calculated.
   */
  inconvenientTime?: string;
  comment?: string;
};

/** The travel time at inconvenient hours that the server has calculated, "HH:mm". */
export const suggestedInconvenientTime = (fee?: SalaryItem) =>
  clockTime(Number(fee?.quantity ?? 0) * 60);

type JourneyContext = {
  booking: Booking;
  userId: Id;
  saved?: TravelTime | null;
  /** The fee for travel at inconvenient hours, if the interpreter can report it. */
  inconvenienceFee?: SalaryItem;
};

export const journeyReport = (
  { mode, travelTime, distance, inconvenientTime, comment = '' }: Journey,
  { booking, userId, saved, inconvenienceFee }: JourneyContext,
): TravelReport => ({
  travelTime: {
    ...(saved?.id && { id: saved.id }),
    by_user_id: userId,
    entity_id: booking.id,
    entity_type: 'bookings',
    travel_distance: Number(normalizeNumber(distance, { hasThreeDecimals: true })) || 0,
    travel_time: minutesOf(travelTime),
    comment,
    traveled_by: mode,
    manual: true,
    ...(!saved && { created_via: clientName }),
  },
  ...(inconvenienceFee && {
    inconvenienceTime: feeReport(booking.id, inconvenienceFee, inconvenientTime),
  }),
});

const feeReport = (
  bookingId: Id,
  { type, name, description, price, unit, quantity }: SalaryItem,
  time?: string,
): InconvenienceFee => {
  const hours = time ? minutesOf(time) / 60 : Number(quantity ?? 0);
  return { bookingId, type, name, description, price, unit, quantity: hours };
};
