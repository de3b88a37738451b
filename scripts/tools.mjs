// What the scripts share. Plain JavaScript on Node's own modules: it runs before anything is installed.
import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join, resolve } from 'node:path';

const bin = resolve('node_modules/.bin');

/** The project's own Node and tools come first, whatever the machine has. */
export const env = { ...process.env, PATH: `${bin}${delimiter}${process.env.PATH}` };

/** What keeps the app's compiler from asking anybody outside. */
export const offline = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' };

const onPath = (name) =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync);

export function installPackages() {
  const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
  const stamp = 'node_modules/.installed';
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;
  console.log('Installing packages …');
  // What npm has finished (this file says so) is kept: somebody may be working with it. Ruins are not.
  const isWhole = existsSync('node_modules/.package-lock.json');
  // After Ctrl-C npm clears up for a while, and must not meet the next start.
  const wait = () => {};
  process.on('SIGINT', wait);
  const { status } = spawnSync('npm', isWhole ? ['install', '--no-save'] : ['ci'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  process.off('SIGINT', wait);
  if (status !== 0) {
    console.error('The packages could not be installed');
    process.exit(1);
  }
  writeFileSync(stamp, wanted);
}

export const findChromium = () =>
  process.env.CHROMIUM ||
  ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
    .map(onPath)
    .find(Boolean);

/** The browser tests need one; where the system has none, it is asked for one. */
export function installChromium() {
  const found = findChromium();
  if (found) return found;
  console.log('Installing Chromium …');
  const quiet = { stdio: ['ignore', 'ignore', 'inherit'] };
  if (onPath('apt-get') && process.getuid?.() === 0) {
    spawnSync('apt-get', ['update', '-qq'], quiet);
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium'], quiet);
  }
  const installed = findChromium();
  if (!installed)
    throw new Error('No Chromium: put one on PATH, or name it in the environment as CHROMIUM');
  return installed;
}

/** Runs a command to its end and gives its exit code with all that it printed. */
export const run = (command, args, { extraEnv = {}, echo = false } = {}) =>
  new Promise((done) => {
    const child = spawn(command, args, {
      env: { ...env, ...extraEnv },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    for (const stream of [child.stdout, child.stderr])
      stream.on('data', (text) => {
        output += text;
        if (echo) process.stdout.write(text);
      });
    child.on('error', (error) => done({ code: 1, output: output + error }));
    child.on('close', (code) => done({ code: code ?? 1, output }));
  });
