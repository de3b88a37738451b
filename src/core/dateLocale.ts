let language = 'sv';
let notify: (language: string) => void = () => {};

/** Sets the language of month names, date formats and week numbers. */
export const setDateLocale = (next: string) => {
  language = next;
  notify(next);
};

/**
 * Sets the listener for changes of this language. `dates.ts` sets it and isn't imported here, as
 * the web app loads it only after the first screen.
 */
export const onDateLocale = (listener: typeof notify) => {
  notify = listener;
  notify(language);
};
