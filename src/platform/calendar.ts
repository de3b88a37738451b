import * as Calendar from 'expo-calendar';
import { Platform } from 'react-native';

export interface DeviceCalendar {
  id: string;
  /** Where new events go unless told otherwise. */
  isPrimary: boolean;
}

/** As it was found. It is known by itself: an iPhone may give it another id at any time. */
export type DeviceEvent = Pick<Calendar.ExpoCalendarEvent, 'id' | 'title' | 'startDate'> &
  Partial<Pick<Calendar.ExpoCalendarEvent, 'alarms'>>;

export interface EventDetails {
  /** One that was found, and is changed instead of a new one. */
  event?: DeviceEvent;
  /** The calendar for a new event; the device's own choice when left out. */
  calendarId?: string;
  /** Start and end are instants in ISO 8601 form. */
  startDate: string;
  endDate: string;
  notes?: string;
  location?: string;
  /** When to remind, in minutes before the start. */
  alarms?: { date: number }[];
}

export async function hasCalendarAccess(): Promise<boolean> {
  return (await Calendar.getCalendarPermissions()).granted;
}

export async function askCalendarAccess(): Promise<boolean> {
  return (await Calendar.requestCalendarPermissions()).granted;
}

export async function listCalendars(): Promise<DeviceCalendar[]> {
  const calendars = await Calendar.getCalendars(Calendar.EntityTypes.EVENT);
  const defaultId = Platform.OS === 'ios' ? Calendar.getDefaultCalendarSync().id : undefined;
  return calendars.map(({ id, isPrimary }) => ({
    id,
    isPrimary: defaultId === undefined ? isPrimary === true : id === defaultId,
  }));
}

/** The events between two instants, in the given calendars or in all. */
export async function findEvents(
  from: Date,
  to: Date,
  calendarIds?: string[],
): Promise<DeviceEvent[]> {
  const ids = calendarIds ?? (await listCalendars()).map(({ id }) => id);
  return Calendar.listEvents(ids, from, to);
}

// What is found comes without the library's own methods, and Android's bare ones ask for more.
const { update, delete: remove } = Calendar.ExpoCalendarEvent.prototype;

/** Saves an event and answers with its id. Reminders stay as they are when `alarms` is left out. */
export async function saveEvent(title: string, details: EventDetails): Promise<string> {
  const { event, calendarId, alarms, ...fields } = details;
  const changes = {
    ...fields,
    title,
    ...(alarms && { alarms: alarms.map(({ date }) => ({ relativeOffset: -date })) }),
  };
  if (event) {
    await update.call(event, changes);
    return event.id;
  }
  const calendar = calendarId
    ? await Calendar.ExpoCalendar.get(calendarId)
    : Calendar.getDefaultCalendarSync();
  return (await calendar.createEvent(changes)).id;
}

export const removeEvent = (event: DeviceEvent): Promise<void> => remove.call(event);
