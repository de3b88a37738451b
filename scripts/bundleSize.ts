import { readFileSync } from 'node:fs';
import { join } from 'node:path';

/** The browser loads these scripts before it shows anything. */
export const initialScripts = (folder: string) =>
  [...readFileSync(join(folder, 'index.html'), 'utf8').matchAll(/<script src="([^"]+)"/g)].map(
    ([, path]) => join(folder, path),
  );

/**
 * Slightly above the current size. Importing one more screen exceeds it by far, as its store module
 * and components are added too.
 */
const MAX_KILOBYTES = 740;

export function checkBundleSize(folder: string): string {
  const bytes = initialScripts(folder).reduce((sum, file) => sum + readFileSync(file).length, 0);
  const kilobytes = Math.round(bytes / 1000);
  if (kilobytes <= MAX_KILOBYTES) return '';
  return (
    `The first bundle of the web app has grown to ${kilobytes} kB (limit: ${MAX_KILOBYTES}). Probably ` +
    'the login imports too much: `npm run bench` lists the largest packages. If all of it is needed, ' +
    'raise the limit in scripts/bundleSize.ts.'
  );
}
