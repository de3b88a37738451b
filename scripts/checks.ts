import { globSync, mkdirSync, readFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { appSettingsFor } from '../dev-server/settings.ts';
import { BACK_END } from '../e2e/serve.ts';
import { exportApp } from './exportApp.ts';
import { checkBundleSize } from './bundleSize.ts';
import { run } from './tools.mjs';

type Result = { code: number; output: string };
type Check = () => Promise<Result>;

const bundle = (platform: string) => () =>
  exportApp(platform, `dist/${platform}`, { settings: appSettingsFor(BACK_END) });

/** Each has a back-end of its own; together with the units they leave nobody without a processor. */
const BROWSERS = Math.max(1, Math.floor(availableParallelism() / 2));

const once = (check: Check): Check => {
  let result: Promise<Result>;
  return () => (result ??= check());
};

/** An iPhone that stops at iOS 15 runs nothing of a file in which a regular expression looks behind. */
const lookingBehindIn = (folder: string) =>
  globSync(`${folder}/**/*.js`)
    .filter((file) => /\(\?<[=!]/.test(readFileSync(file, 'utf8')))
    .map(
      (file) => `${file} has a regular expression with (?<= or (?<!, which old iPhones can't read`,
    )
    .join('\n');

const web = once(async () => {
  const built = await bundle('web')();
  const fault = built.code ? '' : checkBundleSize('dist/web') || lookingBehindIn('dist/web');
  return fault ? { code: 1, output: fault } : built;
});

const browser: Check = async () => {
  const built = await web();
  if (built.code) return built;
  // Where nobody gets in, all others would wait for it in vain, for minutes.
  const signIn = await run('node', ['--test', 'e2e/signIn.test.ts']);
  if (signIn.code) return signIn;
  return run('node', ['--test', `--test-concurrency=${BROWSERS}`, 'e2e/**/*.test.ts']);
};

const checks: Record<string, Check> = {
  types: () => run('tsc', ['--noEmit', '-p', '.']),
  lint: () => run('oxlint', ['--deny-warnings']),
  format: () => run('oxfmt', ['--check']),
  'back-end': () => run('node', ['--test', 'dev-server/**/*.test.ts']),
  // One worker waits for what a test left open, several don't: be the same everywhere.
  units: () => run('jest', ['--maxWorkers=50%', '--forceExit']),
  web,
  browser,
  android: bundle('android'),
  ios: bundle('ios'),
};

/** Each lane goes on by itself: people in browsers mostly wait, and leave room for the phones' bundles. */
const lanes = [
  ['types', 'lint', 'format', 'back-end', 'units', 'android', 'ios'],
  ['web', 'browser'],
];
const wanted = process.argv.slice(2);
for (const name of wanted)
  if (!checks[name])
    throw new Error(`No check "${name}"; there are ${Object.keys(checks).join(', ')}`);
mkdirSync('dist', { recursive: true });

/** The end of a long log, and the names of what failed, which may stand before that. */
const inShort = (output: string) => {
  const names = output.match(/^\s*(●|✖|not ok|FAIL) (?!Console$).+/gm) ?? [];
  return [output.slice(-20_000), ...new Set(names.map((name) => name.trim()))].join('\n');
};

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
      if (code !== 0) console.log(inShort(output));
    }
  }),
);
if (failed.length) console.log(`\nFailed: ${failed.join(', ')}`);
console.log(`\n${passed} passed, ${failed.length} failed`);
process.exit(failed.length ? 1 : 0);
