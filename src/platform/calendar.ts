import * as Calendar from 'expo-calendar';
import { Platform } from 'react-native';

export interface DeviceCalendar {
  id: string;
  isPrimary: boolean;
}

/**
 * An event in the device's calendar. Keep the object instead of its id, which can change on iOS.
 */
export type DeviceEvent = Pick<Calendar.ExpoCalendarEvent, 'id' | 'title' | 'startDate'> &
  Partial<Pick<Calendar.ExpoCalendarEvent, 'alarms'>>;

export interface EventDetails {
  /** The event to change. Without it, a new event is created. */
  event?: DeviceEvent;
  /** The calendar for a new event. By default, the primary calendar of the device. */
  calendarId?: string;
  /** Start and end in ISO 8601. */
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

export async function findEvents(from: Date, to: Date): Promise<DeviceEvent[]> {
  const ids = (await listCalendars()).map(({ id }) => id);
  return Calendar.listEvents(ids, from, to);
}

// On Android, the native `update` and `delete` of the events from `listEvents` need more arguments:
// use the methods of Expo's class instead.
const { update, delete: remove } = Calendar.ExpoCalendarEvent.prototype;

/** Saves an event and returns its id. Without `alarms`, the event keeps its reminders. */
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
