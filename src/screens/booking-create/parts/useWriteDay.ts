import { useDateLanguage } from '@/components/calendars/period';
import type { Dayjs } from '@/core/dates';

/** Languages that count days with a point: "31. Dez.". */
const ordinal = ['ger', 'da', 'nor'];

/** Writes days as the user reads them: "Thu 31 Dec". */
export const useWriteDay = () => {
  const language = useDateLanguage();
  const short = ordinal.includes(language) ? 'ddd D. MMM' : 'ddd D MMM';
  return (moment: Dayjs, format = short) => moment.locale(language).format(format);
};
