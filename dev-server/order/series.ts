import { formatDate } from '../clock.ts';
import type { TimeSlot } from '../seed/booking.ts';

const WEEK_MS = 7 * 24 * 3_600_000;

const monthsBetween = (first: Date, date: Date) =>
  (date.getFullYear() - first.getFullYear()) * 12 + date.getMonth() - first.getMonth();

function belongsToSeries(order: Record<string, any>, first: Date, date: Date): boolean {
  const interval = Number(order.repeat_period ?? 1);
  const weekday = date.toLocaleDateString('en-GB', { weekday: 'long' }).toLowerCase();
  const isOnWeekday = (order.repeat_days ?? []).includes(weekday);
  if (order.repeat_frequency === 'daily') return true;
  if (order.repeat_frequency === 'weekly') {
    const weeks = Math.floor((date.getTime() - first.getTime()) / WEEK_MS);
    return isOnWeekday && weeks % interval === 0;
  }
  if (order.repeat_frequency !== 'monthly' || monthsBetween(first, date) % interval) return false;
  return order.monthly_selection === 'dates'
    ? (order.monthly_dates || []).map(Number).includes(date.getDate())
    : isOnWeekday;
}

export function listSeriesDates(order: Record<string, any>): string[] {
  const excluded: string[] = order.excluded_recurring_dates ?? [];
  const first = new Date(`${order.start_on_date}T12:00:00`);
  const dates: string[] = [];
  const date = new Date(first);
  while (formatDate(date) <= order.end_on_date) {
    const text = formatDate(date);
    if (belongsToSeries(order, first, date) && !excluded.includes(text)) dates.push(text);
    date.setDate(date.getDate() + 1);
  }
  return dates;
}

/**
 * The orders of all bookings of a series. The customer enters the alternative times for its first
 * booking: the others get the same times, moved to their own day.
 */
export function listSeriesOrders(order: Record<string, any>): Record<string, any>[] {
  const { recurring_dates, time_slots = [] } = order;
  // The customer may have excluded the date of the first booking afterwards.
  const [firstDate] = listSeriesDates({ ...order, excluded_recurring_dates: [] });
  return recurring_dates.map((date: string) => {
    const distance = Date.parse(date) - Date.parse(firstDate);
    const moveDate = (day: string) =>
      // The form proposes the start date of the series, even if no booking is on that day.
      day === order.date ? date : new Date(Date.parse(day) + distance).toISOString().slice(0, 10);
    const slots = time_slots.map((slot: TimeSlot) => ({ ...slot, date: moveDate(slot.date) }));
    return { ...order, date, time_slots: slots };
  });
}
