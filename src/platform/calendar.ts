import * as Calendar from 'expo-calendar';
import { Platform } from 'react-native';

export interface DeviceCalendar {
  id: string;
  /** Where new events go unless told otherwise. */
  isPrimary: boolean;
}

export interface DeviceEvent {
  id: string;
  title: string;
}

export interface EventDetails {
  /** An event that is changed instead of a new one. */
  id?: string;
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
  const events = await Calendar.listEvents(ids, from, to);
  return events.map(({ id, title }) => ({ id, title }));
}

/** Saves an event and answers with its id. Reminders stay as they are when `alarms` is left out. */
export async function saveEvent(title: string, details: EventDetails): Promise<string> {
  const { id, calendarId, alarms, ...fields } = details;
  const event = {
    ...fields,
    title,
    ...(alarms && { alarms: alarms.map(({ date }) => ({ relativeOffset: -date })) }),
  };
  if (id) {
    await (await Calendar.ExpoCalendarEvent.get(id)).update(event);
    return id;
  }
  const calendar = calendarId
    ? await Calendar.ExpoCalendar.get(calendarId)
    : Calendar.getDefaultCalendarSync();
  return (await calendar.createEvent(event)).id;
}

export async function removeEvent(id: string): Promise<void> {
  await (await Calendar.ExpoCalendarEvent.get(id)).delete();
}
