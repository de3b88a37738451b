import { Config } from '@/core/config';
import { createLookup } from './createLookup';
import { tables } from './tables';

/**
 * Looks up translated texts. On the web, only the texts of the login screen are available until
 * `allTexts` is loaded.
 */
export const texts = { lookUp: createLookup(Config, tables) };
