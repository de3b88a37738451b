import { getLocales } from 'expo-localization';

/** The locale of the device, such as "sv-SE". */
export function deviceLocale(): string {
  return getLocales()[0]?.languageTag ?? '';
}
