import { dayjs } from '@/core/dates';
import * as calendar from '@/platform/calendar';
import type { DeviceEvent, EventDetails } from '@/platform/calendar';
import { platform } from '@/platform/device';

export const DeviceCalendarService = {
  /** Returns whether the app may use the calendar. Asks users who haven't decided yet. */
  async checkAuthStatus() {
    await calendar.askCalendarAccess();
    return calendar.hasCalendarAccess();
  },

  /**
   * Returns the events of two calendar years, beginning `yearsBack` years ago. Searches all
   * calendars: the user may have changed the default calendar since the last sync.
   */
  async getNativeCalendarEvents(yearsBack = 0) {
    const start = dayjs().startOf('year').subtract(yearsBack, 'years');
    const end = start.add(1, 'year').endOf('year');
    return calendar.findEvents(start.toDate(), end.toDate());
  },

  /** Creates an event, or updates `details.event`. Does nothing without permission. */
  async saveEvent(title: string, details: EventDetails) {
    if (!(await DeviceCalendarService.checkAuthStatus())) return undefined;
    if (platform !== 'android') return calendar.saveEvent(title, details);
    const calendars = await calendar.listCalendars();
    const { id } = calendars.find(({ isPrimary }) => isPrimary) ?? calendars[0] ?? {};
    return calendar.saveEvent(title, { ...details, calendarId: id });
  },

  removeEvent: (event: DeviceEvent) => calendar.removeEvent(event),
};
