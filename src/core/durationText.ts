/*
 * Formats a number of minutes with translated units.
 */
import { get } from '@/i18n';

/** Returns "1 h 30 min" for 90 minutes. */
export const handleDuration = (minutes: number): string => {
  const hours = Math.trunc(minutes / 60);
  const rest = Math.round(minutes - 60 * hours);
  // Zero is falsy, so `filter` drops that part: 120 gives only the hours, and 0 an empty text.
  return [hours && `${hours} ${get('HOUR2')}`, rest && `${rest} ${get('MIN')}`]
    .filter(Boolean)
    .join(' ');
};
