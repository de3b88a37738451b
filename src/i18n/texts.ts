import { Config } from '@/core/config';
import { createLookup } from './createLookup';
import { tables } from './tables';

/** Where texts are looked up. A page has those of its first screen, until more have come. */
export const texts = { lookUp: createLookup(Config, tables) };
