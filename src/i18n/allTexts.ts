import { Config } from '@/core/config';
import { lookUpIn } from './lookUpIn';
import { texts } from './texts';

// Whoever imports this has every text at hand, in a page as well.
texts.lookUp = lookUpIn(Config);
