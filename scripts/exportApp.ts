import { existsSync, globSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { chosenEdition, missingForRelease, readEdition } from '../editions/settings.ts';
import { fallbackTables } from '../src/i18n/fallbackTables.ts';
import { offline, run } from './tools.mjs';

// Expo reads settings from `.env.local` during the build, so read them here too.
if (existsSync('.env.local')) process.loadEnvFile('.env.local');

type Options = {
  /** Settings that take precedence over those of the brand and the environment. */
  settings?: Record<string, string>;
  options?: string[];
};

/** Expo options that remove unused exports from the web bundle. */
export const treeShaking = {
  EXPO_UNSTABLE_TREE_SHAKING: '1',
  EXPO_UNSTABLE_METRO_OPTIMIZE_GRAPH: '1',
};

const SCRIPTS = '_expo/static/js/web';

/**
 * Makes Chrome compile all functions of the first two chunks at once, in the background. Most of
 * them run before the first booking is visible, and would otherwise be compiled one by one.
 */
function addCompileHint(folder: string) {
  for (const file of globSync(`${folder}/${SCRIPTS}/{index,mainScreens}-*.js`)) {
    writeFileSync(file, `//# allFunctionsCalledOnLoad\n${readFileSync(file, 'utf8')}`);
    if (!existsSync(`${file}.map`)) continue;
    const map = JSON.parse(readFileSync(`${file}.map`, 'utf8'));
    for (const { offset } of map.sections) offset.line++;
    writeFileSync(`${file}.map`, JSON.stringify(map));
  }
}

/**
 * If a user is signed in, preloads the chunk `mainScreens` and the texts in their language. Without
 * this, these requests would only start after the first chunk has been loaded.
 */
function addPreloads(folder: string, settings: Record<string, string | undefined>) {
  const page = join(folder, 'index.html');
  const built = readdirSync(join(folder, SCRIPTS));
  const fileOf = (name: string) => {
    const chunk = built.find((file) => file.replace(/-[^-]+$/, '') === name);
    if (!chunk) throw new Error(`The web build has no chunk "${name}"`);
    return `/${SCRIPTS}/${chunk}`;
  };
  const files = Object.fromEntries(
    ['en', 'sv', 'da', 'nor', 'ger'].map((language) => [
      language,
      ['mainScreens', ...fallbackTables(settings, language)].map(fileOf),
    ]),
  );
  const script = `<script>
      try {
        if ((localStorage['@VANTOREL:USER_TOKEN'] || '').length > 2) {
          const files = ${JSON.stringify(files)};
          const language = JSON.parse(localStorage['@VANTOREL:USER_LANGUAGE_CHOICE'] || '""');
          for (const file of files[language.split('-')[0]] || files.sv)
            document.head.append(
              Object.assign(document.createElement('link'), { rel: 'preload', as: 'script', fetchPriority: 'low', href: file }),
            );
        }
      } catch {}
    </script>`;
  const html = readFileSync(page, 'utf8')
    .replace('</head>', `${script}</head>`)
    .replaceAll(' defer>', ' defer fetchpriority="high">');
  writeFileSync(page, html);
}

export async function exportApp(
  platform: string,
  folder: string,
  { settings = {}, options = [] }: Options = {},
) {
  const command = ['export', '--platform', platform, '--output-dir', folder, ...options];
  const built = await run('expo', command, {
    extraEnv: { ...settings, ...offline, ...(platform === 'web' && treeShaking) },
  });
  if (platform === 'web' && !built.code) {
    addCompileHint(folder);
    addPreloads(folder, { ...readEdition(chosenEdition()), ...settings });
  }
  return built;
}

if (import.meta.main) {
  const [platform, folder] = process.argv.slice(2);
  const { code, output } = await exportApp(platform, folder);
  console.log(output);
  const missing = code ? [] : missingForRelease(readEdition(chosenEdition()));
  if (missing.length) console.warn(`Not for users yet: built without ${missing.join(', ')}`);
  process.exit(code);
}
