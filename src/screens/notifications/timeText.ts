import { dayjs } from '@/core/dates';

/** When a notification came: by the day as long as it is recent, then by its date. */
export function timeText(created: string): string {
  const moment = dayjs(created);
  if (!moment.isValid()) return '';
  const days = dayjs().startOf('day').diff(moment.startOf('day'), 'day');
  if (days > 2) return moment.format('DD MMM YYYY HH:mm');
  if (days === 2) return moment.format('[last] dddd [at] HH:mm');
  if (days === 1) return moment.format('[Yesterday at] HH:mm');
  if (days === 0) return moment.format('[Today at] HH:mm');
  if (days === -1) return moment.format('[Tomorrow at] HH:mm');
  return moment.format(days >= -6 ? 'dddd [at] HH:mm' : 'L');
}
