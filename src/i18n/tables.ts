import da from './tables/da.json' with { type: 'json' };
import enDefault from './tables/en-default.json' with { type: 'json' };
import en from './tables/en.json' with { type: 'json' };
import ger from './tables/ger.json' with { type: 'json' };
import nor from './tables/nor.json' with { type: 'json' };
import svDefault from './tables/sv-default.json' with { type: 'json' };
import sv from './tables/sv.json' with { type: 'json' };
import type { Tables } from './createLookup.ts';

/** The tables of texts, as getters: each table is only loaded when its language is first used. */
export const tables: Tables = {
  get en() {
    return en;
  },
  get 'en-default'() {
    return enDefault;
  },
  get sv() {
    return sv;
  },
  get 'sv-default'() {
    return svDefault;
  },
  get da() {
    return da;
  },
  get nor() {
    return nor;
  },
  get ger() {
    return ger;
  },
};

/**
 * Whether the texts of a language are loaded. Always true on native, where the app includes all
 * languages.
 */
export const hasTexts = (_language: string): boolean => true;

/** Loads the missing tables of a language. Only needed on the web. */
export const fetchTexts = (_language: string): Promise<unknown> | undefined => undefined;
