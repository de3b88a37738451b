import { setTimeout as sleep } from 'node:timers/promises';
import type { FastifyInstance, FastifyRequest } from 'fastify';

/** A part of "METHOD /path?query", or an expression that matches it. */
export type Pattern = string | RegExp;

export interface LoggedRequest {
  method: string;
  path: string;
  query: Record<string, string>;
  headers: Record<string, string | string[] | undefined>;
  body: unknown;
}

export interface TestControls {
  /** Makes matching requests wait; 0 ms ends it. Without a pattern it holds for all. */
  delay: (ms: number, pattern?: Pattern) => void;
  /** Keeps matching requests from being answered until the function that it gives is called. */
  hold: (pattern: Pattern) => () => void;
  /** Answers matching requests with a failure, `times` times or until `reset`. Status 0 cuts the connection. */
  fail: (pattern: Pattern, status: number, body?: unknown, times?: number) => void;
  /** Does what matching requests ask, and cuts the connection in place of the answer. */
  dropResponses: (pattern: Pattern, times?: number) => void;
  /** What was asked so far, in order. */
  requests: (pattern?: Pattern) => LoggedRequest[];
  /** Ends all trouble that was made so. */
  clearFaults: () => void;
  reset: () => void;
}

const line = (request: { method: string; url: string }) => `${request.method} ${request.url}`;

const matches = (pattern: Pattern, text: string) =>
  typeof pattern === 'string' ? text.includes(pattern) : new RegExp(pattern).test(text);

/** Lets tests make the agency slow or failing, and look over its shoulder. */
export function addTestControls(server: FastifyInstance): TestControls {
  let delays: { ms: number; pattern: Pattern }[] = [];
  let holds: { pattern: Pattern; released: Promise<void> }[] = [];
  let failures: { pattern: Pattern; status: number; body: unknown; left: number }[] = [];
  let losses: { pattern: Pattern; left: number }[] = [];
  let log: { line: string; logged: LoggedRequest }[] = [];
  const entries = new WeakMap<FastifyRequest, LoggedRequest>();
  const isLever = (url: string) => url.startsWith('/agency/');

  server.addHook('onRequest', async (request) => {
    if (isLever(request.url) || request.method === 'OPTIONS') return;
    const { pathname, searchParams } = new URL(request.url, 'http://agency');
    const logged: LoggedRequest = {
      method: request.method,
      path: pathname,
      query: Object.fromEntries(searchParams),
      headers: request.headers,
      body: undefined,
    };
    entries.set(request, logged);
    log.push({ line: line(request), logged });
  });

  server.addHook('preHandler', async (request, reply) => {
    if (isLever(request.url)) return;
    const logged = entries.get(request);
    if (logged) logged.body = request.body;
    const text = line(request);

    const wait = Math.max(
      0,
      ...delays.filter((each) => matches(each.pattern, text)).map((each) => each.ms),
    );
    if (wait) await sleep(wait);
    for (const { pattern, released } of holds) if (matches(pattern, text)) await released;

    const failure = failures.find((each) => each.left > 0 && matches(each.pattern, text));
    if (!failure) return;
    failure.left -= 1;
    if (failure.status === 0) {
      reply.hijack();
      request.raw.socket.destroy();
      return reply;
    }
    return reply.code(failure.status).send(failure.body);
  });

  server.addHook('onSend', async (request) => {
    // A browser first asks whether it may ask: without that answer, nothing would be done.
    if (isLever(request.url) || request.method === 'OPTIONS') return;
    const loss = losses.find((each) => each.left > 0 && matches(each.pattern, line(request)));
    if (!loss) return;
    loss.left -= 1;
    request.raw.socket.destroy();
  });

  const heal = () => {
    delays = [];
    holds = [];
    failures = [];
    losses = [];
  };

  return {
    delay(ms, pattern = '') {
      delays = delays.filter((each) => String(each.pattern) !== String(pattern));
      if (ms) delays.push({ ms, pattern });
    },
    hold(pattern) {
      const { promise: released, resolve: release } = Promise.withResolvers<void>();
      holds.push({ pattern, released });
      return release;
    },
    fail(
      pattern,
      status,
      body = { status: 'error', message: `Failure ${status}` },
      times = Infinity,
    ) {
      failures.unshift({ pattern, status, body, left: times });
    },
    dropResponses: (pattern, times = Infinity) => void losses.unshift({ pattern, left: times }),
    requests: (pattern = '') =>
      log.filter((each) => matches(pattern, each.line)).map((each) => each.logged),
    clearFaults: heal,
    reset() {
      heal();
      log = [];
    },
  };
}
