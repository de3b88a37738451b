// `npm run bench` compares the loading time of the first screen with that of an empty page, and
// long lists with short ones. It also reports the size of the bundle. Takes about three minutes;
// `--thorough` adds rounds, and the first screen on a slow phone.
import { spawnSync } from 'node:child_process';
import { env, findOrInstallBrowser, installPackages, toolOptions } from './tools.mjs';

installPackages();
env.CHROMIUM = await findOrInstallBrowser();
const { status } = spawnSync('node', ['scripts/bench/run.ts', ...process.argv.slice(2)], {
  ...toolOptions,
  stdio: 'inherit',
});
process.exit(status ?? 1);
