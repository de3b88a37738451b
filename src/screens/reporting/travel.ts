import { useEffect, useReducer, useState } from 'react';
import { clockTime, minutesOf } from '@/core/clockTimes';
import { TravelMode } from '@/core/constants';
import { get } from '@/i18n';
import type { InconvenienceFee } from '@/store/bookings/forms';
import type { Booking, SalaryItem, SalarySetting } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';

export type Mode = (typeof TravelMode)[keyof typeof TravelMode];

export const travelModes: { mode: Mode; icon: string }[] = [
  { mode: TravelMode.bus, icon: 'bus' },
  { mode: TravelMode.car, icon: 'car' },
  { mode: TravelMode.bicycle, icon: 'bicycle' },
  { mode: TravelMode.walk, icon: 'walk' },
];

export const modeName = (mode: Mode) => get(mode.toUpperCase());

/** The part of a journey that fell into inconvenient hours, "HH:mm". */
export const inconvenientTime = (item?: SalaryItem) => clockTime(Number(item?.quantity ?? 0) * 60);

export const inconvenienceFee = (
  { id }: Booking,
  { type, name, description, price, unit }: SalaryItem,
  time: string,
): InconvenienceFee => ({
  bookingId: id,
  type,
  name,
  description,
  price,
  unit,
  quantity: minutesOf(time) / 60,
});

const inconvenienceType = 'inconvenience-travel-time-fee';

type Salary = { setting?: SalarySetting | null; inconvenience?: SalaryItem; hasFailed?: true };

const load = async (id: number, withTravel: boolean): Promise<Salary> => {
  const { salaries_setting: setting } = await BookingApi.salarySettings(id);
  const items = withTravel ? await BookingApi.salaryItems(id) : [];
  return { setting, inconvenience: items.find(({ type }) => type === inconvenienceType) };
};

/** What a booking pays for. Without an answer only time and journey are offered, and `askAgain`. */
export function useSalary(id: number, { isAsked = true, withTravel = true } = {}) {
  const [salary, setSalary] = useState<Salary | undefined>(isAsked ? undefined : {});
  const [turn, begin] = useReducer((turns: number) => turns + 1, 0);
  useEffect(() => {
    if (!isAsked) return;
    let isLeft = false;
    const show = (found: Salary) => {
      if (!isLeft) setSalary(found);
    };
    load(id, withTravel).then(show, () => show({ hasFailed: true }));
    return () => {
      isLeft = true;
    };
  }, [id, isAsked, withTravel, turn]);
  const askAgain = () => {
    setSalary(undefined);
    begin();
  };
  return { isLoading: !salary, ...salary, askAgain: salary?.hasFailed && askAgain };
}
