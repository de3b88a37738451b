/*
 * Gives browsers the calendar functions without a calendar behind them. The two access functions
 * resolve to false and the others reject, so callers must check access first or handle the
 * rejection.
 */
import type { DeviceCalendar, DeviceEvent, EventDetails } from './calendar';

const rejectAccess = () => Promise.reject(new Error('A browser has no access to the calendar'));

export async function hasCalendarAccess(): Promise<boolean> {
  return false;
}

export async function askCalendarAccess(): Promise<boolean> {
  return false;
}

export function listCalendars(): Promise<DeviceCalendar[]> {
  return rejectAccess();
}

export function findEvents(_from: Date, _to: Date): Promise<DeviceEvent[]> {
  return rejectAccess();
}

export function saveEvent(_title: string, _details: EventDetails): Promise<string> {
  return rejectAccess();
}

export function removeEvent(_event: DeviceEvent): Promise<void> {
  return rejectAccess();
}
