import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { isListedEdition } from '@/core/isListedEdition';
import { deviceLocale } from '@/platform/locale';
import { buildTable, type Table } from './buildTable';
import controls from './controls.json';
import da from './tables/da.json';
import enDefault from './tables/en-default.json';
import en from './tables/en.json';
import ger from './tables/ger.json';
import nor from './tables/nor.json';
import svDefault from './tables/sv-default.json';
import sv from './tables/sv.json';

export type TextParams = Readonly<Record<string, string | number | null | undefined>>;

const isListed = isListedEdition();

/** A table, with the few words that the app's own controls need beside it. */
const tableOf = (texts: Table, language: keyof typeof controls) =>
  buildTable({ ...controls[language], ...texts }, Config, language);

/** A table is large, and few are ever asked for: each is built when it first is. */
const once = (build: () => Table) => {
  let table: Table | undefined;
  return () => (table ??= build());
};

const tables = {
  en: once(() => tableOf(isListed ? en : enDefault, 'en')),
  sv: once(() => tableOf(isListed ? sv : svDefault, 'sv')),
  da: once(() => tableOf(da, 'da')),
  nor: once(() => tableOf(nor, 'nor')),
  ger: once(() => tableOf(ger, 'ger')),
};

/** The texts of this edition, by the language codes that users choose from. */
export const translationTables: Readonly<Record<string, Table>> = Object.defineProperties(
  {},
  Object.fromEntries(
    Object.entries(tables).map(([code, get]) => [code, { get, enumerable: true }]),
  ),
);

/** The fullest table. It answers what the edition's own English table lacks. */
const fullEnglish = isListed ? tables.en : once(() => buildTable(en, Config, 'en'));

/** Keys without a text in most tables, or in all, and the key whose text says the same. */
const standIns: Readonly<Record<string, string>> = {
  CUSTOMER_DID_NOT_NEED_TRANSLATOR: 'CUSTOMER_DID_NOT_NEED_INTERPRETER',
  INPUT_END_TIME_SAME_ERROR: 'INPUT_END_TIME_MORE_THAN_START_TIME',
};

/**
 * The text of a key in the user's language, with `params` in the places that it
 * names. An empty text is a text; a key that no table holds gives one as well.
 */
export function get(key: string, params: TextParams = {}): string {
  try {
    const text = find(key) ?? find(standIns[key]) ?? missing(key);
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

function find(key: string | undefined): string | undefined {
  if (!key) return undefined;
  const language = String(AppStore.getState().user.language);
  const own = translationTables[language] ?? translationTables[language.split('-')[0]];
  return own?.[key] ?? translationTables.en[key] ?? fullEnglish()[key];
}

const reported = new Set<string>();

function missing(key: string): string {
  // Titles may also be fixed texts, which no table knows.
  if (__DEV__ && /^[A-Z][A-Z\d_]+$/.test(key) && !reported.has(key)) {
    reported.add(key);
    console.warn(`No table holds a text for ${key}`);
  }
  return '';
}
