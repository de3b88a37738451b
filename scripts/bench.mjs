// npm run bench: loading times of the first screen and of long lists, as ratios, and the size of
// the bundle. Takes about three minutes; `--thorough` adds rounds, and the first screen on a slow
// phone.
import { spawnSync } from 'node:child_process';
import { env, findOrInstallBrowser, installPackages, toolOptions } from './tools.mjs';

installPackages();
env.CHROMIUM = await findOrInstallBrowser();
const { status } = spawnSync('node', ['scripts/bench/run.ts', ...process.argv.slice(2)], {
  ...toolOptions,
  stdio: 'inherit',
});
process.exit(status ?? 1);
