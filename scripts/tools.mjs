// Shared by the scripts. Runs before any package is installed: use only Node's own modules here.
import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join, resolve } from 'node:path';

const bin = resolve('node_modules/.bin');

/**
 * The environment for scripts: the Node version and the tools from node_modules take precedence
 * over those of the machine.
 */
export const env = { ...process.env, PATH: `${bin}${delimiter}${process.env.PATH}` };

/** Environment variables that keep the Expo CLI from making requests and asking questions. */
export const offline = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' };

/**
 * Options for running tools from node_modules. On Windows, they are .cmd files, which need a shell.
 */
export const toolOptions = { env, shell: process.platform === 'win32' };

const findProgram = (name) =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync);

export function installPackages() {
  const lockHash = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
  const hashFile = 'node_modules/.installed';
  if (existsSync(hashFile) && readFileSync(hashFile, 'utf8') === lockHash) return;
  console.log('Installing packages …');
  // npm writes this file at the end of an installation. If it is missing, an installation was
  // interrupted: start over with `npm ci`. Otherwise only update the packages, as they may be in
  // use.
  const isComplete = existsSync('node_modules/.package-lock.json');
  // Don't exit on Ctrl-C until npm has cleaned up. Otherwise, the next start could find a
  // half-finished installation.
  const ignoreSignal = () => {};
  process.on('SIGINT', ignoreSignal);
  const { status } = spawnSync('npm', isComplete ? ['install', '--no-save'] : ['ci'], {
    stdio: 'inherit',
    shell: toolOptions.shell,
  });
  process.off('SIGINT', ignoreSignal);
  if (status !== 0) {
    console.error('The packages could not be installed');
    process.exit(1);
  }
  writeFileSync(hashFile, lockHash);
}

/** Returns the path of an installed Chromium, Chrome or Edge that starts. */
async function findBrowser() {
  const { chromium } = await import('playwright-core');
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
  const paths = names.map(findProgram).filter(Boolean);
  // Playwright looks for Chrome and Edge in their usual folders. The channel "chromium" is the
  // browser that Playwright itself downloads.
  const channels = ['chrome', 'msedge', 'chromium'];
  const candidates = [
    ...paths.map((executablePath) => ({ executablePath })),
    ...channels.map((channel) => ({ channel })),
  ];
  for (const candidate of candidates) {
    // Start the browser to be sure: Ubuntu's `chromium-browser` can be a stub that only says how to
    // install the real one.
    const server = await chromium.launchServer(candidate).catch(() => undefined);
    if (!server) continue;
    const path = server.process().spawnfile;
    await server.close();
    return path;
  }
}

const browserInstallers = [
  function installDebianPackage() {
    if (!findProgram('apt-get') || process.getuid?.() !== 0) return;
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] };
    spawnSync('apt-get', ['update', '-qq'], quiet);
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium'], quiet);
  },
  function downloadChromium() {
    spawnSync('playwright-core', ['install', 'chromium'], { ...toolOptions, stdio: 'inherit' });
  },
];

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

export const run = (command, args, { extraEnv = {} } = {}) =>
  new Promise((finish) => {
    const child = spawn(command, args, {
      ...toolOptions,
      env: { ...env, ...extraEnv },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) {
      stream.on('data', (text) => (output += text));
    }
    child.on('error', (error) => finish({ code: 1, output: output + error }));
    child.on('close', (code) => finish({ code: code ?? 1, output }));
  });
