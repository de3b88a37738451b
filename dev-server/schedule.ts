import { type Booking, endOf, Status } from './seed/booking.ts';
import type { Data, UntypedRecord } from './data.ts';
import type { Person } from './seed/people.ts';

export interface Hours {
  start_time: string;
  end_time: string;
}

const weekdayOf = (date: string) =>
  new Date(`${date}T12:00:00`).toLocaleDateString('en-GB', { weekday: 'long' });

const includesType = (types: string[], type?: string) =>
  !type || types.includes('all') || types.includes(type);

/** Returns null if the interpreter has no schedule for that day. */
export function findWorkingHours(
  data: Data,
  interpreterId: number,
  date: string,
  type?: string,
): Hours[] | null {
  const schedules = data.schedules.filter(
    (each) =>
      each.translator_id === interpreterId && each.start_date <= date && date <= each.end_date,
  );
  if (!schedules.length) return null;
  return schedules
    .map((each) => each.translatorSchedule[weekdayOf(date)])
    .filter((each) => each?.active)
    .flatMap((each) => each.day_schedule as (Hours & { booking_types: string[] })[])
    .filter((each) => includesType(each.booking_types, type))
    .map(({ start_time, end_time }) => ({ start_time, end_time }));
}

function isUnavailable(data: Data, interpreter: Person, type: string, start: string, end: string) {
  const appliesToType = (period: UntypedRecord) =>
    includesType(
      period.translator_unavailable_booking_types.map((each: UntypedRecord) => each.booking_type),
      type,
    );
  return data.unavailableTimes.some(
    (period) =>
      period.translator_id === interpreter.id &&
      appliesToType(period) &&
      period.unavailable_from < end &&
      (!period.unavailable_until || start < period.unavailable_until),
  );
}

/** Whether the interpreter's schedule allows the booking, if it begins at `start`. */
export function fitsSchedule(
  data: Data,
  interpreter: Person,
  booking: Booking,
  start = booking.due,
) {
  // Translations have a deadline, but no fixed time.
  if (booking.type === 'text_translation') return true;
  const end = endOf(booking, start);
  if (isUnavailable(data, interpreter, booking.type, start, end)) return false;
  // Interpreters who are available for immediate bookings get them regardless of their schedule.
  if (booking.is_immediate) return true;

  const [date, startTime] = start.split(' ');
  const [endDate, endTime] = end.split(' ');
  const hours = findWorkingHours(data, interpreter.id, date, booking.type);
  // Without a schedule for that day, interpreters work at any time.
  if (!hours) return true;
  const lastMinute = endDate > date ? '24:00' : endTime.slice(0, 5);
  return hours.some(({ start_time, end_time }) => {
    const isNightShift = end_time <= start_time;
    return start_time <= startTime && (isNightShift || lastMinute <= end_time.slice(0, 5));
  });
}

/** The interpreter's other bookings that would overlap this one if it began at `start`. */
export function findConflicts(
  data: Data,
  interpreter: Person,
  booking: Booking,
  start = booking.due,
) {
  if (booking.type === 'text_translation') return [];
  return data.bookings.filter(
    (other) =>
      other.id !== booking.id &&
      other.translator_id === interpreter.id &&
      other.type !== 'text_translation' &&
      (other.status_id === Status.assigned || other.status_id === Status.started) &&
      other.due < endOf(booking, start) &&
      start < endOf(other),
  );
}
