// npm run build: the app for the browser, in dist/site, with the settings of EDITION and the environment.
import { spawnSync } from 'node:child_process';
import { env, installPackages } from './tools.mjs';

installPackages();
const build = ['scripts/exportApp.ts', 'web', 'dist/site'];
const { status } = spawnSync('node', build, { env, stdio: 'inherit' });
process.exit(status ?? 1);
