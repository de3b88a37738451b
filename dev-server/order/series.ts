import { formatDate } from '../clock.ts';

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
