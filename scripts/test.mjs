// npm test: all checks in one command. `node scripts/test.mjs types units` runs only the named ones.
import { spawnSync } from 'node:child_process';
import { env, findOrInstallBrowser, installPackages, toolOptions } from './tools.mjs';

installPackages();
const wanted = process.argv.slice(2);
if (!wanted.length || wanted.includes('browser')) env.CHROMIUM = await findOrInstallBrowser();
const { status } = spawnSync('node', ['scripts/checks.ts', ...wanted], {
  ...toolOptions,
  stdio: 'inherit',
});
process.exit(status ?? 1);
