/*
 * Loads what a booking pays for and hands it to the component as state, with `isLoading` true
 * until there is an answer. A failed request counts as an empty answer, so the wait ends either
 * way.
 */
import { useEffect, useState } from 'react';
import type { SalaryItem, SalarySetting } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';

export const inconvenienceType = 'inconvenience-travel-time-fee';

type Salary = { setting?: SalarySetting | null; inconvenience?: SalaryItem };

const load = async (id: number, withTravel: boolean): Promise<Salary> => {
  const { salaries_setting: setting } = await BookingApi.salarySettings(id);
  const items = withTravel ? await BookingApi.salaryItems(id) : [];
  return { setting, inconvenience: items.find(({ type }) => type === inconvenienceType) };
};

/** What a booking pays for. Without an answer nothing more than time and journey is offered. */
export function useSalary(id: number, { isAsked = true, withTravel = true } = {}) {
  // Undefined means "still waiting", and an empty object means "nothing to offer".
  const [salary, setSalary] = useState<Salary | undefined>(isAsked ? undefined : {});
  useEffect(() => {
    if (!isAsked) return;
    // Drops an answer that arrives after unmounting or after the booking has changed.
    let isLeft = false;
    const show = (found: Salary) => {
      if (!isLeft) setSalary(found);
    };
    load(id, withTravel).then(show, () => show({}));
    return () => {
      isLeft = true;
    };
  }, [id, isAsked, withTravel]);
  return { isLoading: !salary, ...salary };
}
