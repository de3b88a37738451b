import { BreakTimeOptions } from '@/core/constants';
import type { Booking } from '@/store/bookings/records';
import type { BreakOption } from './BreakField';

/** Minutes after which somebody hardly worked without a break. */
const LONG = 240;

const [none, short] = BreakTimeOptions;

export const suggestedBreak = ({ duration, break_minutes }: Booking): BreakOption =>
  BreakTimeOptions.find(({ value }) => value === break_minutes) ??
  ((duration ?? 0) > LONG ? short : none);
