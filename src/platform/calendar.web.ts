import type { DeviceCalendar, DeviceEvent, EventDetails } from './calendar';

/** A page can't reach the device's calendar, so nobody can grant access to it. */
const unreachable = () => Promise.reject(new Error('A browser has no access to the calendar'));

export async function hasCalendarAccess(): Promise<boolean> {
  return false;
}

export async function askCalendarAccess(): Promise<boolean> {
  return false;
}

export function listCalendars(): Promise<DeviceCalendar[]> {
  return unreachable();
}

export function findEvents(_from: Date, _to: Date, _ids?: string[]): Promise<DeviceEvent[]> {
  return unreachable();
}

export function saveEvent(_title: string, _details: EventDetails): Promise<string> {
  return unreachable();
}

export function removeEvent(_event: DeviceEvent): Promise<void> {
  return unreachable();
}
