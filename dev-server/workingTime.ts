import { formatDate, parseDateTime, addMinutes, formatDateTime, formatTime } from './clock.ts';
import type { Data, UntypedRecord } from './data.ts';
import type { Booking } from './booking.ts';
import type { Person } from './seed/people.ts';

const weekday = (date: string) =>
  new Date(`${date}T12:00:00`).toLocaleDateString('en-GB', { weekday: 'long' });

export interface Hours {
  start_time: string;
  end_time: string;
}

const includesType = (types: string[], type?: string) =>
  !type || types.includes('all') || types.includes(type);

/**
 * The interpreter's scheduled hours for this type of booking. Null if there is no schedule for that
 * day.
 */
export function findWorkingHours(
  data: Data,
  id: number,
  date: string,
  type?: string,
): Hours[] | null {
  const schedules = data.schedules.filter(
    (each) => each.translator_id === id && each.start_date <= date && date <= each.end_date,
  );
  if (!schedules.length) return null;
  return schedules
    .map((each) => each.translatorSchedule[weekday(date)])
    .filter((each) => each?.active)
    .flatMap((each) => each.day_schedule as (Hours & { booking_types: string[] })[])
    .filter((each) => includesType(each.booking_types, type))
    .map(({ start_time, end_time }) => ({ start_time, end_time }));
}

const overlaps = (period: UntypedRecord, type: string, start: string, end: string) =>
  includesType(
    period.translator_unavailable_booking_types.map((each: UntypedRecord) => each.booking_type),
    type,
  ) &&
  period.unavailable_from < end &&
  (!period.unavailable_until || start < period.unavailable_until);

/** Whether the interpreter's schedule allows the booking. */
export function fitsSchedule(data: Data, person: Person, booking: Booking, start = booking.due) {
  // Translations have a deadline, but no fixed time.
  if (booking.type === 'text_translation') return true;
  const end = addMinutes(parseDateTime(start), booking.duration);
  const isUnavailable = data.unavailableTimes.some(
    (each) =>
      each.translator_id === person.id && overlaps(each, booking.type, start, formatDateTime(end)),
  );
  if (isUnavailable) return false;
  // Interpreters who are available for immediate bookings get them regardless of their schedule.
  if (booking.is_immediate) return true;
  const hours = findWorkingHours(data, person.id, start.slice(0, 10), booking.type);
  const [from, until] = [
    start.slice(11),
    formatDate(end) > start.slice(0, 10) ? '24:00' : formatTime(end),
  ];
  return (
    !hours ||
    hours.some(({ start_time, end_time }) => {
      const lastsIntoTheNight = end_time <= start_time;
      return start_time <= from && (lastsIntoTheNight || until.slice(0, 5) <= end_time.slice(0, 5));
    })
  );
}
