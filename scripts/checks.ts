import { globSync, mkdirSync, readFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { appSettingsFor } from '../dev-server/settings.ts';
import { PLACEHOLDER_URL } from '../e2e/serve.ts';
import { exportApp } from './exportApp.ts';
import { checkBundleSize } from './bundleSize.ts';
import { generateNativeProjects } from './nativeProjects.ts';
import { run } from './tools.mjs';

type Result = { code: number; output: string };
type Check = () => Promise<Result>;

const exportForTests = (platform: string) =>
  exportApp(platform, `dist/${platform}`, { settings: appSettingsFor(PLACEHOLDER_URL) });

/** Safari before 16.4 can't parse lookbehind: one such regular expression breaks the whole file. */
function findLookbehind(folder: string) {
  const scripts = globSync(`${folder}/**/*.js`);
  return scripts
    .filter((file) => /\(\?<[=!]/.test(readFileSync(file, 'utf8')))
    .map((file) => `${file} has a regular expression with lookbehind, (?<= or (?<!`)
    .join('\n');
}

async function buildWebApp(): Promise<Result> {
  const built = await exportForTests('web');
  if (built.code) return built;
  const problem = checkBundleSize('dist/web') || findLookbehind('dist/web');
  return problem ? { code: 1, output: problem } : built;
}

/** The checks `web` and `browser` share one build. */
let webBuild: Promise<Result> | undefined;
const web: Check = () => (webBuild ??= buildWebApp());

/**
 * How many files of browser tests run at the same time, each with a browser and a server of its
 * own. The other half of the processors is for the unit tests.
 */
const PARALLEL_BROWSER_TESTS = Math.max(1, Math.floor(availableParallelism() / 2));

const browser: Check = async () => {
  const built = await web();
  if (built.code) return built;
  // Test the login first and stop if it fails: all other tests would run into their timeouts.
  const signIn = await run('node', ['--test', 'e2e/signIn.test.ts']);
  if (signIn.code) return signIn;
  const concurrency = `--test-concurrency=${PARALLEL_BROWSER_TESTS}`;
  return run('node', ['--test', concurrency, 'e2e/**/*.test.ts']);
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
  android: () => exportForTests('android'),
  ios: () => exportForTests('ios'),
  native: generateNativeProjects,
};

/**
 * Lanes run in parallel, the checks of a lane one after the other. The browser tests mostly wait,
 * so the native bundles are built at the same time.
 */
const lanes = [
  ['types', 'lint', 'format', 'dev-server', 'units', 'android', 'ios'],
  ['web', 'browser'],
  ['native'],
];

/**
 * Shortens a long log to its end, and adds the names of all failed tests, which may be in the
 * removed part.
 */
function summarize(output: string) {
  const names = output.match(/^\s*(●|✖|not ok|FAIL) (?!Console$).+/gm) ?? [];
  return [output.slice(-20_000), ...new Set(names.map((name) => name.trim()))].join('\n');
}

const requested = process.argv.slice(2);
const unknown = requested.find((name) => !checks[name]);
if (unknown) {
  throw new Error(`No check "${unknown}"; there are ${Object.keys(checks).join(', ')}`);
}

const passed: string[] = [];
const failed: string[] = [];

async function runCheck(name: string) {
  const start = Date.now();
  const { code, output } = await checks[name]();
  const seconds = ((Date.now() - start) / 1000).toFixed(0);
  (code ? failed : passed).push(name);
  console.log(`${code ? '✗' : '✓'} ${name} (${seconds} s)`);
  if (code) console.log(summarize(output));
}

mkdirSync('dist', { recursive: true });
await Promise.all(
  lanes.map(async (lane) => {
    for (const name of lane) {
      if (!requested.length || requested.includes(name)) await runCheck(name);
    }
  }),
);
if (failed.length) console.log(`\nFailed: ${failed.join(', ')}`);
console.log(`\n${passed.length} passed, ${failed.length} failed`);
process.exit(failed.length ? 1 : 0);
