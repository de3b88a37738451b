import { buildTable, type Settings, type Table } from './buildTable.ts';
import controls from './componentTexts.json' with { type: 'json' };
import { fallbackTables, type TableName } from './fallbackTables.ts';

/** The text of a key in a language, as far as there is one. */
export type LookUp = (key: string, language: string) => string | undefined;

export type Tables = { [Name in TableName]?: Table };

/** The texts of an edition, by the language codes that users choose from. */
export function createLookup(settings: Settings, tables: Tables): LookUp {
  /** A table is large, and few are ever asked for: each is built when it first is. */
  const built: Tables = {};
  const tableOf = (name: TableName) => {
    if (built[name]) return built[name];
    const texts = tables[name];
    if (!texts) return undefined;
    const language = name.split('-')[0] as keyof typeof controls;
    return (built[name] = buildTable({ ...controls[language], ...texts }, settings, language));
  };

  return (key, language) => {
    for (const name of fallbackTables(settings, language)) {
      const text = tableOf(name)?.[key];
      if (text !== undefined) return text;
    }
    return undefined;
  };
}
