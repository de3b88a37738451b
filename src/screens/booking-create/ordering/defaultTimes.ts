import { clockOf, dayjs, dayOf } from '@/core/dates';
import { durationUntil } from '../parts/orderTimes';
import type { NewOrderForm, Prefills } from './newOrder';
import { withDate } from './series';

/** The server rejects a start in the past: leave the customer time to confirm the order. */
const MINUTES_TO_CONFIRM = 5;
const ROUNDING_MINUTES = 5;
const DEFAULT_DURATION = 60;

/** The earliest possible start, rounded up to the next five minutes. */
const earliestStart = () => {
  const earliest = dayjs().add(MINUTES_TO_CONFIRM, 'minutes');
  const excess = earliest.minute() % ROUNDING_MINUTES;
  const start = excess ? earliest.add(ROUNDING_MINUTES - excess, 'minutes') : earliest;
  return { dueDate: dayOf(start), startTime: clockOf(start) };
};

/**
 * Returns the start and the duration of a new order: those of the copied booking, or else the
 * defaults.
 */
export const initialTimes = ({ dueDate, startTime, endTime, duration }: Prefills) => {
  const earliest = earliestStart();
  const start = startTime ? clockOf(startTime) : earliest.startTime;
  const copiedDuration = endTime
    ? durationUntil(clockOf(endTime), { startTime: start, duration: 0 })
    : undefined;
  const isTimeChosen = !!(startTime || endTime);
  return {
    dueDate: dueDate ?? earliest.dueDate,
    startTime: start,
    duration: duration ?? copiedDuration ?? DEFAULT_DURATION,
    isDayChosen: isTimeChosen || !!dueDate,
    isTimeChosen,
  };
};

/**
 * Moves the default times of an open form forward, so that they stay in the future. If the customer
 * has chosen the day, the start only moves if it is too early.
 */
export const refreshDefaultTimes = (form: NewOrderForm) => {
  const fields = form.get();
  const { isDayChosen, isTimeChosen, dueDate, startTime } = fields;
  if (isTimeChosen) return;
  const earliest = earliestStart();
  if (!isDayChosen && earliest.dueDate !== dueDate) {
    form.setDefaults({ dueDate: earliest.dueDate });
    form.set(withDate(earliest.dueDate, fields));
  }
  const isTooEarly = dueDate === dayOf() && startTime < earliest.startTime;
  if ((!isDayChosen || isTooEarly) && earliest.startTime !== startTime)
    form.setDefaults({ startTime: earliest.startTime });
};
