import { formatDate } from '../clock.ts';

/** The dates on which the bookings of a recurring order take place. */
export function listSeriesDates(body: Record<string, any>): string[] {
  const dates: string[] = [];
  const excluded: string[] = body.excluded_recurring_dates ?? [];
  const first = new Date(`${body.start_on_date}T12:00:00`);
  const period = Number(body.repeat_period ?? 1);
  for (
    const date = new Date(first);
    formatDate(date) <= body.end_on_date;
    date.setDate(date.getDate() + 1)
  ) {
    const weekday = date.toLocaleDateString('en-GB', { weekday: 'long' }).toLowerCase();
    const weeks = Math.floor((date.getTime() - first.getTime()) / (7 * 24 * 3_600_000));
    const months =
      (date.getFullYear() - first.getFullYear()) * 12 + date.getMonth() - first.getMonth();
    const isOnDay = (body.repeat_days ?? []).includes(weekday);
    const isOnDate = (body.monthly_dates || []).map(Number).includes(date.getDate());
    const belongs =
      body.repeat_frequency === 'daily' ||
      (body.repeat_frequency === 'weekly' && weeks % period === 0 && isOnDay) ||
      (body.repeat_frequency === 'monthly' &&
        months % period === 0 &&
        (body.monthly_selection === 'dates' ? isOnDate : isOnDay));
    if (belongs && !excluded.includes(formatDate(date))) dates.push(formatDate(date));
  }
  return dates;
}
