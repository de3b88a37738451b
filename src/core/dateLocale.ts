let language = 'sv';
let notify: (language: string) => void = () => {};

/** The language of month names, date formats and week numbers. */
export const setDateLocale = (next: string) => {
  language = next;
  notify(next);
};

/**
 * `dates.ts` passes its listener here. On the web, that module is loaded only after the first
 * screen.
 */
export const onDateLocale = (listener: typeof notify) => {
  notify = listener;
  notify(language);
};
