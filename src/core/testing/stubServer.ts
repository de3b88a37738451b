/*
 * Runs a local HTTP server that stands in for the API during tests. Each request is recorded, then
 * answered from a map keyed by method and path. Starting the server also points `Config` at it, so
 * code under test must read those settings after the start. Tests register answers with `on`,
 * inspect what arrived, and can call `reset` between cases.
 */
import { createServer, type IncomingHttpHeaders } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Config } from '../config';

type RecordedRequest = { method: string; path: string; headers: IncomingHttpHeaders; body: string };
type Reply = { status?: number; body?: unknown };

const MAINTENANCE = '/api/v3/core/settings?filter[name]=maintenance-mode';

/** A server for one test, which sends the given responses and records the requests. */
export const startStubServer = async () => {
  const requests: RecordedRequest[] = [];
  const replies = new Map<string, Reply | ((request: RecordedRequest) => Reply)>();
  const maintenance = (settings: unknown[]) =>
    void replies.set(`GET ${MAINTENANCE}`, { body: { data: { settings } } });
  maintenance([]);

  const server = createServer(async (request, response) => {
    const body = Buffer.concat(await request.toArray()).toString();
    const { method = '', headers } = request;
    // `decodeURI` turns `%5Bname%5D` into `[name]`, so keys can be written in readable form.
    // Escapes of reserved characters, such as `%2F`, stay encoded.
    const path = decodeURI(request.url ?? '');
    const recorded = { method, path, headers, body };
    requests.push(recorded);
    // A request without a registered reply gets status 200 and `{}`.
    const reply = replies.get(`${method} ${path}`);
    const result = typeof reply === 'function' ? reply(recorded) : reply;
    const content = result?.body ?? {};
    const isText = typeof content === 'string';
    response.writeHead(result?.status ?? 200, {
      'content-type': isText ? 'text/plain' : 'application/json',
    });
    response.end(isText ? content : JSON.stringify(content));
  });
  // Port 0 lets the system pick a free port, which is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  Config.API_PATH = url;
  Config.API_INBOX_BASE_PATH = `${url}inbox/`;

  return {
    url,
    /** All requests except those for the maintenance settings. */
    requests: () => requests.filter(({ path }) => path !== MAINTENANCE),
    maintenanceRequests: () => requests.filter(({ path }) => path === MAINTENANCE),
    /** `request` is the method and the path, such as "GET /api/v3/core/blog". */
    on: (request: string, reply: Reply | ((request: RecordedRequest) => Reply)) =>
      void replies.set(request, reply),
    maintenance,
    reset() {
      // Emptied in place, because the request handler and both getters share this array.
      requests.length = 0;
      replies.clear();
      maintenance([]);
    },
    stop: () =>
      new Promise((resolve) => {
        server.close(resolve);
        // `close` waits for open connections, so idle keep-alive ones would otherwise delay the
        // promise.
        server.closeAllConnections();
      }),
  };
};
