// Makes smaller copies of the fonts for production builds, with only the icons and alphabets that
// the app uses.
import { createHash } from 'node:crypto';
import { existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import subsetFont from 'subset-font';

const SETS = 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons';

/**
 * Returns every quoted word in the code. They include the names of all icons, even of those that
 * are chosen at run time.
 */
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

const pickWords = (words, table) =>
  Object.fromEntries(Object.entries(table).filter(([name]) => words.has(name)));

/** The name of a font's glyph map. All fonts of one FontAwesome version share a map. */
const tableOf = (font) => font.replace(/^(FontAwesome\d)_.*/, '$1Free');

const writeSubset = async (font, path, text, targetFormat) => {
  if (!existsSync(path))
    writeFileSync(path, await subsetFont(readFileSync(font), text, { targetFormat }));
};

const cacheFolder = (root, content) => {
  const key = createHash('sha256').update(content).digest('hex').slice(0, 16);
  const folder = join(root, 'node_modules/.cache/fonts', key);
  mkdirSync(folder, { recursive: true });
  return folder;
};

/**
 * Returns a map from each icon font and glyph map to a copy with only the icons whose names occur
 * in the code. The copies are cached until the words in the code change.
 */
export async function subsetIcons(root) {
  const sets = join(root, SETS);
  const words = quotedWords(root);
  const folder = cacheFolder(root, [...words].sort().join(' '));
  const subsets = new Map();
  const characters = {};
  for (const file of globSync('glyphmaps/!(*_meta).json', { cwd: sets })) {
    const table = pickWords(words, JSON.parse(readFileSync(join(sets, file), 'utf8')));
    characters[basename(file, '.json')] = Object.values(table);
    const path = join(folder, basename(file));
    writeFileSync(path, JSON.stringify(table));
    subsets.set(join(sets, file), path);
  }
  for (const file of globSync('Fonts/*.ttf', { cwd: sets })) {
    const path = join(folder, basename(file));
    const text = String.fromCodePoint(...characters[tableOf(basename(file, '.ttf'))]);
    await writeSubset(join(sets, file), path, text, 'truetype');
    subsets.set(join(sets, file), path);
  }
  return subsets;
}

/** Unicode ranges of Latin letters with all accents, punctuation, currencies and arrows. */
const LATIN = [
  [0x20, 0x24f],
  [0x1e00, 0x1eff],
  [0x2000, 0x206f],
  [0x20a0, 0x20bf],
  [0x2100, 0x21ff],
];

/**
 * Returns a map from each text font to a copy with Latin letters only. Browsers show other
 * alphabets, such as Greek names, in a system font.
 */
export async function subsetLetters(root) {
  const text = LATIN.flatMap(([first, last]) =>
    Array.from({ length: last - first + 1 }, (_, place) => String.fromCodePoint(first + place)),
  ).join('');
  const folder = cacheFolder(root, text);
  const subsets = new Map();
  for (const file of globSync('node_modules/@expo-google-fonts/*/*/*.ttf', { cwd: root })) {
    const path = join(folder, basename(file, '.ttf') + '.woff2');
    if (!/_(300Light|400Regular|600SemiBold|700Bold)\.ttf$/.test(file)) continue;
    await writeSubset(join(root, file), path, text, 'woff2');
    subsets.set(join(root, file), path);
  }
  return subsets;
}
