import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { gzipSync } from 'node:zlib';
import { chromium, type Browser, type BrowserContextOptions } from 'playwright-core';
import { startDevServer } from '../../dev-server/index.ts';
import { appSettingsFor } from '../../dev-server/settings.ts';
import { button, signIn } from '../../e2e/steps.ts';
import { PLACEHOLDER_URL, serve } from '../../e2e/serve.ts';
import { exportApp, treeShaking } from '../exportApp.ts';
import { initialScripts } from '../bundleSize.ts';
import { offline, run } from '../tools.mjs';

const FOLDER = 'dist/bench';
const APP = `${FOLDER}/app`;
const isThorough = process.argv.includes('--thorough');
const ROUNDS = isThorough ? 15 : 5;

/** A CPU four times slower than this machine's, and "Slow 4G", as in Chrome's developer tools. */
const slowDevice = {
  rounds: isThorough ? 5 : 3,
  processor: 4,
  network: {
    offline: false,
    latency: 562.5,
    downloadThroughput: 180_000,
    uploadThroughput: 84_375,
  },
};

const pages = {
  empty: 'scripts/bench/empty.tsx',
  rows: 'scripts/bench/rows.tsx',
  bookings: 'scripts/bench/bookings.tsx',
  month: 'scripts/bench/month.tsx',
  languages: 'scripts/bench/languages.tsx',
};
type PageName = keyof typeof pages;

async function build(name: PageName) {
  const { code, output } = await run(
    'expo',
    ['export:embed', '--platform', 'web', '--dev', 'false', '--minify', 'true']
      .concat(['--entry-file', pages[name]])
      .concat(['--bundle-output', `${FOLDER}/${name}.js`, '--assets-dest', FOLDER]),
    { extraEnv: { ...offline, ...treeShaking } },
  );
  if (code) throw new Error(output);
  const page = readFileSync('public/index.html', 'utf8');
  writeFileSync(
    `${FOLDER}/${name}.html`,
    page.replace('</body>', `<script src="/${name}.js" defer></script></body>`),
  );
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

type Visit = {
  url: string;
  /**
   * The element whose appearance ends the measurement. Before, each element of `pressing` is
   * clicked as soon as it is visible.
   */
  selector: string;
  pressing?: string[];
  /** The page's local storage, with the session and cached data. */
  storage?: BrowserContextOptions['storageState'];
  /** Whether the browser has the page's files in its cache before the measurement. */
  isCached?: boolean;
};

const itemsIn = (storage: Visit['storage']) =>
  typeof storage === 'object' ? storage.origins[0]?.localStorage.length : 0;

/**
 * Milliseconds until `selector` is visible. The time starts when the page is opened, or when it
 * sets the performance mark `changed`.
 */
async function timeTo(browser: Browser, visit: Visit, isSlow: boolean): Promise<number> {
  const { url, selector, pressing = [], storage, isCached } = visit;
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    storageState: storage,
  });
  // A busy browser sometimes restores only a part of the storage, without the session: try again.
  if (storage && itemsIn(await context.storageState()) !== itemsIn(storage)) {
    await context.close();
    return timeTo(browser, visit, isSlow);
  }
  if (isCached) {
    const before = await context.newPage();
    await before.goto(url);
    await before.waitForLoadState('networkidle');
    await before.close();
  }
  await context.addInitScript(
    (steps) => {
      const waitForNextStep = () => {
        const found = document.querySelector<HTMLElement>(steps[0]);
        if (found?.getBoundingClientRect().height && steps.length > 1) {
          found.click();
          steps.shift();
          requestAnimationFrame(waitForNextStep);
        } else if (found?.getBoundingClientRect().height)
          requestAnimationFrame(() => {
            const [changed] = performance.getEntriesByName('changed');
            (window as any).at = performance.now() - (changed?.startTime ?? 0);
          });
        else requestAnimationFrame(waitForNextStep);
      };
      requestAnimationFrame(waitForNextStep);
    },
    [...pressing, selector],
  );
  const page = await context.newPage();
  if (isSlow) {
    const tools = await context.newCDPSession(page);
    await tools.send('Emulation.setCPUThrottlingRate', { rate: slowDevice.processor });
    await tools.send('Network.emulateNetworkConditions', slowDevice.network);
  }
  await page.goto(url);
  const at = await page.waitForFunction(() => (window as any).at as number | undefined);
  const time = (await at.jsonValue()) as number;
  await context.close();
  return time;
}

/** Measures two pages in turn, so that other load on the machine affects both alike. */
async function compare(one: Visit, other: Visit, isSlow = false) {
  const times: [number[], number[]] = [[], []];
  for (let round = isSlow ? -1 : -2; round < (isSlow ? slowDevice.rounds : ROUNDS); round++)
    for (const [index, visit] of [one, other].entries()) {
      const time = await timeTo(browser, visit, isSlow);
      if (round >= 0) times[index].push(time);
    }
  return times.map(median) as [number, number];
}

