import { Config } from '@/core/config';
import { loadWithRetry } from '@/platform/loadWithRetry.web';
import type { Tables } from './createLookup';
import { fallbackTables, type TableName } from './fallbackTables';

const files: Record<TableName, () => Promise<{ default: Record<string, string> }>> = {
  en: () => import('./tables/en.json'),
  'en-default': () => import('./tables/en-default.json'),
  sv: () => import('./tables/sv.json'),
  'sv-default': () => import('./tables/sv-default.json'),
  da: () => import('./tables/da.json'),
  nor: () => import('./tables/nor.json'),
  ger: () => import('./tables/ger.json'),
};

/** Those that have come. */
export const tables: Tables = {};

const fetchTable = async (name: TableName) => {
  tables[name] = (await loadWithRetry(files[name])).default;
};

type Twin = typeof import('./tables');

const missing = (language: string) =>
  fallbackTables(Config, language).filter((name) => !tables[name]);

export const hasTexts: Twin['hasTexts'] = (language) => !missing(language).length;

/** A page fetches only the languages that somebody reads. */
export const fetchTexts: Twin['fetchTexts'] = (language) =>
  hasTexts(language) ? undefined : Promise.all(missing(language).map(fetchTable));
