import { Config } from '@/core/config';
import { createLookup } from './createLookup';
import { hasTexts, tables } from './tables';
import { texts } from './texts';

const lookUpLoginText = texts.lookUp;
const lookUpAnyText = createLookup(Config, tables);

// Importing this file adds the texts of all screens. On the web, only the texts of the login are
// available until the tables of a language have loaded.
texts.lookUp = (key, language) =>
  (hasTexts(language) ? lookUpAnyText : lookUpLoginText)(key, language);
