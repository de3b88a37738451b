import { Config } from '@/core/config';
import type { Tables } from './lookUpIn';
import { searched, type TableName } from './searched';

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

/** How long a page that has lost its connection waits before it asks again. */
const RETRY_DELAY = 2000;

async function fetchTable(name: TableName): Promise<void> {
  try {
    tables[name] = (await files[name]()).default;
  } catch {
    await new Promise((next) => setTimeout(next, RETRY_DELAY));
    await fetchTable(name);
  }
}

type Twin = typeof import('./tables');

const missing = (language: string) => searched(Config, language).filter((name) => !tables[name]);

export const hasTexts: Twin['hasTexts'] = (language) => !missing(language).length;

/** A page fetches only the languages that somebody reads. */
export const fetchTexts: Twin['fetchTexts'] = (language) =>
  hasTexts(language) ? undefined : Promise.all(missing(language).map(fetchTable));
