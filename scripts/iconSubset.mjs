// The icons that the app shows, cut out of the whole sets: a page would fetch thousands that nobody sees.
import { createHash } from 'node:crypto';
import { existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import subsetFont from 'subset-font';

const SETS = 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons';

/** Every word that the code writes in quotes: an icon's name is one of them, wherever it is chosen. */
const quotedWords = (root) => {
  const words = new Set();
  for (const file of globSync('src/**/*.{ts,tsx}', { cwd: root })) {
    if (/\.test\.|\/testing\/|\/showcase\//.test(file)) continue;
    const code = readFileSync(join(root, file), 'utf8');
    for (const [, word] of code.matchAll(/['"`]([a-z][\w-]*)['"`]/g))
      words.add(word.replace(/^(md|ios)-/, ''));
  }
  return words;
};

/** A name table maps names to characters; the one beside it lists the names of each style. */
const only = (words, table) =>
  Object.fromEntries(
    Object.entries(table)
      .map(([name, entry]) => [
        name,
        Array.isArray(entry) ? entry.filter((each) => words.has(each)) : entry,
      ])
      .filter(([name, entry]) => Array.isArray(entry) || words.has(name)),
  );

/** FontAwesome spreads one table over several fonts. */
const tableOf = (font) => font.replace(/^(FontAwesome\d)_.*/, '$1Free');

/**
 * Writes the fonts and name tables with only these icons, and gives each whole file with its smaller
 * one. What was cut out for the same words before is taken as it is.
 */
export async function iconSubset(root) {
  const sets = join(root, SETS);
  const words = quotedWords(root);
  const key = createHash('sha256')
    .update([...words].sort().join(' '))
    .digest('hex')
    .slice(0, 16);
  const folder = join(root, 'node_modules/.cache/icons', key);
  mkdirSync(folder, { recursive: true });

  const smaller = new Map();
  const characters = {};
  for (const file of globSync('glyphmaps/*.json', { cwd: sets })) {
    const table = only(words, JSON.parse(readFileSync(join(sets, file), 'utf8')));
    characters[basename(file, '.json')] = Object.values(table);
    const path = join(folder, basename(file));
    writeFileSync(path, JSON.stringify(table));
    smaller.set(join(sets, file), path);
  }
  for (const file of globSync('Fonts/*.ttf', { cwd: sets })) {
    const path = join(folder, basename(file));
    smaller.set(join(sets, file), path);
    if (existsSync(path)) continue;
    const text = String.fromCodePoint(...characters[tableOf(basename(file, '.ttf'))]);
    const font = readFileSync(join(sets, file));
    writeFileSync(path, await subsetFont(font, text, { targetFormat: 'truetype' }));
  }
  return smaller;
}
