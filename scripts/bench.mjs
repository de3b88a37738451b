// npm run bench: how long the first screen and long lists take, as ratios, and what the bundle weighs.
import { spawnSync } from 'node:child_process';
import { env, installChromium, installPackages } from './tools.mjs';

installPackages();
env.CHROMIUM = installChromium();
const { status } = spawnSync('node', ['scripts/bench/run.ts'], { env, stdio: 'inherit' });
process.exit(status ?? 1);
