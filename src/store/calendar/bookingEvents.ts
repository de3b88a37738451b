import equal from 'fast-deep-equal';
import { bookingCustomer } from '@/core/bookingPeople';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { dayjs, endOf } from '@/core/dates';
import type { DeviceEvent, EventDetails } from '@/platform/calendar';
import { latinDigits } from '@/platform/digits';
import type { Booking } from '../bookings/records';

const MINUTE_MS = 60_000;

type Id = Booking['id'] | string;

const titleOf = (id: Id) => `${Config.APP_NAME} bokning: #${id}`;

/** The id of the event's booking. Undefined if the app hasn't created the event. */
export const bookingIdOf = ({ title }: DeviceEvent): string | undefined => {
  const id = /#(\d+)$/.exec(title ?? '')?.[1];
  return id !== undefined && title === titleOf(id) ? id : undefined;
};

export const findEventOf = (id: Id, events: DeviceEvent[]) =>
  // Also find events from earlier versions of the app: their title is only the booking's id.
  events.find(({ title }) => title === titleOf(id) || title === String(id));

/** Some phones format the start of an event with Arabic or Persian digits: convert them first. */
export const startOf = ({ startDate }: DeviceEvent) => new Date(latinDigits(String(startDate)));

/** When to remind the interpreter of a booking: early enough to travel, but not at night. */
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

/**
 * How many minutes before its start to remind the interpreter of a booking. Null if it needs no
 * reminder.
 */
const reminderOffset = (booking: Booking) => {
  if (booking.status_id !== BookingStatus.assigned) return null;
  // Compare timestamps: the night before the booking can be an hour shorter or longer.
  const start = dayjs(booking.due).toDate().getTime();
  const reminder = reminderTime(booking).toDate().getTime();
  return Math.trunc((start - reminder) / MINUTE_MS);
};

const hasUserChangedAlarms = (event: DeviceEvent, booking: Booking) => {
  const due = dayjs(startOf(event)).format('YYYY-MM-DD HH:mm:ss');
  const offset = reminderOffset({ ...booking, due });
  const offsets = event.alarms?.map(({ relativeOffset }) => relativeOffset);
  return !equal(offsets, offset === null ? [] : [-offset]);
};

/**
 * The arguments of `saveEvent` for a booking. With `event`, they update the booking's existing
 * event.
 */
export const buildEvent = (
  booking: Booking,
  event: DeviceEvent | undefined,
): { title: string; details: EventDetails } => {
  const start = dayjs(booking.due);
  const offset = reminderOffset(booking);
  const keepsAlarms = event && hasUserChangedAlarms(event, booking);
  return {
    title: titleOf(booking.id),
    details: {
      startDate: start.toISOString(),
      endDate: endOf(booking).toISOString(),
      notes: `Customer: ${bookingCustomer(booking)?.name ?? ''}`,
      location: (booking.type === BookingType.physical && booking.address) || '',
      ...(event && { event }),
      ...(!keepsAlarms && { alarms: offset === null ? [] : [{ date: offset }] }),
    },
  };
};
