type Names = {
  months: string[];
  /** Monday first. */
  weekdays: string[];
};

const list = (words: string) => words.split(' ');

/** What the month view calls months and weekdays, by the app's languages. */
const names: Record<string, Names> = {
  en: {
    months: list(
      'January February March April May June July August September October November December',
    ),
    weekdays: list('Mon Tues Wed Thur Fri Sat Sun'),
  },
  sv: {
    months: list(
      'Januari Februari Mars April Maj Juni Juli Augusti September Oktober November December',
    ),
    weekdays: list('mån tis ons tor fre lör sön'),
  },
  da: {
    months: list(
      'Januar Februar Marts April Maj Juni Juli August September Oktober November December',
    ),
    weekdays: list('Man Tir Ons Tor Fre Lør Søn'),
  },
  nor: {
    months: list(
      'Januar Februar Mars April Mai Juni Juli August September Oktober November Desember',
    ),
    weekdays: list('Man Tir Ons Tor Fre Lør Søn'),
  },
  ger: {
    months: list(
      'Januar Februar März April Mai Juni Juli August September Oktober November Dezember',
    ),
    weekdays: list('Mo Di Mi Do Fr Sa So'),
  },
};

export const namesIn = (language: string) => names[language] ?? names.sv;
