/*
 * Builds the web app and the single-component pages, serves both from this machine, and measures
 * them in pairs in one browser. The steps depend on their order: the servers need the finished
 * builds, the app needs the address of the development server, and the visits of a signed-in user
 * need a storage that is made by signing in once. The reports then run one after the other, so
 * that they don't compete for the processor. The sizes at the end come from the built files, not
 * from the browser.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { gzipSync } from 'node:zlib';
import { chromium } from 'playwright-core';
import { startDevServer } from '../../dev-server/index.ts';
import { appSettingsFor } from '../../dev-server/settings.ts';
import { PLACEHOLDER_URL, serve } from '../../e2e/serve.ts';
import { button, signIn } from '../../e2e/steps.ts';
import { initialScripts } from '../bundleSize.ts';
import { exportApp, treeShaking } from '../exportApp.ts';
import { offline, run } from '../tools.mjs';
import { compare, type Visit } from './measure.ts';

const FOLDER = 'dist/bench';
const APP = `${FOLDER}/app`;
const isThorough = process.argv.includes('--thorough');

/** Pages with single components. Each is built from the file of the same name in this folder. */
const pageNames = ['empty', 'rows', 'bookings', 'month', 'languages'];

/**
 * Bundles one page into a single script and adds it to a copy of the app's own HTML template. A
 * failed build throws, which rejects the `Promise.all` below, whereas `exportApp` returns a code
 * that is checked afterwards.
 */
async function buildPage(name: string) {
  const paths = `--entry-file scripts/bench/${name}.tsx --bundle-output ${FOLDER}/${name}.js`;
  const command = `export:embed --platform web --dev false --minify true --assets-dest ${FOLDER} ${paths}`;
  const { code, output } = await run('expo', command.split(' '), {
    extraEnv: { ...offline, ...treeShaking },
  });
  if (code) throw new Error(output);
  const page = readFileSync('public/index.html', 'utf8');
  writeFileSync(
    `${FOLDER}/${name}.html`,
    page.replace('</body>', `<script src="/${name}.js" defer></script></body>`),
  );
}

/**
 * Returns the npm packages and folders of `src` that add most to the scripts that the page loads at
 * the start. Each line of these scripts comes from one module, so the lengths of the lines are
 * added up.
 */
function listLargestPackages() {
  const sizes = new Map<string, number>();
  for (const file of initialScripts(APP)) {
    const map = new SourceMap(JSON.parse(readFileSync(`${file}.map`, 'utf8')));
    const code = readFileSync(file, 'utf8');
    for (const [index, line] of code.split('\n').entries()) {
      // The end of the line finds the last mapping at or before it, which names the module of that
      // line. Without any mapping the entry is empty, and the line counts as `other`.
      const entry = map.findEntry(index, line.length);
      const source = 'originalSource' in entry ? entry.originalSource : '';
      const [, packageName] = /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(source) ?? [];
      const key = packageName ?? /src\/[^/]+/.exec(source)?.[0] ?? 'other';
      sizes.set(key, (sizes.get(key) ?? 0) + line.length);
    }
  }
  return [...sizes].sort(([, a], [, b]) => b - a).slice(0, 12);
}

mkdirSync(FOLDER, { recursive: true });
/**
 * The app is built with a placeholder as its server address, because the development server starts
 * only later; `serve` receives the real address. `listLargestPackages` needs the source maps.
 */
const [{ code, output }] = await Promise.all([
  exportApp('web', APP, { settings: appSettingsFor(PLACEHOLDER_URL), options: ['--source-maps'] }),
  ...pageNames.map(buildPage),
]);
if (code) throw new Error(output);

const server = await startDevServer();
const componentSite = await serve(FOLDER);
const app = await serve(APP, { serverUrl: server.url });
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });

/** Compares two pages: prints how many times longer the first one of `visits` takes. */
async function report(title: string, goal: number, visits: [Visit, Visit], isSlow = false) {
  const slowRounds = isThorough ? 5 : 3;
  const rounds = isThorough ? 15 : 5;
  const options = { isSlow, rounds: isSlow ? slowRounds : rounds };
  const [time, baseline] = await compare(browser, visits, options);
  const ratio = (time / baseline).toFixed(2);
  const times = `${time.toFixed(0)} ms : ${baseline.toFixed(0)} ms`;
  console.log(`${title}: ${ratio} times (${times}), goal ${goal}`);
}

