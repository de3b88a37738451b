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

/** Invalid URLs count as "/", which opens the app. */
const pathOf = (url = '') => {
  try {
    return normalize(decodeURIComponent(new URL(url, 'http://x').pathname));
  } catch {
    return '/';
  }
};

/**
 * Web builds for tests contain this URL. `serve` replaces it by that of the development server,
 * whose port is only known at run time.
 */
export const PLACEHOLDER_URL = 'http://dev-server.invalid/';

type Options = {
  serverUrl?: string;
};

/** Serves the built web app. All paths without a file return index.html. */
export async function serve(folder: string, { serverUrl = PLACEHOLDER_URL }: Options = {}) {
  const compressedFiles = new Map<string, Buffer>();
  function readCompressed(file: string) {
    const cached = compressedFiles.get(file);
    if (cached) return cached;
    // Read all files as Latin-1, which preserves every byte: some are fonts, not texts.
    const content = readFileSync(file, 'latin1').replaceAll(
      new URL(PLACEHOLDER_URL).host,
      new URL(serverUrl).host,
    );
    const compressed = gzipSync(Buffer.from(content, 'latin1'));
    compressedFiles.set(file, compressed);
    return compressed;
  }

  const server = createServer((request, response) => {
    const candidates = [join(folder, pathOf(request.url)), join(folder, 'index.html')];
    const file = candidates.find((path) => existsSync(path) && statSync(path).isFile());
    if (!file) {
      response.writeHead(404).end();
      return;
    }
    // These file names contain a hash of the content, so browsers can cache the files forever.
    if (/\/(_expo|assets)\//.test(file)) {
      response.setHeader('Cache-Control', 'max-age=31536000, immutable');
    }
    response.setHeader('Content-Type', types[extname(file)] ?? 'application/octet-stream');
    if (/\.(html|js|json|svg|ttf)$/.test(file)) {
      response.setHeader('Content-Encoding', 'gzip');
      response.end(readCompressed(file));
    } else {
      response.end(readFileSync(file));
    }
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    stop: () =>
      new Promise<void>((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}
