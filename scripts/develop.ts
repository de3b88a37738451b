/*
 * Runs the Expo web app against a local development server, each on a free port, and prints both
 * addresses with the test users once the app answers. The server starts first, because its URL
 * goes into the app's environment. From then on this process follows the Expo child: it forwards
 * signals to it and exits when it does.
 */
import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { appSettingsFor, startDevServer } from '../dev-server/index.ts';
import { listTestUsers } from '../dev-server/listTestUsers.ts';
import { toolOptions } from './tools.mjs';

const canOpen = (port: number, host?: string) =>
  new Promise<boolean>((resolve) => {
    const probe = createServer()
      .once('error', () => resolve(false))
      .once('listening', () => probe.close(() => resolve(true)))
      .listen(port, host);
  });

/** Also checks 127.0.0.1: macOS lets two servers use one port if their addresses differ. */
const isFree = async (port: number) => (await canOpen(port)) && (await canOpen(port, '127.0.0.1'));

/**
 * Tries one port after the other: if 4600 and 4601 are taken, the result is 4602.
 */
async function findFreePort(port: number): Promise<number> {
  return (await isFree(port)) ? port : findFreePort(port + 1);
}

const server = await startDevServer({ port: await findFreePort(4600) });
const port = await findFreePort(Number(process.env.PORT ?? 8081));
const url = `http://localhost:${port}`;

/**
 * Later entries in `env` win: variables from the developer's shell replace the server's settings
 * and `BASE_URL`, but not the two Expo flags.
 */
const app = spawn('expo', ['start', '--web', '--offline', '--port', String(port)], {
  ...toolOptions,
  env: {
    ...appSettingsFor(server.url),
    // The links in the server's mails begin with `BASE_URL`: let them open this app.
    BASE_URL: url,
    ...process.env,
    EXPO_UNSTABLE_HEADLESS: '1',
    EXPO_NO_TELEMETRY: '1',
  },
  stdio: ['ignore', 'inherit', 'inherit'],
});
// `code` is null when a signal ended the child; that counts as success.
app.on('exit', (code) => process.exit(code ?? 0));
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => app.kill(signal));

const isAppReady = () =>
  fetch(url).then(
    ({ ok }) => ok,
    () => false,
  );
while (!(await isAppReady())) await sleep(300);
console.log(`
  The app                  ${url}   (the first page takes some seconds)
  The development server   ${server.url}

${listTestUsers(server.data)}
`);
