/*
 * Converts between the hours of a salary item and the "HH:mm" of the form: a quantity of 1.5 is
 * shown as 01:30, and 02:15 becomes a fee with the quantity 2.25.
 */
import { clockTime, minutesOf } from '@/core/clockTimes';
import type { InconvenienceFee } from '@/store/bookings/forms';
import type { Booking, SalaryItem } from '@/store/bookings/records';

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
