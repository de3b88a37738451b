import { getLocales } from 'expo-localization';

/** The locale that the device is set to, such as "sv-SE". */
export function deviceLocale(): string {
  return getLocales()[0]?.languageTag ?? '';
}
