import { dayjs } from '@/core/dates';

/** The longest time for which an interpreter can be available, in hours. */
export const maxAvailableHours = 24;

/** The shortest: the message to who chooses less names it. */
const minAvailableHours = 0.1;

/** From now until that time of day, today or else tomorrow, as "hours:minutes". */
export function hoursUntil(time: string): string {
  const now = dayjs().startOf('minute');
  const [hour, minute] = time.split(':').map(Number);
  const today = now.hour(hour).minute(minute);
  const until = today.isBefore(now) ? today.add(1, 'day') : today;
  const minutes = until.diff(now, 'minutes');
  return `${Math.floor(minutes / 60)}:${minutes % 60}`;
}

export function isAccepted(duration: string): boolean {
  const [hours, minutes] = duration.split(':').map(Number);
  const length = hours + minutes / 60;
  return length >= minAvailableHours && length <= maxAvailableHours;
}
