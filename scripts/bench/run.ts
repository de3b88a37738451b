import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { gzipSync } from 'node:zlib';
import { chromium, type Browser } from 'playwright-core';
import { serve } from '../../e2e/serve.ts';
import { settings } from '../../agency/settings.ts';
import { exportApp, treeShaking } from '../exportApp.ts';
import { firstFiles } from '../firstBundle.ts';
import { offline, run } from '../tools.mjs';

const FOLDER = 'dist/bench';
const APP = `${FOLDER}/app`;
const ROUNDS = 15;

/** As the browsers' own tools name it: a phone four times slower than this machine, on "Slow 4G". */
const slowly = {
  rounds: 5,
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

/** From opening the page, or from a change that it marks, until the wanted thing is drawn. */
async function timeTo(browser: Browser, url: string, selector: string, isSlow: boolean) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  await context.addInitScript((wanted) => {
    const look = () => {
      const found = document.querySelector(wanted);
      if (found?.getBoundingClientRect().height)
        requestAnimationFrame(() => {
          const [changed] = performance.getEntriesByName('changed');
          (window as any).at = performance.now() - (changed?.startTime ?? 0);
        });
      else requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  }, selector);
  const page = await context.newPage();
  if (isSlow) {
    const tools = await context.newCDPSession(page);
    await tools.send('Emulation.setCPUThrottlingRate', { rate: slowly.processor });
    await tools.send('Network.emulateNetworkConditions', slowly.network);
  }
  await page.goto(url);
  const at = await page.waitForFunction(() => (window as any).at as number | undefined);
  const time = (await at.jsonValue()) as number;
  await context.close();
  return time;
}

/** Both in turn, so that whatever else the machine does meets both alike. */
async function compare(one: [string, string], other: [string, string], isSlow = false) {
  const times: [number[], number[]] = [[], []];
  for (let round = -2; round < (isSlow ? slowly.rounds : ROUNDS); round++)
    for (const [index, [url, selector]] of [one, other].entries()) {
      const time = await timeTo(browser, url, selector, isSlow);
      if (round >= 0) times[index].push(time);
    }
  return times.map(median) as [number, number];
}

/** The bytes of the first bundle by package or folder of the app: a module never shares its lines with another. */
function heaviest() {
  const weights = new Map<string, number>();
  for (const file of firstFiles(APP)) {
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
for (const name of Object.keys(pages) as PageName[]) await build(name);
const { code, output } = await exportApp('web', APP, {
  // Nobody answers there: the back-end has no part in what is measured.
  settings: settings('http://127.0.0.1:0/'),
  options: ['--source-maps'],
});
if (code) throw new Error(output);

const site = await serve(FOLDER);
const app = await serve(APP);
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
const row = '[role="radio"], [role="button"] , [role="checkbox"]';
const report = async (
  what: string,
  goal: number | undefined,
  one: [string, string],
  other: [string, string],
  isSlow?: boolean,
) => {
  const [time, base] = await compare(one, other, isSlow);
  const ratio = (time / base).toFixed(2);
  console.log(
    `${what}: ${ratio} times (${time.toFixed(0)} ms : ${base.toFixed(0)} ms)${goal ? `, goal ${goal}` : ''}`,
  );
};

const login: [string, string] = [app.url, 'input[type="password"]'];
const emptyPage: [string, string] = [`${site.url}empty.html`, '#root [dir]'];
await report('First usable screen against an empty page', 1.5, login, emptyPage);
await report('The same on a slow phone', 1.7, login, emptyPage, true);
await report(
  'A thousand rows against ten',
  1.5,
  [`${site.url}rows.html?rows=1000`, row],
  [`${site.url}rows.html?rows=10`, row],
);
const card = '[aria-label^="5 0 0 1"]';
await report(
  'A thousand kept bookings against ten',
  1.5,
  [`${site.url}bookings.html?rows=1000`, card],
  [`${site.url}bookings.html?rows=10`, card],
);
const begun = `${card}[aria-label*="Started"]`;
await report(
  'One changed booking among a thousand against one among ten',
  1.5,
  [`${site.url}bookings.html?rows=1000&change`, begun],
  [`${site.url}bookings.html?rows=10&change`, begun],
);
await report(
  'A month with a year of events against three days of them',
  1.5,
  [`${site.url}month.html?rows=1000`, row],
  [`${site.url}month.html?rows=10`, row],
);
await report(
  'Three hundred languages to choose from against ten',
  1.5,
  [`${site.url}languages.html?rows=300`, '[role="radio"]'],
  [`${site.url}languages.html?rows=10`, '[role="radio"]'],
);

const [first, empty] = [firstFiles(APP), [`${FOLDER}/empty.js`]].map((files) =>
  Buffer.concat(files.map((file) => readFileSync(file))),
);
const megabytes = (size: number) => `${(size / 1e6).toFixed(2)} MB`;
console.log(
  `The first bundle against the empty page's: ${(first.length / empty.length).toFixed(1)} times ` +
    `(${megabytes(first.length)} : ${megabytes(empty.length)}; ` +
    `zipped ${megabytes(gzipSync(first).length)} : ${megabytes(gzipSync(empty).length)})`,
);
console.log('What weighs most in it:');
for (const [name, size] of heaviest()) console.log(`  ${megabytes(size)}  ${name}`);

await browser.close();
await site.stop();
await app.stop();
process.exit(0);
