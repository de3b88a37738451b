import { Config } from '@/core/config';
import { LanguageNameTable } from './languageNameTable';
import type { Language } from './records';

type Named = { id: number | string; name: string };

/**
 * Numbers that are known to mean the same in every back-end. Another one counts only together with
 * its Swedish name: a customer who reads the wrong language books the wrong interpreter.
 */
const certain = ['1', '15', '26', '40', '72', '293'];

const englishName = ({ id, name }: Named) => {
  const row = LanguageNameTable.find((each) => Number(each.id) === Number.parseInt(`${id}`, 10));
  if (!row) return name;
  const named = certain.includes(row.id)
    ? row
    : LanguageNameTable.find((each) => each.name === name);
  return named?.english ?? name;
};

/** Gives each language the name to show, which is the English one in the edition without Swedish. */
export const withDisplayNames = (languages: Named[]): Language[] =>
  languages.map((record) => {
    const name = Config.ENV === 'PELMARAPP' ? englishName(record) : record.name;
    return { ...record, name, language: name };
  });
