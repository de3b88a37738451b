import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { bookingCustomer } from '@/core/sharedHelpers';
import type { DeviceEvent, EventDetails } from '@/platform/calendar';
import type { Booking } from '../bookings/records';

const titleOf = (id: Booking['id'] | string) => `${Config.APP_NAME} bokning: #${id}`;

/** Whether an event is a copy that the app has made, and may take away. */
export const isCopy = ({ title }: DeviceEvent) => {
  const id = /#(\d+)$/.exec(title ?? '')?.[1];
  return id !== undefined && title === titleOf(id);
};

/** The copy of a booking among the device's events; earlier versions named it by the number alone. */
export const copyOf = (id: Booking['id'] | string, events: DeviceEvent[]) =>
  events.find(({ title }) => title === titleOf(id) || title === String(id));

/** When an interpreter wants to be reminded: in time to travel, but not in the night. */
export const reminderTime = ({ due, created_at }: Booking) => {
  const start = dayjs(due);
  if (created_at && start.isSame(created_at, 'day')) {
    const isSoon = !start.isAfter(dayjs(created_at).add(2, 'hours'));
    return start.subtract(isSoon ? 1 : 2, 'hours');
  }
  const clock = start.format('HH:mm');
  const at = (hour: number, minute: number) => start.startOf('day').hour(hour).minute(minute);
  if (clock < '12:00') return at(19, 30).subtract(1, 'day');
  return clock <= '13:00' ? at(7, 20) : at(9, 0);
};

/** In minutes before the start, so that it moves along with the booking. */
const alarmsOf = (booking: Booking) =>
  booking.status_id === BookingStatus.assigned
    ? [{ date: dayjs(booking.due).diff(reminderTime(booking), 'minute') }]
    : [];

/** A booking as an event of the device's calendar, which replaces its earlier copy. */
export const deviceEventOf = (
  booking: Booking,
  events: DeviceEvent[],
): { title: string; details: EventDetails } => {
  const start = dayjs(booking.due);
  const copy = copyOf(booking.id, events);
  const details = {
    startDate: start.toISOString(),
    endDate: start.add(booking.duration ?? 0, 'minutes').toISOString(),
    notes: `Customer: ${bookingCustomer(booking)?.name ?? ''}`,
    location: (booking.type === BookingType.physical && booking.address) || '',
  };
  return {
    title: titleOf(booking.id),
    // A copy keeps its reminders: the user may have changed them.
    details: copy ? { ...details, id: copy.id } : { ...details, alarms: alarmsOf(booking) },
  };
};
