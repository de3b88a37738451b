// npm test: all checks in one command. `node scripts/test.mjs types units` runs only the named ones.
import { spawnSync } from 'node:child_process';
import { env, installChromium, installPackages } from './tools.mjs';

installPackages();
const wanted = process.argv.slice(2);
if (!wanted.length || wanted.includes('browser')) env.CHROMIUM = installChromium();
const { status } = spawnSync('node', ['scripts/checks.ts', ...wanted], { env, stdio: 'inherit' });
process.exit(status ?? 1);
