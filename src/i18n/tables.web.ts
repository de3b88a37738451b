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

export const tables: Tables = {};

const fetchTable = async (name: TableName) => {
  tables[name] = (await loadWithRetry(files[name])).default;
};

type Native = typeof import('./tables');

const missingTables = (language: string) =>
  fallbackTables(Config, language).filter((name) => !tables[name]);

export const hasTexts: Native['hasTexts'] = (language) => !missingTables(language).length;

export const fetchTexts: Native['fetchTexts'] = (language) =>
  hasTexts(language) ? undefined : Promise.all(missingTables(language).map(fetchTable));
