// What the app shows of its fonts: a page would fetch thousands of icons that nobody sees, and alphabets
// that none of its languages is written in.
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

const only = (words, table) =>
  Object.fromEntries(Object.entries(table).filter(([name]) => words.has(name)));

/** FontAwesome spreads one table over several fonts. */
const tableOf = (font) => font.replace(/^(FontAwesome\d)_.*/, '$1Free');

const cut = async (font, path, text, targetFormat) => {
  if (!existsSync(path))
    writeFileSync(path, await subsetFont(readFileSync(font), text, { targetFormat }));
};

const cache = (root, content) => {
  const key = createHash('sha256').update(content).digest('hex').slice(0, 16);
  const folder = join(root, 'node_modules/.cache/fonts', key);
  mkdirSync(folder, { recursive: true });
  return folder;
};

/**
 * Writes the icon fonts and their name tables with only the icons that the code names, and gives each
 * whole file with its smaller one. What was cut out for the same words before is taken as it is.
 */
export async function subsetIcons(root) {
  const sets = join(root, SETS);
  const words = quotedWords(root);
  const folder = cache(root, [...words].sort().join(' '));
  const smaller = new Map();
  const characters = {};
  for (const file of globSync('glyphmaps/!(*_meta).json', { cwd: sets })) {
    const table = only(words, JSON.parse(readFileSync(join(sets, file), 'utf8')));
    characters[basename(file, '.json')] = Object.values(table);
    const path = join(folder, basename(file));
    writeFileSync(path, JSON.stringify(table));
    smaller.set(join(sets, file), path);
  }
  for (const file of globSync('Fonts/*.ttf', { cwd: sets })) {
    const path = join(folder, basename(file));
    const text = String.fromCodePoint(...characters[tableOf(basename(file, '.ttf'))]);
    await cut(join(sets, file), path, text, 'truetype');
    smaller.set(join(sets, file), path);
  }
  return smaller;
}

/** Latin letters with all their accents, punctuation, currencies and arrows. */
const LATIN = [
  [0x20, 0x24f],
  [0x1e00, 0x1eff],
  [0x2000, 0x206f],
  [0x20a0, 0x20bf],
  [0x2100, 0x21ff],
];

/** The same for the letters. A browser writes others, as of a name in Greek, in a font of its own. */
export async function subsetLetters(root) {
  const text = LATIN.flatMap(([first, last]) =>
    Array.from({ length: last - first + 1 }, (_, place) => String.fromCodePoint(first + place)),
  ).join('');
  const folder = cache(root, text);
  const smaller = new Map();
  for (const file of globSync('node_modules/@expo-google-fonts/*/*/*.ttf', { cwd: root })) {
    const path = join(folder, basename(file, '.ttf') + '.woff2');
    if (!/_(300Light|400Regular|600SemiBold|700Bold)\.ttf$/.test(file)) continue;
    await cut(join(root, file), path, text, 'woff2');
    smaller.set(join(root, file), path);
  }
  return smaller;
}
