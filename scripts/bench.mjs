// npm run bench: how long the first screen and long lists take, as ratios, and what the bundle weighs.
// Some three minutes; with --thorough, more rounds of each, and the first screen on a slow phone.
import { spawnSync } from 'node:child_process';
import { env, findOrInstallBrowser, installPackages, toolOptions } from './tools.mjs';

installPackages();
env.CHROMIUM = await findOrInstallBrowser();
const { status } = spawnSync('node', ['scripts/bench/run.ts', ...process.argv.slice(2)], {
  ...toolOptions,
  stdio: 'inherit',
});
process.exit(status ?? 1);
