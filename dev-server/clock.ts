import { chosenEdition, readEdition } from '../editions/settings.ts';

// Run in the agency's time zone: the server sends local times without a zone, as "YYYY-MM-DD
// HH:mm:ss".
process.env.TZ = readEdition(chosenEdition(), {}).AGENCY_TIME_ZONE;

const twoDigits = (value: number) => String(value).padStart(2, '0');

export const formatDate = (date: Date) =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

export const formatTime = (date: Date) =>
  `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}:${twoDigits(date.getSeconds())}`;

export const formatDateTime = (date: Date) => `${formatDate(date)} ${formatTime(date)}`;

/**
 * Converts a time to Stockholm's local time, in which the server always sends `exclusive_until`.
 * All other times are in the agency's time zone.
 */
export const toStockholmTime = (time: string) =>
  parseDateTime(time).toLocaleString('sv', { timeZone: 'Europe/Stockholm' });

export const parseDateTime = (text: string) => new Date(text.replace(' ', 'T'));

export const addMinutes = (date: Date, minutes: number) =>
  new Date(date.getTime() + minutes * 60_000);

export const minutesFromNow = (minutes: number) => addMinutes(new Date(), minutes);

export function daysFromToday(days: number, clock = '00:00') {
  const [hours, minutes] = clock.split(':').map(Number);
  const now = new Date();
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, hours, minutes);
}
