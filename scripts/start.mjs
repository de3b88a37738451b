// npm start: everything that the app needs to be tried on this machine, in one command.
import { spawn } from 'node:child_process';
import { env, installPackages } from './tools.mjs';

installPackages();
const child = spawn('node', ['scripts/develop.ts'], { env, stdio: 'inherit' });
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
child.on('exit', (code) => process.exit(code ?? 0));
