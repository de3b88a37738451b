import { missingKeys, readEdition } from '../editions/settings.ts';
import { offline, run } from './tools.mjs';

type Options = {
  /** The settings of its edition, where they differ from the environment's. */
  settings?: Record<string, string>;
  options?: string[];
};

/** Leaves out of a page what nobody imports; a phone has all of its bundle at hand. */
export const treeShaking = {
  EXPO_UNSTABLE_TREE_SHAKING: '1',
  EXPO_UNSTABLE_METRO_OPTIMIZE_GRAPH: '1',
};

/** The app for one platform, as users get it. */
export const exportApp = (
  platform: string,
  folder: string,
  { settings = {}, options = [] }: Options = {},
) =>
  run('expo', ['export', '--platform', platform, '--output-dir', folder, ...options], {
    extraEnv: { ...settings, ...offline, ...(platform === 'web' && treeShaking) },
  });

if (import.meta.main) {
  const [platform, folder] = process.argv.slice(2);
  const { code, output } = await exportApp(platform, folder);
  console.log(output);
  const missing = code ? [] : missingKeys(readEdition(process.env.EDITION || 'QMAPP'));
  if (missing.length) console.warn(`Not for users yet: built without ${missing.join(', ')}`);
  process.exit(code);
}
