import { configs } from '../core/constants/app.ts';
import type { Settings } from './buildTable.ts';

export type TableName = 'en' | 'en-default' | 'sv' | 'sv-default' | 'da' | 'nor' | 'ger';

const languages = ['en', 'sv', 'da', 'nor', 'ger'] as const;

/**
 * The tables in which to search for a text, in this order. `code` is the language that the user
 * chose.
 */
export function fallbackTables(settings: Settings, code: string): TableName[] {
  const [languageCode] = code.split('-');
  const language = languages.find((each) => each === languageCode) ?? 'en';
  const hasOwnTexts = configs.some((brand) => brand === settings.ENV);
  if (hasOwnTexts) return language === 'en' ? ['en'] : [language, 'en'];
  // The `-default` tables lack some texts: search for those in the tables `en` and `sv`.
  const english: TableName[] = ['en-default', 'en'];
  if (language === 'en') return english;
  return language === 'sv' ? ['sv-default', 'en-default', 'sv', 'en'] : [language, ...english];
}
