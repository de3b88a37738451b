import { offline, run } from './tools.mjs';
import { spreadBundle } from './spreadBundle.ts';

type Options = {
  /** The settings of its edition, where they differ from the environment's. */
  settings?: Record<string, string>;
  options?: string[];
};

/** The app for one platform, as users get it. */
export async function exportApp(
  platform: string,
  folder: string,
  { settings = {}, options = [] }: Options = {},
) {
  const command = ['export', '--platform', platform, '--output-dir', folder, ...options];
  const result = await run('expo', command, { extraEnv: { ...settings, ...offline } });
  if (platform === 'web' && !result.code) spreadBundle(folder);
  return result;
}

if (import.meta.main) {
  const [platform, folder] = process.argv.slice(2);
  const { code, output } = await exportApp(platform, folder);
  console.log(output);
  process.exit(code);
}
