// Takes screenshots of the components: node scripts/showcase.mjs [Name] [--to folder] [--port 8430]
// `--text 5` sets the largest text size (1 to 5), `--language ger` another language, `--role
// customer` the user's role.
// `--serve` only starts the bundler and keeps it running: then each later call takes a few seconds.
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
/**
 * Without a name, the page gets an empty `showcase` parameter and the files are called
 * `all-phone.png` and `all-tablet.png`.
 */
const name = positionals[0] ?? '';
const url = `http://localhost:${values.port}`;
const windows = { phone: { width: 390, height: 844 }, tablet: { width: 820, height: 1180 } };

/**
 * Gives false instead of rejecting when the connection fails or no answer comes within 20 seconds,
 * so callers can simply ask again.
 */
const isServerUp = () =>
  fetch(url, { signal: AbortSignal.timeout(20_000) }).then(
    (response) => response.ok,
    () => false,
  );

async function startServer() {
  const server = spawn('expo', ['start', '--web', '--offline', '--port', values.port], {
    ...toolOptions,
    env: { ...env, EXPO_UNSTABLE_HEADLESS: '1', EXPO_NO_TELEMETRY: '1' },
    stdio: values.serve ? 'inherit' : 'ignore',
  });
  process.on('exit', () => server.kill());
  // A signal would otherwise end Node without its `exit` event, and the bundler would keep
  // running.
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit());
  while (!(await isServerUp())) {
    // `exitCode` stays null while the bundler runs. Without this check, the loop would go on
    // forever after a failed start.
    if (server.exitCode !== null) throw new Error('The bundler did not start');
    await sleep(300);
  }
  return server;
}

const bundle = '/src/components/showcase/entry.bundle?platform=web&dev=true';
const page = `<!doctype html><meta name="viewport" content="width=device-width">
<style>html, body, #root { height: 100%; margin: 0 } #root { display: flex }</style>
<div id="root"></div><script src="${bundle}"></script>`;

async function takeScreenshots() {
  // Request the bundle before opening a browser: if it can't be built, the bundler's own message
  // is thrown here, instead of a wait for a heading that never appears.
  const response = await fetch(url + bundle);
  if (!response.ok) throw new Error((await response.json()).message);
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
    // Answers the page request with `page` itself. The address stays that of the bundler, so the
    // script's relative path still leads there.
    await tab.route(`${url}/?showcase=*`, (route) =>
      route.fulfill({ contentType: 'text/html', body: page }),
    );
    const { text, language, role } = values;
    await tab.goto(`${url}/?${new URLSearchParams({ showcase: name, text, language, role })}`);
    await tab.getByRole('heading').first().waitFor();
    // Make the window as high as the content, so that one screenshot shows everything.
    const height = await tab.evaluate(() =>
      Math.max(...[...document.querySelectorAll('#root *')].map((each) => each.scrollHeight)),
    );
    // The window only grows: on the phone, content 2000 high gives 390 × 2000, while content 500
    // high keeps 844.
    await tab.setViewportSize({ ...viewport, height: Math.max(height, viewport.height) });
    await tab.evaluate(() => document.fonts.ready);
    await sleep(500);
    const file = join(values.to, `${name || 'all'}-${device}.png`);
    await tab.screenshot({ path: file });
    console.log(file);
  }
  await browser.close();
}

/**
 * A bundler that already answers is used as it is, and `server` stays undefined, so this script
 * stops only one that it has started.
 */
const server = (await isServerUp()) ? undefined : await startServer();
if (values.serve) {
  console.log(`Ready at ${url}`);
  // Keeps the script alive as long as its own bundler runs. If another one was already there,
  // `--serve` prints the address and ends.
  if (server) await once(server, 'exit');
} else {
  await takeScreenshots();
  server?.kill();
}
