let language = 'sv';
let notify: (language: string) => void = () => {};

/** The language of month names, date formats and the counting of weeks. */
export const setDateLocale = (next: string) => {
  language = next;
  notify(next);
};

/** For what writes dates: a page fetches it only after its first screen. */
export const onDateLocale = (listener: typeof notify) => {
  notify = listener;
  notify(language);
};
