import { Config } from '@/core/config';
import { createLookup } from './createLookup';
import { hasTexts, tables } from './tables';
import { texts } from './texts';

const lookUpLoginText = texts.lookUp;
const lookUpAnyText = createLookup(Config, tables);

// Importing this file makes the texts of all screens available. On the web, only the login has
// texts until the tables of the language are loaded.
texts.lookUp = (key, language) =>
  (hasTexts(language) ? lookUpAnyText : lookUpLoginText)(key, language);
