import { moderateScale } from '@/core/scaling';
import { useFontSizes } from '../../useFontSizes';

/** How high the hours are drawn: an hour has room for three lines in the user's text size. */
export type HourScale = { minute: number; line: number; padding: number };

export function useHourScale(): HourScale {
  const line = useFontSizes().h5 * 1.4;
  const padding = 3;
  const hour = Math.max(moderateScale(60), 3 * line + 2 * padding + 2);
  return { minute: hour / 60, line, padding };
}
