import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { chromium, type Browser } from 'playwright-core';
import { serve } from '../../e2e/serve.ts';
import { run } from '../tools.mjs';

const FOLDER = 'dist/bench';
const ROUNDS = 15;

const pages = {
  empty: 'scripts/bench/empty.tsx',
  app: 'index.ts',
  rows: 'scripts/bench/rows.tsx',
  month: 'scripts/bench/month.tsx',
};
type PageName = keyof typeof pages;

async function build(name: PageName) {
  const { code, output } = await run(
    'expo',
    ['export:embed', '--platform', 'web', '--dev', 'false', '--minify', 'true']
      .concat(['--entry-file', pages[name]])
      .concat(['--bundle-output', `${FOLDER}/${name}.js`, '--assets-dest', FOLDER])
      .concat(['--sourcemap-output', `${FOLDER}/${name}.map`]),
    { extraEnv: { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' } },
  );
  if (code) throw new Error(output);
  const page = readFileSync('public/index.html', 'utf8');
  writeFileSync(
    `${FOLDER}/${name}.html`,
    page.replace('</body>', `<script src="/${name}.js" defer></script></body>`),
  );
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/** From opening the page to the first moment at which the wanted thing is drawn. */
async function timeTo(browser: Browser, url: string, selector: string) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  await context.addInitScript((wanted) => {
    const look = () => {
      const found = document.querySelector(wanted);
      if (found?.getBoundingClientRect().height)
        requestAnimationFrame(() => ((window as any).at = performance.now()));
      else requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  }, selector);
  const page = await context.newPage();
  await page.goto(url);
  const at = await page.waitForFunction(() => (window as any).at as number | undefined);
  const time = (await at.jsonValue()) as number;
  await context.close();
  return time;
}

/** Both in turn, so that whatever else the machine does meets both alike. */
async function compare(browser: Browser, one: [string, string], other: [string, string]) {
  const times: [number[], number[]] = [[], []];
  for (let round = -2; round < ROUNDS; round++)
    for (const [index, [url, selector]] of [one, other].entries()) {
      const time = await timeTo(browser, url, selector);
      if (round >= 0) times[index].push(time);
    }
  return times.map(median) as [number, number];
}

/** The bundle's bytes by package or folder of the app, from its source map. */
function heaviest(name: PageName) {
  const map = JSON.parse(readFileSync(`${FOLDER}/${name}.map`, 'utf8'));
  const weights = new Map<string, number>();
  map.sources.forEach((source: string, index: number) => {
    const [, packageName] = /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(source) ?? [];
    const [, folder] = /(src\/[^/]+)/.exec(source) ?? [];
    const key = packageName ?? folder ?? 'other';
    weights.set(key, (weights.get(key) ?? 0) + (map.sourcesContent?.[index]?.length ?? 0));
  });
  return [...weights].sort(([, a], [, b]) => b - a).slice(0, 12);
}

mkdirSync(FOLDER, { recursive: true });
for (const name of Object.keys(pages) as PageName[]) await build(name);

const site = await serve(FOLDER);
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
const row = '[role="radio"], [role="button"] , [role="checkbox"]';
const report = async (
  what: string,
  goal: number | undefined,
  one: [string, string],
  other: [string, string],
) => {
  const [time, base] = await compare(browser, one, other);
  const ratio = (time / base).toFixed(2);
  console.log(
    `${what}: ${ratio} times (${time.toFixed(0)} ms : ${base.toFixed(0)} ms)${goal ? `, goal ${goal}` : ''}`,
  );
};

await report(
  'First usable screen against an empty page',
  1.5,
  [`${site.url}app.html`, 'input[type="password"]'],
  [`${site.url}empty.html`, '#root [dir]'],
);
await report(
  'A thousand rows against ten',
  1.5,
  [`${site.url}rows.html?rows=1000`, row],
  [`${site.url}rows.html?rows=10`, row],
);
await report(
  'A month with a year of events against three days of them',
  1.5,
  [`${site.url}month.html?rows=1000`, row],
  [`${site.url}month.html?rows=10`, row],
);

const [app, empty] = (['app', 'empty'] as const).map((name) =>
  readFileSync(`${FOLDER}/${name}.js`),
);
const zipped = [app, empty].map((bundle) => gzipSync(bundle).length);
console.log(
  `The browser's bundle against the empty page's: ${(app.length / empty.length).toFixed(1)} times ` +
    `(${(app.length / 1e6).toFixed(2)} MB : ${(empty.length / 1e6).toFixed(2)} MB; ` +
    `zipped ${(zipped[0] / 1e6).toFixed(2)} MB : ${(zipped[1] / 1e6).toFixed(2)} MB)`,
);
console.log('What weighs most, by its sources:');
for (const [name, size] of heaviest('app')) console.log(`  ${(size / 1e6).toFixed(2)} MB  ${name}`);

await browser.close();
await site.stop();
process.exit(0);
