/** The locale of the browser, such as "sv-SE". */
export function deviceLocale(): string {
  return navigator.language;
}
