const twoDigits = (part: string) => part.trim().padStart(2, '0');

/** A length of time whose parts may have one digit, or none, as "HH:mm:ss". */
export const parseSessionTime = (text?: string | null): string => {
  const [hours = '', minutes = '', seconds = ''] = (text ?? '').split(':');
  return [hours, minutes, seconds].map(twoDigits).join(':');
};

/** A picked "HH:mm" begins with its full minute. */
export const withSeconds = (time: string) => (time.split(':').length === 2 ? `${time}:00` : time);
