/** Seconds in "HH:mm" or "HH:mm:ss", whose parts may have one digit. */
export const secondsOf = (time: string): number => {
  const [hours, minutes, seconds = 0] = time.split(':').map(Number);
  return (hours * 60 + minutes) * 60 + seconds;
};

export const minutesOf = (time: string): number => secondsOf(time) / 60;

/** A time of day as clocks show it: "08:30" of "08:30:00". */
export const withoutSeconds = (time: string | null | undefined) => time?.slice(0, 5) ?? '';

const twoDigits = (part: string) => part.trim().padStart(2, '0');

/** A length of time whose parts may have one digit, or none, as "HH:mm:ss". */
export const parseSessionTime = (text?: string | null): string => {
  const [hours = '', minutes = '', seconds = ''] = (text ?? '').split(':');
  return [hours, minutes, seconds].map(twoDigits).join(':');
};

/** Minutes as "HH:mm". */
export const clockTime = (minutes: number): string => {
  const whole = Math.round(minutes);
  return [Math.floor(whole / 60), whole % 60].map((part) => twoDigits(String(part))).join(':');
};

/** As the back-end reads a time of day: "HH:mm:ss". */
export const withSeconds = (time: string) => (/^\d{1,2}:\d{2}$/.test(time) ? `${time}:00` : time);

const DAY = 24 * 60;

/** That many minutes later on the clock, past midnight if need be. */
export const addMinutes = (minutes: number, time: string) =>
  clockTime((((minutesOf(time) + minutes) % DAY) + DAY) % DAY);

/**
 * From one time of day to the next such one: an end before the start is on the day after, and none is
 * ever a day away.
 */
export const minutesBetween = (start: string, end: string) =>
  (minutesOf(end) - minutesOf(start) + DAY) % DAY;
