import { configs } from '../core/constants/app.ts';
import { buildTable, type Settings, type Table } from './buildTable.ts';
import controls from './controls.json' with { type: 'json' };
import da from './tables/da.json' with { type: 'json' };
import enDefault from './tables/en-default.json' with { type: 'json' };
import en from './tables/en.json' with { type: 'json' };
import ger from './tables/ger.json' with { type: 'json' };
import nor from './tables/nor.json' with { type: 'json' };
import svDefault from './tables/sv-default.json' with { type: 'json' };
import sv from './tables/sv.json' with { type: 'json' };

/** The text of a key in a language, as far as there is one. */
export type LookUp = (key: string, language: string) => string | undefined;

/** A table is large, and few are ever asked for: each is built when it first is. */
const once = (build: () => Table) => {
  let table: Table | undefined;
  return () => (table ??= build());
};

/** The texts of an edition, by the language codes that users choose from. */
export function lookUpIn(settings: Settings): LookUp {
  const isListed = configs.some((edition) => edition === settings.ENV);

  /** A table, with the words of the app's own controls. */
  const tableOf = (texts: Table, language: keyof typeof controls) =>
    once(() => buildTable({ ...controls[language], ...texts }, settings, language));

  const tables: Readonly<Record<string, () => Table>> = {
    en: tableOf(isListed ? en : enDefault, 'en'),
    sv: tableOf(isListed ? sv : svDefault, 'sv'),
    da: tableOf(da, 'da'),
    nor: tableOf(nor, 'nor'),
    ger: tableOf(ger, 'ger'),
  };
  /** The fullest tables. They answer what the edition's own ones lack. */
  const fullEnglish = isListed ? tables.en : once(() => buildTable(en, settings, 'en'));
  const fullSwedish = isListed ? tables.sv : once(() => buildTable(sv, settings, 'sv'));

  return (key, language) => {
    const own = tables[language] ?? tables[language.split('-')[0]];
    const text = own?.()[key] ?? (own === tables.sv ? fullSwedish()[key] : undefined);
    return text ?? tables.en()[key] ?? fullEnglish()[key];
  };
}
