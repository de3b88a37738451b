import { Config } from '@/core/config';
import { createLookup } from './createLookup';
import { hasTexts, tables } from './tables';
import { texts } from './texts';

const first = texts.lookUp;
const all = createLookup(Config, tables);

// Whoever imports this speaks all languages; in a page, each as soon as its texts have come.
texts.lookUp = (key, language) => (hasTexts(language) ? all : first)(key, language);
