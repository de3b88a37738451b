import { setTimeout as sleep } from 'node:timers/promises';
import type { FastifyInstance, FastifyRequest } from 'fastify';

/** Selects requests: a part of "METHOD /path?query", or a regular expression for it. */
export type Pattern = string | RegExp;

export interface LoggedRequest {
  method: string;
  path: string;
  query: Record<string, string>;
  headers: Record<string, string | string[] | undefined>;
  body: unknown;
}

export interface NetworkControls {
  /** Delays matching requests, or all without a pattern. 0 ms removes the delay. */
  delay: (ms: number, pattern?: Pattern) => void;
  /** Holds matching requests back until the returned function is called. */
  hold: (pattern: Pattern) => () => void;
  /**
   * Responds to matching requests with status 200 and this body instead of processing them, `times`
   * times or until `reset`.
   */
  respond: (pattern: Pattern, body: unknown, times?: number) => void;
  /** Like `respond`, but with an error status. Status 0 closes the connection. */
  fail: (pattern: Pattern, status: number, body?: unknown, times?: number) => void;
  /** Processes matching requests, but closes the connection instead of sending a response. */
  dropResponses: (pattern: Pattern, times?: number) => void;
  /** Returns the requests so far, in order. */
  requests: (pattern?: Pattern) => LoggedRequest[];
  /** Removes all delays, holds, made-up responses and lost responses. */
  clearFaults: () => void;
  reset: () => void;
}

const describeRequest = (request: { method: string; url: string }) =>
  `${request.method} ${request.url}`;

const matches = (pattern: Pattern, text: string) =>
  typeof pattern === 'string' ? text.includes(pattern) : new RegExp(pattern).test(text);

/** Lets tests delay, fail and log requests. */
export function addNetworkControls(server: FastifyInstance): NetworkControls {
  let delays: { ms: number; pattern: Pattern }[] = [];
  let holds: { pattern: Pattern; released: Promise<void> }[] = [];
  let fakeResponses: { pattern: Pattern; status: number; body: unknown; remaining: number }[] = [];
  let droppedResponses: { pattern: Pattern; remaining: number }[] = [];
  let log: { line: string; logged: LoggedRequest }[] = [];
  const entries = new WeakMap<FastifyRequest, LoggedRequest>();
  const isTestControl = (url: string) => url.startsWith('/test/');

  server.addHook('onRequest', async (request) => {
    if (isTestControl(request.url) || request.method === 'OPTIONS') return;
    const { pathname, searchParams } = new URL(request.url, 'http://localhost');
    const logged: LoggedRequest = {
      method: request.method,
      path: pathname,
      query: Object.fromEntries(searchParams),
      headers: request.headers,
      body: undefined,
    };
    entries.set(request, logged);
    log.push({ line: describeRequest(request), logged });
  });

  server.addHook('preHandler', async (request, reply) => {
    if (isTestControl(request.url)) return;
    const logged = entries.get(request);
    if (logged) logged.body = request.body;
    const text = describeRequest(request);

    const wait = Math.max(
      0,
      ...delays.filter((each) => matches(each.pattern, text)).map((each) => each.ms),
    );
    if (wait) await sleep(wait);
    for (const { pattern, released } of holds) if (matches(pattern, text)) await released;

    const fake = fakeResponses.find((each) => each.remaining > 0 && matches(each.pattern, text));
    if (!fake) return;
    fake.remaining -= 1;
    if (fake.status === 0) {
      reply.hijack();
      request.raw.socket.destroy();
      return reply;
    }
    return reply.code(fake.status).send(fake.body);
  });

  server.addHook('onSend', async (request) => {
    // Don't drop responses to CORS preflights: the browser wouldn't send the actual request.
    if (isTestControl(request.url) || request.method === 'OPTIONS') return;
    const dropped = droppedResponses.find(
      (each) => each.remaining > 0 && matches(each.pattern, describeRequest(request)),
    );
    if (!dropped) return;
    dropped.remaining -= 1;
    request.raw.socket.destroy();
  });

  const clearFaults = () => {
    delays = [];
    holds = [];
    fakeResponses = [];
    droppedResponses = [];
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
    respond(pattern, body, times = Infinity) {
      fakeResponses.unshift({ pattern, status: 200, body, remaining: times });
    },
    fail(
      pattern,
      status,
      body = { status: 'error', message: `Failure ${status}` },
      times = Infinity,
    ) {
      fakeResponses.unshift({ pattern, status, body, remaining: times });
    },
    dropResponses: (pattern, times = Infinity) =>
      void droppedResponses.unshift({ pattern, remaining: times }),
    requests: (pattern = '') =>
      log.filter((each) => matches(pattern, each.line)).map((each) => each.logged),
    clearFaults: clearFaults,
    reset() {
      clearFaults();
      log = [];
    },
  };
}
