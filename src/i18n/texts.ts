import { Config } from '@/core/config';
import { createLookup } from './createLookup';
import { tables } from './tables';

/** The current lookup. On the web, it only knows the login texts until `allTexts` is loaded. */
export const texts = { lookUp: createLookup(Config, tables) };
