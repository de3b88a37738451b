import { buildTable, type Settings, type Table } from './buildTable.ts';
import sharedTexts from './sharedTexts.json' with { type: 'json' };
import { fallbackTables, type TableName } from './fallbackTables.ts';

export type LookUp = (key: string, language: string) => string | undefined;

export type Tables = { [Name in TableName]?: Table };

/**
 * Creates the function that returns the texts of a brand. It takes the app's own language codes,
 * such as "ger" for German.
 */
export function createLookup(settings: Settings, tables: Tables): LookUp {
  /** The tables of texts are large: each is only built when it is first used. */
  const built: Tables = {};
  const tableOf = (name: TableName) => {
    if (built[name]) return built[name];
    const texts = tables[name];
    if (!texts) return undefined;
    const language = name.split('-')[0] as keyof typeof sharedTexts;
    return (built[name] = buildTable({ ...sharedTexts[language], ...texts }, settings, language));
  };

  return (key, language) => {
    for (const name of fallbackTables(settings, language)) {
      const text = tableOf(name)?.[key];
      if (text !== undefined) return text;
    }
    return undefined;
  };
}
