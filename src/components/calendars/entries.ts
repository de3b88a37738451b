import { CalendarEventType } from '@/core/constants';
import { dateText, dayjs, endOf, type Dayjs } from '@/core/dates';
import { handleAccesability } from '@/core/screenReaderTexts';
import { get } from '@/i18n';
import type { ValueOf } from '@/store/bookings/records';
import { isOffer } from '@/store/bookings/rules';
import { shownLanguage } from '@/store/languages/service';
import { bookingTypeNames } from './bookingTypes';

export type CalendarItem = {
  event: Record<string, any>;
  eventType: ValueOf<typeof CalendarEventType>;
};

/** The entries of each day, by "YYYY-MM-DD". */
export type CalendarEntries = Record<string, CalendarItem[]>;

export type CalendarProps<Pressed = CalendarItem> = {
  events: CalendarEntries;
  /** The day at which the calendar opens, "YYYY-MM-DD". */
  date?: string;
  callbackDateChanged?: (day: string) => void;
  callbackSelectedEvent?: (pressed: Pressed) => void;
};

export const DAY_FORMAT = 'YYYY-MM-DD';

/** Offers are in the calendar, too, and must not look like accepted jobs. */
const nameOf = ({ id, language_name, status_id }: CalendarItem['event']) =>
  `${id} ${shownLanguage(language_name)}${isOffer({ status_id }) ? ` (${get('PENDING')})` : ''}`;

/** The texts of a booking or an unavailable time. The `label` is for screen readers. */
export function textsOf({ event, eventType }: CalendarItem) {
  if (eventType === CalendarEventType.unavilableTime) {
    const title = get('UNAVAILABLE');
    return { title, label: handleAccesability(title) };
  }
  const title = `${get('BOK_NR')} ${nameOf(event)}`;
  const due = dateText(event.due, 'HH:mm');
  return {
    title,
    subTitle: eventType === CalendarEventType.booking ? due : undefined,
    label: `${handleAccesability(title)}, ${due}`,
  };
}

/** Returns the label of any entry for screen readers. */
export const labelOf = (item: CalendarItem) =>
  item.eventType === CalendarEventType.avilableTime ? get('AVAILABLE') : textsOf(item).label;

/** An entry with the times and texts for the day view. */
export type TimedEvent = CalendarItem & {
  start: Dayjs;
  end: Dayjs;
  title: string;
  summary: string;
};

/** An event whose end time isn't after its start time ends on the next day. */
const endAfter = (start: Dayjs, end: Dayjs) => {
  if (!end.isValid()) return start;
  return end.isAfter(start) ? end : end.add(1, 'day');
};

export function toTimedEvent({ event, eventType }: CalendarItem): TimedEvent {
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
    // The store has split an unavailable time into one entry for each day, with a `date` such as
    // "2026-06-05 10:00:00-23:59:00".
    const [day, times = ''] = String(event.date).split(' ');
    const [start, end = start] = times.split('-').map((time) => dayjs(`${day} ${time}`));
    return {
      event,
      eventType,
      start,
      end: end.isSame(start) ? end : endAfter(start, end),
      title: get('UNAVAILABLE'),
      summary: 'Tid',
    };
  }
  const start = dayjs(event.due);
  return {
    event,
    eventType,
    start,
    end: endOf(event),
    title: `BOKN. ID: ${nameOf(event)}`,
    summary: 'Tid',
  };
}

/** Entries without a valid date are sorted first. */
const startOf = (item: CalendarItem) => toTimedEvent(item).start.valueOf() || 0;

export const sortByStart = (items: CalendarItem[] = []) =>
  [...items].sort((one, other) => startOf(one) - startOf(other));

export const eventsOn = (day: Dayjs, items: CalendarItem[]) =>
  items.map(toTimedEvent).filter(({ start }) => start.isSame(day, 'day'));
