import { readFileSync } from 'node:fs';
import { join } from 'node:path';

/** The files that a built page asks for before it draws anything. */
export const initialScripts = (folder: string) =>
  [...readFileSync(join(folder, 'index.html'), 'utf8').matchAll(/<script src="([^"]+)"/g)].map(
    ([, path]) => join(folder, path),
  );

/** A little more than it is. A screen that slips in brings far more: its store module and the kit. */
const MOST_KILOBYTES = 740;

/** Everybody waits for the first bundle at the login: says so when more than that needs is in it. */
export function checkBundleSize(folder: string): string {
  const bytes = initialScripts(folder).reduce((sum, file) => sum + readFileSync(file).length, 0);
  const kilobytes = Math.round(bytes / 1000);
  if (kilobytes <= MOST_KILOBYTES) return '';
  return (
    `The first bundle of the page has grown to ${kilobytes} kB, over ${MOST_KILOBYTES}. Something that ` +
    'the login imports leads to more than it needs; `npm run bench` lists what weighs most. What it ' +
    'does need may raise the number in scripts/bundleSize.ts.'
  );
}
