import { Config } from '@/core/config';
import { createLookup } from './createLookup';
import { hasTexts, tables } from './tables';
import { texts } from './texts';

const lookUpLoginText = texts.lookUp;
const lookUpAnyText = createLookup(Config, tables);

// Importing this file adds the texts of all screens. On the web, each language follows when its
// tables are loaded.
texts.lookUp = (key, language) =>
  (hasTexts(language) ? lookUpAnyText : lookUpLoginText)(key, language);
