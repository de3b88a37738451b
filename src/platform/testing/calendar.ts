import { mockDevice, type StoredEvent } from './mockDevice';

// Replaces `expo-calendar` in tests. `mockDevice` contains the calendars and their events.

const { calendar } = mockDevice;

type EventFields = Omit<StoredEvent, 'id' | 'calendarId'>;

export const EntityTypes = { EVENT: 'event' };

export const getCalendarPermissions = async () => ({ granted: calendar.access });
export const requestCalendarPermissions = getCalendarPermissions;

const calendarOf = (id: string) => ({
  id,
  isPrimary: id === calendar.primaryId,
  async createEvent(fields: EventFields) {
    const event = { ...fields, id: `event-${(calendar.saved += 1)}`, calendarId: id };
    calendar.events.push(event);
    return event;
  },
});

export const ExpoCalendar = { get: async (id: string) => calendarOf(id) };
export const getCalendars = async () => calendar.ids.map(calendarOf);
export const getDefaultCalendarSync = () => calendarOf(calendar.primaryId);

/**
 * The app takes these methods from the prototype, and calls them on the plain events from
 * `listEvents`.
 */
export class ExpoCalendarEvent {
  async update(this: StoredEvent, fields: EventFields) {
    if (!calendar.events.includes(this)) throw new Error(`There is no event ${this.id}`);
    // Change the id: iOS can do so when it syncs the calendar.
    Object.assign(this, fields, { id: `event-${(calendar.saved += 1)}` });
  }

  async delete(this: StoredEvent) {
    if (!calendar.events.includes(this)) throw new Error(`There is no event ${this.id}`);
    calendar.events.splice(calendar.events.indexOf(this), 1);
  }
}

export async function listEvents(ids: string[], from: Date, to: Date): Promise<StoredEvent[]> {
  if (!calendar.access) throw new Error('The app has no access to the calendar');
  return calendar.events.filter(
    ({ calendarId, startDate }) =>
      ids.includes(calendarId) && new Date(startDate) >= from && new Date(startDate) <= to,
  );
}
