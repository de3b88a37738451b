import { mkdirSync } from 'node:fs';
import { createServer, type AddressInfo } from 'node:net';
import { settings } from '../agency/settings.ts';
import { exportApp } from './exportApp.ts';
import { excessIn } from './firstBundle.ts';
import { run } from './tools.mjs';

type Result = { code: number; output: string };
type Check = () => Promise<Result>;

const freePort = () =>
  new Promise<number>((answer) => {
    const server = createServer().listen(0, '127.0.0.1', () => {
      const { port } = server.address() as AddressInfo;
      server.close(() => answer(port));
    });
  });

/** The browser's bundle leads to a back-end on this port, which the browser tests start. */
const backEndPort = await freePort();

const bundle = (platform: string) => () =>
  exportApp(platform, `dist/${platform}`, {
    settings: settings(`http://127.0.0.1:${backEndPort}/`),
  });

const once = (check: Check): Check => {
  let result: Promise<Result>;
  return () => (result ??= check());
};

const web = once(async () => {
  const built = await bundle('web')();
  const excess = built.code ? '' : excessIn('dist/web');
  return excess ? { code: 1, output: excess } : built;
});

const browser: Check = async () => {
  const built = await web();
  if (built.code) return built;
  return run('node', ['--test', '--test-concurrency=1', 'e2e/**/*.test.ts'], {
    extraEnv: { BACK_END_PORT: String(backEndPort) },
  });
};

const checks: Record<string, Check> = {
  types: () => run('tsc', ['--noEmit', '-p', '.']),
  lint: () => run('oxlint', ['--deny-warnings']),
  format: () => run('oxfmt', ['--check']),
  'back-end': () => run('node', ['--test', 'agency/**/*.test.ts']),
  // One worker waits for what a test left open, several don't: be the same everywhere.
  units: () => run('jest', ['--maxWorkers=50%', '--forceExit']),
  web,
  browser,
  android: bundle('android'),
  ios: bundle('ios'),
};

/** What needs the whole machine waits for what was before it; the rest goes on beside it. */
const lanes = [
  ['types', 'lint', 'format', 'back-end', 'units'],
  ['web', 'browser', 'android', 'ios'],
];
const wanted = process.argv.slice(2);
for (const name of wanted)
  if (!checks[name])
    throw new Error(`No check "${name}"; there are ${Object.keys(checks).join(', ')}`);
mkdirSync('dist', { recursive: true });

const failed: string[] = [];
let passed = 0;
await Promise.all(
  lanes.map(async (lane) => {
    for (const name of lane) {
      if (wanted.length && !wanted.includes(name)) continue;
      const start = Date.now();
      const { code, output } = await checks[name]();
      const seconds = ((Date.now() - start) / 1000).toFixed(0);
      if (code === 0) passed++;
      else failed.push(name);
      console.log(`${code === 0 ? '✓' : '✗'} ${name} (${seconds} s)`);
      if (code !== 0) console.log(output.slice(-20_000));
    }
  }),
);
if (failed.length) console.log(`\nFailed: ${failed.join(', ')}`);
console.log(`\n${passed} passed, ${failed.length} failed`);
process.exit(failed.length ? 1 : 0);
