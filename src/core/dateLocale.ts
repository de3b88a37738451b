let language = 'sv';
let listener: (language: string) => void = () => {};

/** Sets the language of month names, date formats and week numbers. */
export const setDateLocale = (newLanguage: string) => {
  language = newLanguage;
  listener(newLanguage);
};

/**
 * Calls the listener with the current language, and whenever it changes. Only for `dates.ts`, which
 * isn't imported here because the web app loads it after the first screen.
 */
export const onDateLocale = (newListener: typeof listener) => {
  listener = newListener;
  listener(language);
};