/**
 * Bytes in the first bundle for each package or folder of the app. Each line of the bundle belongs
 * to one module.
 */
function heaviestPackages() {
  const weights = new Map<string, number>();
  for (const file of initialScripts(APP)) {
    const map = new SourceMap(JSON.parse(readFileSync(`${file}.map`, 'utf8')));
    const code = readFileSync(file, 'utf8');
    for (const [index, line] of code.split('\n').entries()) {
      const entry = map.findEntry(index, line.length);
      const source = 'originalSource' in entry ? entry.originalSource : '';
      const [, packageName] = /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(source) ?? [];
      const key = packageName ?? /src\/[^/]+/.exec(source)?.[0] ?? 'other';
      weights.set(key, (weights.get(key) ?? 0) + line.length);
    }
  }
  return [...weights].sort(([, a], [, b]) => b - a).slice(0, 12);
}

mkdirSync(FOLDER, { recursive: true });
const [{ code, output }] = await Promise.all([
  exportApp('web', APP, { settings: appSettingsFor(PLACEHOLDER_URL), options: ['--source-maps'] }),
  ...(Object.keys(pages) as PageName[]).map(build),
]);
if (code) throw new Error(output);

const server = await startDevServer();
const site = await serve(FOLDER);
const app = await serve(APP, { serverUrl: server.url });
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
const row = '[role="radio"], [role="button"] , [role="checkbox"]';
const report = async (
  title: string,
  goal: number | undefined,
  one: Visit,
  other: Visit,
  isSlow?: boolean,
) => {
  const [time, base] = await compare(one, other, isSlow);
  const ratio = (time / base).toFixed(2);
  console.log(
    `${title}: ${ratio} times (${time.toFixed(0)} ms : ${base.toFixed(0)} ms)${goal ? `, goal ${goal}` : ''}`,
  );
};

/** Signs a user in and returns the browser's storage, so that measured pages start signed in. */
async function storageAfterSignIn(email: string) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await page.goto(app.url);
  await signIn(page, email);
  await button(page, 'Menu').waitFor();
  await page.waitForLoadState('networkidle');
  const storage = await context.storageState();
  await context.close();
  return storage;
}

const login = { url: app.url, selector: 'input[type="password"]' };
const emptyPage = { url: `${site.url}empty.html`, selector: '#root [dir]' };
await report('First usable screen against an empty page', 1.5, login, emptyPage);
if (isThorough) await report('The same on a slow phone', 1.7, login, emptyPage, true);
const returning = {
  url: app.url,
  storage: await storageAfterSignIn('samira@example.com'),
  pressing: ['[role="tab"]:nth-child(2)'],
  selector: '[aria-label^="5 0 "]',
};
await report(
  'First booking of a signed-in user on a slow phone, against the login',
  1.8,
  returning,
  login,
  true,
);
const cached = { ...returning, isCached: true };
await report('The same with the page in the browser cache', 0.65, cached, login, true);

const pair = (name: string, selector: string, most = 1000, more = '') =>
  [most, 10].map((rows) => ({ url: `${site.url}${name}.html?rows=${rows}${more}`, selector })) as [
    Visit,
    Visit,
  ];
const card = '[aria-label^="5 0 0 1"]';
await report('A thousand rows against ten', 1.5, ...pair('rows', row));
await report('A thousand cached bookings against ten', 1.5, ...pair('bookings', card));
await report(
  'One changed booking among a thousand against one among ten',
  1.5,
  ...pair('bookings', `${card}[aria-label*="Started"]`, 1000, '&change'),
);
await report(
  'A month with a year of events against three days of them',
  1.5,
  ...pair('month', row),
);
await report(
  'Three hundred languages to choose from against ten',
  1.5,
  ...pair('languages', '[role="radio"]', 300),
);

const [first, empty] = [initialScripts(APP), [`${FOLDER}/empty.js`]].map((files) =>
  Buffer.concat(files.map((file) => readFileSync(file))),
);
const megabytes = (size: number) => `${(size / 1e6).toFixed(2)} MB`;
console.log(
  `The first bundle against the empty page's: ${(first.length / empty.length).toFixed(1)} times ` +
    `(${megabytes(first.length)} : ${megabytes(empty.length)}; ` +
    `zipped ${megabytes(gzipSync(first).length)} : ${megabytes(gzipSync(empty).length)})`,
);
console.log('Largest packages and folders in it:');
for (const [name, size] of heaviestPackages()) console.log(`  ${megabytes(size)}  ${name}`);

await browser.close();
await site.stop();
await app.stop();
await server.stop();
process.exit(0);
