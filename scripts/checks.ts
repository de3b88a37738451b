import { globSync, mkdirSync, readFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { appSettingsFor } from '../dev-server/settings.ts';
import { PLACEHOLDER_URL } from '../e2e/serve.ts';
import { exportApp } from './exportApp.ts';
import { checkBundleSize } from './bundleSize.ts';
import { run } from './tools.mjs';

type Result = { code: number; output: string };
type Check = () => Promise<Result>;

const bundle = (platform: string) => () =>
  exportApp(platform, `dist/${platform}`, { settings: appSettingsFor(PLACEHOLDER_URL) });

/**
 * How many browser tests run at the same time. Each file has a browser and a server of its own. The
 * other half of the processors is for the unit tests.
 */
const PARALLEL_BROWSER_TESTS = Math.max(1, Math.floor(availableParallelism() / 2));

const runOnce = (check: Check): Check => {
  let result: Promise<Result>;
  return () => (result ??= check());
};

/** Safari before 16.4 can't parse lookbehind: one such regular expression breaks the whole file. */
const findLookbehind = (folder: string) =>
  globSync(`${folder}/**/*.js`)
    .filter((file) => /\(\?<[=!]/.test(readFileSync(file, 'utf8')))
    .map(
      (file) => `${file} has a regular expression with (?<= or (?<!, which old iPhones can't parse`,
    )
    .join('\n');

const web = runOnce(async () => {
  const built = await bundle('web')();
  const problem = built.code ? '' : checkBundleSize('dist/web') || findLookbehind('dist/web');
  return problem ? { code: 1, output: problem } : built;
});

const browser: Check = async () => {
  const built = await web();
  if (built.code) return built;
  // Test the login first and stop if it fails: all other tests would run into their timeouts.
  const signIn = await run('node', ['--test', 'e2e/signIn.test.ts']);
  if (signIn.code) return signIn;
  return run('node', [
    '--test',
    `--test-concurrency=${PARALLEL_BROWSER_TESTS}`,
    'e2e/**/*.test.ts',
  ]);
};

const checks: Record<string, Check> = {
  types: () => run('tsc', ['--noEmit', '-p', '.']),
  lint: () => run('oxlint', ['--deny-warnings']),
  format: () => run('oxfmt', ['--check']),
  'dev-server': () => run('node', ['--test', 'dev-server/**/*.test.ts']),
  // `--forceExit` ends Jest even if a connection is still open. With several workers, Jest does
  // this anyway, but not with one.
  units: () => run('jest', ['--maxWorkers=50%', '--forceExit']),
  web,
  browser,
  android: bundle('android'),
  ios: bundle('ios'),
};

/**
 * Lanes run in parallel, the checks of a lane one after the other. Browser tests mostly wait, so
 * there is time for the native bundles meanwhile.
 */
const lanes = [
  ['types', 'lint', 'format', 'dev-server', 'units', 'android', 'ios'],
  ['web', 'browser'],
];
const wanted = process.argv.slice(2);
for (const name of wanted)
  if (!checks[name])
    throw new Error(`No check "${name}"; there are ${Object.keys(checks).join(', ')}`);
mkdirSync('dist', { recursive: true });

/**
 * Shortens a long log to its end, and adds the names of all failed tests, which may be in the
 * removed part.
 */
const summarize = (output: string) => {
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
      if (code !== 0) console.log(summarize(output));
    }
  }),
);
if (failed.length) console.log(`\nFailed: ${failed.join(', ')}`);
console.log(`\n${passed} passed, ${failed.length} failed`);
process.exit(failed.length ? 1 : 0);
