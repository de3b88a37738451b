export function deviceLocale(): string {
  return navigator.language;
}
