import { handleAccesability } from '@/core/appHelpers';
import { CalendarEventType } from '@/core/constants';
import { dateText } from '@/core/dates';
import { get } from '@/i18n';

export type CalendarItem = {
  event: Record<string, any>;
  /** What the event is: a value of `CalendarEventType`. */
  eventType: string;
};

/** A calendar's entries by their day, "YYYY-MM-DD". */
export type CalendarEntries = Record<string, CalendarItem[]>;

/** What the month, the week and the day view have in common. */
export type CalendarProps<Pressed = CalendarItem> = {
  events: CalendarEntries;
  /** The day that the view opens on, "YYYY-MM-DD". */
  date?: string;
  callbackDateChanged?: (day: string) => void;
  callbackSelectedEvent?: (pressed: Pressed) => void;
};

export const dayKey = 'YYYY-MM-DD';

/** What the row of a booking or an unavailable period says, to the eye and to screen readers. */
export function wordsOf({ event, eventType }: CalendarItem) {
  if (eventType === CalendarEventType.unavilableTime) {
    const title = get('UNAVAILABLE');
    return { title, label: handleAccesability(title) };
  }
  const title = `${get('BOK_NR')} ${event.id} ${event.language_name ?? ''}`;
  const due = dateText(event.due, 'HH:mm A');
  return {
    title,
    subTitle: eventType === CalendarEventType.booking ? due : undefined,
    label: handleAccesability(title) + due,
  };
}

/** One entry of any kind, in a few words for screen readers. */
export const labelOf = (item: CalendarItem) =>
  item.eventType === CalendarEventType.avilableTime ? get('AVAILABLE') : wordsOf(item).label;
