import { useSelector } from 'react-redux';
import type { RootState } from '@/core/appStore';
import type { Dayjs } from '@/core/dates';

export const useDateLanguage = () =>
  useSelector((state: RootState) => state.user.language.split('-')[0]);

/** These languages put a point after the number of the day: "31. Dez.". */
const languagesWithPoint = ['ger', 'da', 'nor'];

/** Returns a function that formats a day in the user's language: "Thu 31 Dec". */
export const useWriteDay = () => {
  const language = useDateLanguage();
  const shortFormat = languagesWithPoint.includes(language) ? 'ddd D. MMM' : 'ddd D MMM';
  return (moment: Dayjs, format = shortFormat) => moment.locale(language).format(format);
};

type CalendarNames = {
  months: string[];
  /** The weekdays from Monday to Sunday. */
  weekdays: string[];
};

const splitWords = (words: string) => words.split(' ');

const names: Record<string, CalendarNames> = {
  en: {
    months: splitWords(
      'January February March April May June July August September October November December',
    ),
    weekdays: splitWords('Mon Tues Wed Thur Fri Sat Sun'),
  },
  sv: {
    months: splitWords(
      'Januari Februari Mars April Maj Juni Juli Augusti September Oktober November December',
    ),
    weekdays: splitWords('mån tis ons tor fre lör sön'),
  },
  da: {
    months: splitWords(
      'Januar Februar Marts April Maj Juni Juli August September Oktober November December',
    ),
    weekdays: splitWords('Man Tir Ons Tor Fre Lør Søn'),
  },
  nor: {
    months: splitWords(
      'Januar Februar Mars April Mai Juni Juli August September Oktober November Desember',
    ),
    weekdays: splitWords('Man Tir Ons Tor Fre Lør Søn'),
  },
  ger: {
    months: splitWords(
      'Januar Februar März April Mai Juni Juli August September Oktober November Dezember',
    ),
    weekdays: splitWords('Mo Di Mi Do Fr Sa So'),
  },
};

export const namesIn = (language: string) => names[language] ?? names.sv;
