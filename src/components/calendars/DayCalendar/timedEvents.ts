import { CalendarEventType } from '@/core/constants';
import { dayjs, type Dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { bookingTypeNames } from '../bookingTypes';
import type { CalendarItem } from '../entries';

/** A calendar's entry as a block on the hours of its day. */
export type TimedEvent = CalendarItem & {
  start: Dayjs;
  end: Dayjs;
  title: string;
  summary: string;
};

/** An end that isn't after its start is one of the next day. */
const endAfter = (start: Dayjs, end: Dayjs) => {
  if (!end.isValid()) return start;
  return end.isAfter(start) ? end : end.add(1, 'day');
};

export function timedEvent({ event, eventType }: CalendarItem): TimedEvent {
  if (eventType === CalendarEventType.avilableTime) {
    const names = bookingTypeNames(event.translator_available_booking_types).join(', ');
    const start = dayjs(event.available_from);
    return {
      event,
      eventType,
      start,
      end: endAfter(start, dayjs(event.available_until)),
      title: get('AVAILABLE'),
      summary: `${get('BOOKING_TYPES')}: ${names}`,
    };
  }
  if (eventType === CalendarEventType.unavilableTime) {
    // The part of the period on this day: "2026-06-05 10:00:00-23:59:00".
    const [day, times = ''] = String(event.date).split(' ');
    const [start, end = start] = times.split('-').map((time) => dayjs(`${day} ${time}`));
    return {
      event,
      eventType,
      start,
      end: endAfter(start, end),
      title: get('UNAVAILABLE'),
      summary: 'Tid',
    };
  }
  const start = dayjs(event.due);
  return {
    event,
    eventType,
    start,
    end: start.add(Number(event.duration) || 0, 'minute'),
    title: `BOKN. ID: ${event.id} ${event.language_name ?? ''}`,
    summary: 'Tid',
  };
}
