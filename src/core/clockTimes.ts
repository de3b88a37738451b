/** Seconds since midnight of "HH:mm" or "HH:mm:ss". Single digits are allowed. */
export const secondsOf = (time: string): number => {
  const [hours, minutes, seconds = 0] = time.split(':').map(Number);
  return (hours * 60 + minutes) * 60 + seconds;
};

export const minutesOf = (time: string): number => secondsOf(time) / 60;

export const withoutSeconds = (time: string | null | undefined) => time?.slice(0, 5) ?? '';

const twoDigits = (part: string) => part.trim().padStart(2, '0');

/** Returns a duration as "HH:mm:ss". In `text`, parts can be missing or have only one digit. */
export const parseSessionTime = (text?: string | null): string => {
  const [hours = '', minutes = '', seconds = ''] = (text ?? '').split(':');
  return [hours, minutes, seconds].map(twoDigits).join(':');
};

/** Minutes as "HH:mm". */
export const clockTime = (minutes: number): string => {
  const whole = Math.round(minutes);
  return [Math.floor(whole / 60), whole % 60].map((part) => twoDigits(String(part))).join(':');
};

/** The server expects times of day as "HH:mm:ss". */
export const withSeconds = (time: string) => (/^\d{1,2}:\d{2}$/.test(time) ? `${time}:00` : time);

const DAY = 24 * 60;

export const addMinutes = (minutes: number, time: string) =>
  clockTime((((minutesOf(time) + minutes) % DAY) + DAY) % DAY);

/** Minutes from `start` to `end`. If `end` is earlier, it is on the next day. */
export const minutesBetween = (start: string, end: string) =>
  (minutesOf(end) - minutesOf(start) + DAY) % DAY;
