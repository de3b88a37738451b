import { settings } from '../agency/settings.ts';
import { offline, run } from './tools.mjs';

/** The app for one platform, as users get it; it finds its back-end on a port of this machine. */
export const exportApp = (
  platform: string,
  folder: string,
  { port = 0, options = [] }: { port?: number; options?: string[] } = {},
) =>
  run('expo', ['export', '--platform', platform, '--output-dir', folder, ...options], {
    extraEnv: { ...settings(`http://127.0.0.1:${port}/`), ...offline },
  });
