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

/** Options for running the project's tools. On Windows, npm installs them as .cmd files, which only a shell runs. */
export const toolOptions = { env, shell: process.platform === 'win32' };

const findOnPath = (name) =>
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
    shell: toolOptions.shell,
  });
  process.off('SIGINT', wait);
  if (status !== 0) {
    console.error('The packages could not be installed');
    process.exit(1);
  }
  writeFileSync(stamp, wanted);
}

/** The path of an installed Chromium, Chrome or Edge that starts. */
async function findBrowser() {
  const { chromium } = await import('playwright-core');
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
  const candidates = [
    ...names
      .map(findOnPath)
      .filter(Boolean)
      .map((executablePath) => ({ executablePath })),
    // playwright-core knows where Chrome and Edge are installed, and where its own download is ('chromium').
    ...['chrome', 'msedge', 'chromium'].map((channel) => ({ channel })),
  ];
  for (const candidate of candidates) {
    // Being there isn't enough: Ubuntu's `chromium-browser` may only tell how to install the real one.
    const server = await chromium.launchServer(candidate).catch(() => undefined);
    if (!server) continue;
    const path = server.process().spawnfile;
    await server.close();
    return path;
  }
}

const browserInstallers = [
  function installDebianPackage() {
    if (!findOnPath('apt-get') || process.getuid?.() !== 0) return;
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] };
    spawnSync('apt-get', ['update', '-qq'], quiet);
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium'], quiet);
  },
  function downloadChromium() {
    spawnSync('playwright-core', ['install', 'chromium'], { ...toolOptions, stdio: 'inherit' });
  },
];

/** The path of the browser for the browser tests, which is installed if there is none. */
export async function findOrInstallBrowser() {
  const found = process.env.CHROMIUM || (await findBrowser());
  if (found) return found;
  console.log('Installing Chromium …');
  for (const install of browserInstallers) {
    install();
    const installed = await findBrowser();
    if (installed) return installed;
  }
  console.error(
    'No browser for the tests: install Google Chrome, or set CHROMIUM to the path of a Chromium browser.',
  );
  process.exit(1);
}

/** Runs a command to its end and gives its exit code with all that it printed. */
export const run = (command, args, { extraEnv = {}, echo = false } = {}) =>
  new Promise((done) => {
    const child = spawn(command, args, {
      ...toolOptions,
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
