import { configs } from '../core/constants/app.ts';
import type { Settings } from './buildTable.ts';

export type TableName = 'en' | 'en-default' | 'sv' | 'sv-default' | 'da' | 'nor' | 'ger';

const languages = ['en', 'sv', 'da', 'nor', 'ger'] as const;

/** The tables in which a text is looked for, one after the other, by the code that a user chose. */
export function fallbackTables(settings: Settings, code: string): TableName[] {
  const [short] = code.split('-');
  const language = languages.find((each) => each === short) ?? 'en';
  if (configs.some((edition) => edition === settings.ENV))
    return language === 'en' ? ['en'] : [language, 'en'];
  // The fuller ones answer what the edition's own lack.
  const english: TableName[] = ['en-default', 'en'];
  if (language === 'en') return english;
  return language === 'sv' ? ['sv-default', 'en-default', 'sv', 'en'] : [language, ...english];
}
