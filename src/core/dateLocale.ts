let language = 'sv';
let tell: (language: string) => void = () => {};

/** The language of month names, date formats and the counting of weeks. */
export const setDateLocale = (next: string) => {
  language = next;
  tell(next);
};

/** For what writes dates: a page fetches it only after its first screen. */
export const onDateLocale = (listener: typeof tell) => {
  tell = listener;
  tell(language);
};
