import { dayjs } from '@/core/dates';
import type { OfferedSlot } from '@/store/bookings/slots';

/** Returns a time slot that begins in this many minutes, and takes one hour. */
export const slotIn = (minutes: number, changes: Partial<OfferedSlot> = {}): OfferedSlot => {
  const start = dayjs().add(minutes, 'minutes');
  const time = 'HH:mm:00';
  return {
    date: start.format('YYYY-MM-DD'),
    start_time: start.format(time),
    end_time: start.add(1, 'hour').format(time),
    can_accept: true,
    ...changes,
  };
};
