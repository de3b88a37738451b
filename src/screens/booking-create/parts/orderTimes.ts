import { addMinutes, minutesBetween } from '@/core/clockTimes';
import { clockOf, dayjs, momentAt } from '@/core/dates';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { OrderFields } from './order';

type Times = Pick<OrderFields, 'startTime' | 'duration'>;

const MINUTES_PER_DAY = 24 * 60;

/**
 * In minutes. An end time before the start is on the next day. If the booking would then be longer
 * than this, the end time is probably a mistake.
 */
const MAX_OVERNIGHT_DURATION = MINUTES_PER_DAY / 2;

/** The duration of a booking that ends at `end`. Negative if `end` is probably a mistake. */
export const durationUntil = (end: string, { startTime, duration }: Times) => {
  const start = clockOf(startTime);
  // If the user confirms the current end time, keep the duration: it can be longer than a day,
  // which the time picker can't show.
  if (end === addMinutes(duration, start)) return duration;
  const minutes = minutesBetween(start, end);
  const isMistake = end < start && minutes > MAX_OVERNIGHT_DURATION;
  return isMistake ? minutes - MINUTES_PER_DAY : minutes;
};

/**
 * Moves the start and keeps the duration. If the duration isn't valid, the customer has probably
 * entered the end first: keep the end instead.
 */
export const withStart = (startTime: string, { startTime: previous, duration }: Times): Times => {
  if (duration > 0) return { startTime, duration };
  const end = addMinutes(duration, clockOf(previous));
  return { startTime, duration: durationUntil(end, { startTime, duration: 0 }) };
};

export const warnIfEndBeforeStart = ({ duration }: Times) => {
  if (duration > 0) return false;
  showAlert(
    get('APP_NAME'),
    get(duration < 0 ? 'INPUT_END_TIME_MORE_THAN_START_TIME' : 'INPUT_END_TIME_SAME_ERROR'),
  );
  return true;
};

/** Alternative times can only be offered if the booking starts in an hour or later. */
export const warnIfTooSoon = ({ dueDate, startTime }: OrderFields) => {
  if (!momentAt(dueDate, startTime).isBefore(dayjs().add(1, 'hour'), 'minute')) return false;
  showAlert(get('APP_NAME'), get('FLEXIBLE_BOOKING_WARNING'));
  return true;
};

/**
 * The alternative start times, without the booking's own start: the customer may have moved the
 * booking to one of them.
 */
export const alternativeTimes = ({ time_slots, dueDate, startTime }: OrderFields) =>
  time_slots.filter(
    ({ date, start_time }) => date !== dueDate || clockOf(start_time) !== clockOf(startTime),
  );
