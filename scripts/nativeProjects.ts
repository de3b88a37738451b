import { copyFileSync, globSync, mkdirSync, rmSync, symlinkSync } from 'node:fs';
import { join, parse, resolve } from 'node:path';
import { offline, run } from './tools.mjs';

const FOLDER = 'dist/native';

/** Builds for users have these keys. With them, the plugin for maps changes more files. */
const mapKeys = { GOOGLE_KEY_IOS: 'development', GOOGLE_KEY_ANDROID: 'development' };

/**
 * Expo replaces `ios/` and `android/`, and can change package.json. Generate the projects in a
 * separate folder, so that those of the developer stay as they are.
 */
function createFolder() {
  rmSync(FOLDER, { recursive: true, force: true });
  mkdirSync(FOLDER, { recursive: true });
  for (const file of ['app.config.ts', 'package.json']) copyFileSync(file, join(FOLDER, file));
  for (const name of ['assets', 'editions', 'node_modules', 'src']) {
    symlinkSync(resolve(name), join(FOLDER, name), 'junction');
  }
}

/** Generates the native projects of each brand, until one fails. */
export async function generateNativeProjects() {
  for (const file of globSync('editions/*.env')) {
    const edition = parse(file).name;
    createFolder();
    const { code, output } = await run('expo', ['prebuild', FOLDER, '--no-install'], {
      extraEnv: { ...mapKeys, ...offline, EDITION: edition },
    });
    // When Expo skips a change, it only prints a warning, which starts with "»".
    if (code || output.includes('»')) return { code: 1, output: `${edition}:\n${output}` };
  }
  return { code: 0, output: '' };
}
