// npm start: everything that the app needs to be tried on this machine, in one command.
import { spawn } from 'node:child_process';
import { installPackages, toolOptions } from './tools.mjs';

installPackages();
const child = spawn('node', ['scripts/develop.ts'], { ...toolOptions, stdio: 'inherit' });
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
// Ended by its process id, npm ends only the shell between them, which passes nothing on.
const { ppid } = process;
setInterval(() => process.ppid !== ppid && child.kill(), 500).unref();
child.on('exit', (code) => process.exit(code ?? 0));
