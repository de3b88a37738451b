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

export function timedEvent({ event, eventType }: CalendarItem): TimedEvent {
  if (eventType === CalendarEventType.avilableTime) {
    const names = bookingTypeNames(event.translator_available_booking_types).join(', ');
    return {
      event,
      eventType,
      start: dayjs(event.available_from),
      end: dayjs(event.available_until),
      title: get('AVAILABLE'),
      summary: `${get('BOOKING_TYPES')}: ${names}`,
    };
  }
  if (eventType === CalendarEventType.unavilableTime) {
    // The part of the period on this day: "2026-06-05 10:00:00-23:59:00".
    const [day, times] = event.date.split(' ');
    const [start, end] = times.split('-').map((time: string) => dayjs(`${day} ${time}`));
    return { event, eventType, start, end, title: get('UNAVAILABLE'), summary: 'Tid' };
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
