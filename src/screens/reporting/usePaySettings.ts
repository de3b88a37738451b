/*
 * Loads a booking's salary settings and, on request, its fee for inconvenient travel time, for
 * forms that can wait, show the result or retry.
 */
import type { SalaryItem, SalarySetting } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';

type PaySettings = {
  settings?: SalarySetting | null;
  inconvenienceFee?: SalaryItem;
};

/**
 * The requests run one after the other, so if either fails, neither result is returned.
 */
const loadPaySettings = async (bookingId: number, withFee: boolean): Promise<PaySettings> => {
  const { salaries_setting: settings } = await BookingApi.salarySettings(bookingId);
  const items = withFee ? await BookingApi.salaryItems(bookingId) : [];
  const inconvenienceFee = items.find(({ type }) => type === 'inconvenience-travel-time-fee');
  return { settings, inconvenienceFee };
};

/** If the settings can't be loaded, the report forms still work, but without breaks and fees. */
export function usePaySettings(bookingId: number, { isNeeded = true, withFee = true } = {}) {
  const { data, failure, reload } = useLoaded(
    async (): Promise<PaySettings> => (isNeeded ? loadPaySettings(bookingId, withFee) : {}),
    bookingId,
  );
  // Loading ends with data or a failure. `retry` is set only after a failure.
  return { isLoading: isNeeded && !data && !failure, ...data, retry: failure && reload };
}
