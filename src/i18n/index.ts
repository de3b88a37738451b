import { AppStore } from '@/core/appStore';
import { deviceLocale } from '@/platform/locale';
import type controls from './componentTexts.json';
import type en from './tables/en.json';
import { texts } from './texts';

type TextParams = Readonly<Record<string, string | number | null | undefined>>;

/** Keys without a text in most tables, or in all, and the key whose text says the same. */
const keyAliases = {
  CUSTOMER_DID_NOT_NEED_TRANSLATOR: 'CUSTOMER_DID_NOT_NEED_INTERPRETER',
  INPUT_END_TIME_SAME_ERROR: 'INPUT_END_TIME_MORE_THAN_START_TIME',
};

export type TextKey = keyof typeof en | keyof (typeof controls)['en'] | keyof typeof keyAliases;

/** A key that is written out has a text, or it doesn't compile; what is put together can't be asked. */
type Known<Key extends string> = {} extends Record<Key, unknown> ? Key : TextKey;

/**
 * The text of a key in the user's language, with `params` in the places that it
 * names. An empty text is a text; a key that no table holds gives one as well.
 */
export function get<Key extends string>(key: Known<Key>, params: TextParams = {}): string {
  try {
    const text = find(key) ?? find(keyAliases[key as keyof typeof keyAliases]) ?? missing(key);
    return text.replace(/\{\{(\w+)\}\}/g, (_, name: string) => String(params[name] ?? ''));
  } catch {
    // Before the store is there nobody can say the language, and no text is worth a crash.
    return '';
  }
}

/** The device's language where it can be the first one shown; Swedish otherwise. */
export function getCurrentLanguage(): 'sv' | 'en' | 'da' {
  const language = deviceLocale().split('-')[0];
  return language === 'en' || language === 'da' ? language : 'sv';
}

const find = (key: string | undefined) =>
  key ? texts.lookUp(key, String(AppStore.getState().user.language)) : undefined;

const reported = new Set<string>();

function missing(key: string): string {
  // Titles may also be fixed texts, which no table knows.
  if (__DEV__ && /^[A-Z][A-Z\d_]+$/.test(key) && !reported.has(key)) {
    reported.add(key);
    console.warn(`No table holds a text for ${key}`);
  }
  return '';
}
