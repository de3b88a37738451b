import { Config } from '@/core/config';
import { lookUpIn } from './lookUpIn';

/** Where texts are looked up. A page has those of its first screen, until all of them have come. */
export const texts = { lookUp: lookUpIn(Config) };
