/** The locale that the browser is set to, such as "sv-SE". */
export function deviceLocale(): string {
  return navigator.language;
}
