import { existsSync, readFileSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { gzipSync } from 'node:zlib';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.ico': 'image/x-icon',
  '.wav': 'audio/wav',
  '.mp3': 'audio/mpeg',
};

/** What can't be read as an address is no file. */
const pathOf = (address = '') => {
  try {
    return normalize(decodeURIComponent(new URL(address, 'http://x').pathname));
  } catch {
    return '/';
  }
};

/** Where an app that is built for the tests looks for its back-end, until it is served. */
export const PLACEHOLDER_URL = 'http://back-end.invalid/';

type Options = {
  /** Where the back-end is: a port that was free when the app was built may be taken by now. */
  backEnd?: string;
};

/** Serves a built browser app; every address that is no file is the app itself. */
export async function serve(folder: string, { backEnd = PLACEHOLDER_URL }: Options = {}) {
  const [builtFor, host] = [PLACEHOLDER_URL, backEnd].map((address) => new URL(address).host);
  /** Zipped once, as a web server would keep them. */
  const zipped = new Map<string, Buffer>();
  const zip = (file: string) => {
    // Latin-1 keeps every byte, also of what is no text.
    const content = () => readFileSync(file, 'latin1').replaceAll(builtFor, host);
    const known = zipped.get(file) ?? gzipSync(Buffer.from(content(), 'latin1'));
    zipped.set(file, known);
    return known;
  };

  const server = createServer((request, response) => {
    const wanted = join(folder, pathOf(request.url));
    const file = [wanted, join(folder, 'index.html')].find(
      (path) => existsSync(path) && statSync(path).isFile(),
    );
    if (!file) {
      response.writeHead(404).end();
      return;
    }
    // Their names change with what is in them.
    if (/\/(_expo|assets)\//.test(file))
      response.setHeader('Cache-Control', 'max-age=31536000, immutable');
    response.setHeader('Content-Type', types[extname(file)] ?? 'application/octet-stream');
    if (/\.(html|js|json|svg|ttf)$/.test(file)) {
      response.setHeader('Content-Encoding', 'gzip');
      response.end(zip(file));
    } else response.end(readFileSync(file));
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    stop: () =>
      new Promise<void>((done) => {
        server.close(() => done());
        server.closeAllConnections();
      }),
  };
}
