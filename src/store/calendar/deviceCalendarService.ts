import { dayjs } from '@/core/dates';
import {
  askCalendarAccess,
  findEvents,
  hasCalendarAccess,
  listCalendars,
  removeEvent,
  saveEvent,
  type EventDetails,
} from '@/platform/calendar';
import { platform } from '@/platform/device';

const primaryCalendar = async () => (await listCalendars()).find(({ isPrimary }) => isPrimary);

/** The one way to the calendar of the device. */
export const DeviceCalendarService = {
  /** Asks the user when they haven't been asked yet. */
  async checkAuthStatus() {
    await askCalendarAccess();
    return hasCalendarAccess();
  },

  /** The events of this year and the next. */
  async getNativeCalendarEvents() {
    const primary = await primaryCalendar();
    return findEvents(
      dayjs().startOf('year').toDate(),
      dayjs().add(1, 'year').endOf('year').toDate(),
      primary && [primary.id],
    );
  },

  /** Creates an event, or changes the one with the details' `id`; without access it does neither. */
  async saveEvent(title: string, details: EventDetails) {
    if (!(await DeviceCalendarService.checkAuthStatus())) return undefined;
    if (platform !== 'android') return saveEvent(title, details);
    const calendars = await listCalendars();
    const calendar = calendars.find(({ isPrimary }) => isPrimary) ?? calendars[0];
    return saveEvent(title, { ...details, calendarId: calendar?.id });
  },

  removeEvent: (id: string) => removeEvent(id),
};
