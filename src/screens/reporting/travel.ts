import { clockTime, minutesOf } from '@/core/clockTimes';
import { TravelMode } from '@/core/constants';
import { clientName } from '@/core/http/api';
import type { Id } from '@/core/http/endpoints';
import { normalizeNumber } from '@/core/normalizeNumber';
import { get } from '@/i18n';
import type { InconvenienceFee, TravelReport } from '@/store/bookings/forms';
import type { Booking, SalaryItem, SalarySetting, TravelTime } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';

export type Mode = (typeof TravelMode)[keyof typeof TravelMode];

export const travelModes: { mode: Mode; icon: string }[] = [
  { mode: TravelMode.bus, icon: 'bus' },
  { mode: TravelMode.car, icon: 'car' },
  { mode: TravelMode.bicycle, icon: 'bicycle' },
  { mode: TravelMode.walk, icon: 'walk' },
];

export const modeName = (mode: Mode) => get(mode.toUpperCase());

/** The travel time at inconvenient hours, "HH:mm". */
export const inconvenientTime = (item?: SalaryItem) => clockTime(Number(item?.quantity ?? 0) * 60);

/** A journey to a session, as entered in a form. */
export type Journey = {
  mode: Mode;
  /** "HH:mm". */
  travelTime: string;
  /** Kilometres, as typed. */
  distance: string;
  /**
   * The travel time at inconvenient hours, "HH:mm". If it is missing, the server's own figure is
   * sent.
   */
  inconvenient?: string;
  comment?: string;
};

/**
 * The request that reports a journey. It includes the fee for inconvenient hours, if there is one.
 */
export const journeyReport = (
  { id }: Booking,
  { mode, travelTime, distance, inconvenient, comment = '' }: Journey,
  by_user_id: Id,
  saved?: TravelTime | null,
  inconvenience?: SalaryItem,
): TravelReport => ({
  travelTime: {
    ...(saved?.id && { id: saved.id }),
    by_user_id,
    entity_id: id,
    entity_type: 'bookings',
    travel_distance: Number(normalizeNumber(distance, { hasThreeDecimals: true })) || 0,
    travel_time: minutesOf(travelTime),
    comment,
    traveled_by: mode,
    manual: true,
    ...(!saved && { created_via: clientName }),
  },
  ...(inconvenience && { inconvenienceTime: inconvenienceFee(id, inconvenience, inconvenient) }),
});

const inconvenienceFee = (
  bookingId: Id,
  { type, name, description, price, unit, quantity }: SalaryItem,
  time?: string,
): InconvenienceFee => {
  const hours = time ? minutesOf(time) / 60 : Number(quantity ?? 0);
  return { bookingId, type, name, description, price, unit, quantity: hours };
};

const inconvenienceType = 'inconvenience-travel-time-fee';

type Salary = { setting?: SalarySetting | null; inconvenience?: SalaryItem };

const loadSalary = async (id: number, withTravel: boolean): Promise<Salary> => {
  const { salaries_setting: setting } = await BookingApi.salarySettings(id);
  const items = withTravel ? await BookingApi.salaryItems(id) : [];
  return { setting, inconvenience: items.find(({ type }) => type === inconvenienceType) };
};

/**
 * The pay settings of a booking. If they can't be loaded, the report forms work without breaks and
 * fees, and `retry` loads them again.
 */
export function useSalary(id: number, { isNeeded = true, withTravel = true } = {}) {
  const { data, failure, reload } = useLoaded(
    async (): Promise<Salary> => (isNeeded ? loadSalary(id, withTravel) : {}),
    id,
  );
  return { isLoading: isNeeded && !data && !failure, ...data, retry: failure && reload };
}
