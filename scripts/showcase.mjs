// Takes pictures of the kit: node scripts/showcase.mjs [Name] [--to folder] [--port 8430]
// `--text 5` draws the largest text size (1 to 5), `--language ger` another language,
// `--role customer` what that role sees.
// With a server that runs already on that port it takes seconds; `--serve` starts one and stays.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { chromium } from 'playwright-core';
import { env, findOrInstallBrowser, toolOptions } from './tools.mjs';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    to: { type: 'string', default: 'dist/showcase' },
    port: { type: 'string', default: '8430' },
    text: { type: 'string', default: '3' },
    language: { type: 'string', default: 'sv' },
    role: { type: 'string', default: 'interpreter' },
    serve: { type: 'boolean', default: false },
  },
});
const name = positionals[0] ?? '';
const address = `http://localhost:${values.port}`;
const windows = { phone: { width: 390, height: 844 }, tablet: { width: 820, height: 1180 } };

const answers = () =>
  fetch(address, { signal: AbortSignal.timeout(20_000) }).then(
    (answer) => answer.ok,
    () => false,
  );

async function startServer() {
  const server = spawn('expo', ['start', '--web', '--offline', '--port', values.port], {
    ...toolOptions,
    env: { ...env, EXPO_UNSTABLE_HEADLESS: '1', EXPO_NO_TELEMETRY: '1' },
    stdio: values.serve ? 'inherit' : 'ignore',
  });
  process.on('exit', () => server.kill());
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit());
  while (!(await answers())) {
    if (server.exitCode !== null) throw new Error('The bundler did not start');
    await sleep(300);
  }
  return server;
}

const bundle = '/src/components/showcase/entry.bundle?platform=web&dev=true';
const page = `<!doctype html><meta name="viewport" content="width=device-width">
<style>html, body, #root { height: 100%; margin: 0 } #root { display: flex }</style>
<div id="root"></div><script src="${bundle}"></script>`;

async function takePictures() {
  const answer = await fetch(address + bundle);
  if (!answer.ok) throw new Error((await answer.json()).message);
  const browser = await chromium.launch({ executablePath: await findOrInstallBrowser() });
  await mkdir(values.to, { recursive: true });
  for (const [device, viewport] of Object.entries(windows)) {
    const tab = await browser.newPage({ viewport });
    tab.on('pageerror', (error) => console.error(String(error)));
    tab.on(
      'console',
      (line) =>
        line.type() === 'error' && !/WebSocket/.test(line.text()) && console.error(line.text()),
    );
    await tab.route(`${address}/?showcase=*`, (route) =>
      route.fulfill({ contentType: 'text/html', body: page }),
    );
    const { text, language, role } = values;
    await tab.goto(`${address}/?${new URLSearchParams({ showcase: name, text, language, role })}`);
    await tab.getByRole('heading').first().waitFor();
    // As high as all its pieces, so that one picture shows them.
    const height = await tab.evaluate(() =>
      Math.max(...[...document.querySelectorAll('#root *')].map((each) => each.scrollHeight)),
    );
    await tab.setViewportSize({ ...viewport, height: Math.max(height, viewport.height) });
    await tab.evaluate(() => document.fonts.ready);
    await sleep(500);
    const file = join(values.to, `${name || 'all'}-${device}.png`);
    await tab.screenshot({ path: file });
    console.log(file);
  }
  await browser.close();
}

const server = (await answers()) ? undefined : await startServer();
if (values.serve) {
  console.log(`Ready at ${address}`);
  if (server) await once(server, 'exit');
} else {
  await takePictures();
  server?.kill();
}
