import { AppStore } from '@/core/appStore';
import { deviceLocale } from '@/platform/locale';
import type sharedTexts from './sharedTexts.json';
import type en from './tables/en.json';
import { texts } from './texts';

type TextParams = Readonly<Record<string, string | number | null | undefined>>;

/**
 * If the key on the left has no text in the user's language, `get` uses the text of the key on the
 * right.
 */
const keyAliases = {
  CUSTOMER_DID_NOT_NEED_TRANSLATOR: 'CUSTOMER_DID_NOT_NEED_INTERPRETER',
  INPUT_END_TIME_SAME_ERROR: 'INPUT_END_TIME_MORE_THAN_START_TIME',
};

export type TextKey = keyof typeof en | keyof (typeof sharedTexts)['en'] | keyof typeof keyAliases;

/** A literal key without a text doesn't compile. Keys of the type `string` aren't checked. */
type KnownKey<Key extends string> = {} extends Record<Key, unknown> ? Key : TextKey;

/**
 * The text of a key in the user's language, with `params` in its placeholders. Unknown keys return
 * an empty text.
 */
export function get<Key extends string>(key: KnownKey<Key>, params: TextParams = {}): string {
  try {
    const text =
      find(key) ?? find(keyAliases[key as keyof typeof keyAliases]) ?? reportMissing(key);
    return text.replace(/\{\{(\w+)\}\}/g, (_, name: string) => String(params[name] ?? ''));
  } catch {
    // The language is unknown until the store exists: return an empty text instead of crashing.
    return '';
  }
}

/** The device's language if it is English or Danish, otherwise Swedish. */
export function getCurrentLanguage(): 'sv' | 'en' | 'da' {
  const language = deviceLocale().split('-')[0];
  return language === 'en' || language === 'da' ? language : 'sv';
}

const find = (key: string | undefined) =>
  key ? texts.lookUp(key, String(AppStore.getState().user.language)) : undefined;

const reportedKeys = new Set<string>();

function reportMissing(key: string): string {
  // Only warn if the text looks like a key: titles can also be fixed texts.
  if (__DEV__ && /^[A-Z][A-Z\d_]+$/.test(key) && !reportedKeys.has(key)) {
    reportedKeys.add(key);
    console.warn(`No table holds a text for ${key}`);
  }
  return '';
}
