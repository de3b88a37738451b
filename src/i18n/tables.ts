import da from './tables/da.json' with { type: 'json' };
import enDefault from './tables/en-default.json' with { type: 'json' };
import en from './tables/en.json' with { type: 'json' };
import ger from './tables/ger.json' with { type: 'json' };
import nor from './tables/nor.json' with { type: 'json' };
import svDefault from './tables/sv-default.json' with { type: 'json' };
import sv from './tables/sv.json' with { type: 'json' };
import type { Tables } from './lookUpIn.ts';

export const tables: Tables = {
  en,
  'en-default': enDefault,
  sv,
  'sv-default': svDefault,
  da,
  nor,
  ger,
};

/** A phone has all of them at hand. */
export const hasTexts = (_language: string): boolean => true;

/** Brings what isn't there yet of a language. */
export const fetchTexts = (_language: string): Promise<unknown> | undefined => undefined;
