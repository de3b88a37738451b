import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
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

/**
 * macOS lets two servers use the same port, one on 127.0.0.1 and one on all addresses: try both.
 */
const isFree = async (port: number) => (await canOpen(port)) && (await canOpen(port, '127.0.0.1'));

async function freePort(wanted: number): Promise<number> {
  return (await isFree(wanted)) ? wanted : freePort(wanted + 1);
}

const server = await startDevServer({ port: await freePort(4600) });
const port = await freePort(Number(process.env.PORT ?? 8081));
const url = `http://localhost:${port}`;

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
app.on('exit', (code) => process.exit(code ?? 0));
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => app.kill(signal));

for (;;) {
  const isUp = await fetch(url).then(
    ({ ok }) => ok,
    () => false,
  );
  if (isUp) break;
  await new Promise((next) => setTimeout(next, 300));
}
console.log(`
  The app                  ${url}   (the first page takes some seconds)
  The development server   ${server.url}

${listTestUsers(server.data)}
`);
