// npm run build: the web app in dist/site, with the settings of EDITION and the environment.
import { spawnSync } from 'node:child_process';
import { installPackages, toolOptions } from './tools.mjs';

installPackages();
const build = ['scripts/exportApp.ts', 'web', 'dist/site'];
const { status } = spawnSync('node', build, { ...toolOptions, stdio: 'inherit' });
process.exit(status ?? 1);
