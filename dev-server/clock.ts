import { chosenEdition, readEdition } from '../editions/settings.ts';

// The back-end speaks local date-time texts, "YYYY-MM-DD HH:mm:ss": as clocks at the agency show them.
process.env.TZ = readEdition(chosenEdition(), {}).AGENCY_TIME_ZONE;

const two = (value: number) => String(value).padStart(2, '0');

export const day = (date: Date) =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;

export const time = (date: Date) =>
  `${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;

export const stamp = (date: Date) => `${day(date)} ${time(date)}`;

/** The one time that is told as clocks in Stockholm show it, wherever the agency stands. */
export const inStockholm = (time: string) =>
  parse(time).toLocaleString('sv', { timeZone: 'Europe/Stockholm' });

export const parse = (text: string) => new Date(text.replace(' ', 'T'));

export const plusMinutes = (date: Date, minutes: number) =>
  new Date(date.getTime() + minutes * 60_000);

export const minutesFromNow = (minutes: number) => plusMinutes(new Date(), minutes);

export function daysFromToday(days: number, clock = '00:00') {
  const [hours, minutes] = clock.split(':').map(Number);
  const now = new Date();
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, hours, minutes);
}
