let language = 'sv';
let notify: (language: string) => void = () => {};

/** The language of month names, date formats and week numbers. */
export const setDateLocale = (next: string) => {
  language = next;
  notify(next);
};

/** For `dates.ts`. On the web, it is loaded after the first screen, so it registers itself here. */
export const onDateLocale = (listener: typeof notify) => {
  notify = listener;
  notify(language);
};
