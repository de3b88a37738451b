import { createServer, type IncomingHttpHeaders } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Config } from '../config';

type Asked = { method: string; path: string; headers: IncomingHttpHeaders; body: string };
type Reply = { status?: number; body?: unknown };

const MAINTENANCE = '/api/v3/core/settings?filter[name]=maintenance-mode';

/** A server of one's own for a test: it answers as it is told and remembers what it was asked. */
export const startStubServer = async () => {
  const asked: Asked[] = [];
  const replies = new Map<string, Reply | ((asked: Asked) => Reply)>();
  const maintenance = (settings: unknown[]) =>
    void replies.set(`GET ${MAINTENANCE}`, { body: { data: { settings } } });
  maintenance([]);

  const server = createServer(async (request, response) => {
    const body = Buffer.concat(await request.toArray()).toString();
    const { method = '', headers } = request;
    const path = decodeURI(request.url ?? '');
    const question = { method, path, headers, body };
    asked.push(question);
    const reply = replies.get(`${method} ${path}`);
    const answer = typeof reply === 'function' ? reply(question) : reply;
    const content = answer?.body ?? {};
    const isText = typeof content === 'string';
    response.writeHead(answer?.status ?? 200, {
      'content-type': isText ? 'text/plain' : 'application/json',
    });
    response.end(isText ? content : JSON.stringify(content));
  });
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  Config.API_PATH = url;
  Config.API_INBOX_BASE_PATH = `${url}inbox/`;

  return {
    url,
    /** What was asked besides the maintenance settings. */
    asked: () => asked.filter(({ path }) => path !== MAINTENANCE),
    maintenanceAsked: () => asked.filter(({ path }) => path === MAINTENANCE),
    on: (question: string, reply: Reply | ((asked: Asked) => Reply)) =>
      void replies.set(question, reply),
    maintenance,
    reset() {
      asked.length = 0;
      replies.clear();
      maintenance([]);
    },
    stop: () =>
      new Promise((resolve) => {
        server.close(resolve);
        server.closeAllConnections();
      }),
  };
};
