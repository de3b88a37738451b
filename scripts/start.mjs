// npm start: the web app with a development server.
import { spawn } from 'node:child_process';
import { installPackages, toolOptions } from './tools.mjs';

installPackages();
const child = spawn('node', ['scripts/develop.ts'], { ...toolOptions, stdio: 'inherit' });
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
// `kill PID` on npm only ends the shell that npm has started, not this process: stop when the
// parent process has gone.
const { ppid } = process;
setInterval(() => process.ppid !== ppid && child.kill(), 500).unref();
child.on('exit', (code) => process.exit(code ?? 0));
