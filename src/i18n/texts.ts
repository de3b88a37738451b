import { Config } from '@/core/config';
import { lookUpIn } from './lookUpIn';
import { tables } from './tables';

/** Where texts are looked up. A page has those of its first screen, until more have come. */
export const texts = { lookUp: lookUpIn(Config, tables) };