/** Signs a user in and returns the browser's storage, so that measured pages start signed in. */
async function createSignedInStorage(email: string) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await page.goto(app.url);
  await signIn(page, email);
  await button(page, 'Menu').waitFor();
  // The menu shows that the user is signed in. Waiting for the network as well lets the requests
  // after the login finish before the storage is read.
  await page.waitForLoadState('networkidle');
  const storage = await context.storageState();
  await context.close();
  return storage;
}

const login: Visit = { url: app.url, selector: 'input[type="password"]' };
const emptyPage: Visit = { url: `${componentSite.url}empty.html`, selector: '#root [dir]' };
/**
 * Signing in happens here, once, before the first report. Each measurement then starts a new
 * profile from this storage, and its time includes the click on the second tab.
 */
const firstBooking: Visit = {
  url: app.url,
  storage: await createSignedInStorage('samira@example.com'),
  clicks: ['[role="tab"]:nth-child(2)'],
  selector: '[aria-label^="5 0 "]',
};
const cachedFirstBooking: Visit = { ...firstBooking, isCached: true };

await report('First usable screen against an empty page', 1.5, [login, emptyPage]);
if (isThorough) await report('The same on a slow phone', 1.7, [login, emptyPage], true);
await report(
  'First booking of a signed-in user on a slow phone, against the login',
  1.8,
  [firstBooking, login],
  true,
);
await report(
  'The same with the page in the browser cache',
  0.65,
  [cachedFirstBooking, login],
  true,
);

/**
 * Two pages with the same component, one with many rows and one with ten, to compare their speed.
 */
const manyAndTen = (
  name: string,
  selector: string,
  { rows = 1000, query = '' } = {},
): [Visit, Visit] => {
  // `query` starts with `&` because it follows `rows`: the changed bookings are at
  // `bookings.html?rows=1000&change` and `bookings.html?rows=10&change`.
  const visit = (count: number) => ({
    url: `${componentSite.url}${name}.html?rows=${count}${query}`,
    selector,
  });
  return [visit(rows), visit(10)];
};
/**
 * The measurement ends when the first matching element is visible, not when the whole list is
 * rendered.
 */
const row = '[role="radio"], [role="button"] , [role="checkbox"]';
/**
 * This is the first booking of the page, whose id is 5001: the label has spaces between the
 * digits. It must agree with `FIRST` in bookings.tsx.
 */
const bookingCard = '[aria-label^="5 0 0 1"]';
/**
 * Matches only after the page has changed the status, so the measurement can't end at the first
 * rendering.
 */
const changedCard = `${bookingCard}[aria-label*="Started"]`;
await report('A thousand rows against ten', 1.5, manyAndTen('rows', row));
await report('A thousand cached bookings against ten', 1.5, manyAndTen('bookings', bookingCard));
await report(
  'One changed booking among a thousand against one among ten',
  1.5,
  manyAndTen('bookings', changedCard, { query: '&change' }),
);
// The month page only checks whether `rows` is above 10, so the default of 1000 stands for the
// full calendar here.
await report(
  'A month with a year of events against three days of them',
  1.5,
  manyAndTen('month', row),
);
await report(
  'Three hundred languages to choose from against ten',
  1.5,
  manyAndTen('languages', '[role="radio"]', { rows: 300 }),
);

/**
 * Joins the files, so that several initial scripts are compared, and zipped, as one. These sizes
 * are bytes, while the list of packages below counts characters.
 */
const readAll = (files: string[]) => Buffer.concat(files.map((file) => readFileSync(file)));
const firstBundle = readAll(initialScripts(APP));
const emptyBundle = readAll([`${FOLDER}/empty.js`]);
const megabytes = (size: number) => `${(size / 1e6).toFixed(2)} MB`;
const compareSizes = (one: Buffer, other: Buffer) =>
  `${megabytes(one.length)} : ${megabytes(other.length)}`;
console.log(
  `The first bundle against the empty page's: ` +
    `${(firstBundle.length / emptyBundle.length).toFixed(1)} times ` +
    `(${compareSizes(firstBundle, emptyBundle)}; ` +
    `zipped ${compareSizes(gzipSync(firstBundle), gzipSync(emptyBundle))})`,
);
console.log('Largest packages and folders in it:');
for (const [name, size] of listLargestPackages()) console.log(`  ${megabytes(size)}  ${name}`);

await browser.close();
await componentSite.stop();
await app.stop();
await server.stop();
process.exit(0);
