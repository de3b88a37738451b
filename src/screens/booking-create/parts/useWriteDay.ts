import { useLanguage } from '@/components/calendars/useLanguage';
import type { Dayjs } from '@/core/dates';

/** Writes days as the user reads them: "Thu 31 Dec". */
export const useWriteDay = () => {
  const language = useLanguage();
  return (moment: Dayjs, format = 'ddd D MMM') => moment.locale(language).format(format);
};
