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
  /**
   * Delays the requests that match `pattern`. Without a pattern, delays all requests. 0 ms removes
   * the delay.
   */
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
  requests: (pattern?: Pattern) => LoggedRequest[];
  clearFaults: () => void;
  reset: () => void;
}

interface Rule {
  pattern: Pattern;
  /** For how many more requests the rule applies. */
  remaining: number;
}

const describeRequest = ({ method, url }: FastifyRequest) => `${method} ${url}`;

const matches = (pattern: Pattern, description: string) =>
  typeof pattern === 'string'
    ? description.includes(pattern)
    : new RegExp(pattern).test(description);

/** Finds the latest rule that matches a request, and reduces the number of its remaining uses. */
function applyRule<AnyRule extends Rule>(rules: AnyRule[], request: FastifyRequest) {
  const rule = rules.findLast(
    (each) => each.remaining > 0 && matches(each.pattern, describeRequest(request)),
  );
  if (rule) rule.remaining -= 1;
  return rule;
}

/**
 * Test controls and CORS preflights are never logged, delayed or made to fail. If a preflight
 * failed, the browser wouldn't send the actual request.
 */
const isIgnored = ({ method, url }: FastifyRequest) =>
  method === 'OPTIONS' || url.startsWith('/test/');

export function addNetworkControls(server: FastifyInstance): NetworkControls {
  let delays: { ms: number; pattern: Pattern }[] = [];
  let holds: { pattern: Pattern; released: Promise<void> }[] = [];
  let fakeResponses: (Rule & { status: number; body: unknown })[] = [];
  let droppedResponses: Rule[] = [];
  let log: { description: string; logged: LoggedRequest }[] = [];
  const loggedRequests = new WeakMap<FastifyRequest, LoggedRequest>();

  server.addHook('onRequest', async (request) => {
    if (isIgnored(request)) return;
    const { pathname, searchParams } = new URL(request.url, 'http://localhost');
    const logged: LoggedRequest = {
      method: request.method,
      path: pathname,
      query: Object.fromEntries(searchParams),
      headers: request.headers,
      body: undefined,
    };
    loggedRequests.set(request, logged);
    log.push({ description: describeRequest(request), logged });
  });

  server.addHook('preHandler', async (request, reply) => {
    if (isIgnored(request)) return;
    loggedRequests.get(request)!.body = request.body;

    const description = describeRequest(request);
    const matchingDelays = delays.filter(({ pattern }) => matches(pattern, description));
    if (matchingDelays.length) await sleep(Math.max(...matchingDelays.map(({ ms }) => ms)));
    for (const { pattern, released } of holds) {
      if (matches(pattern, description)) await released;
    }

    const fake = applyRule(fakeResponses, request);
    if (!fake) return;
    if (fake.status === 0) {
      reply.hijack();
      request.raw.socket.destroy();
      return reply;
    }
    return reply.code(fake.status).send(fake.body);
  });

  server.addHook('onSend', async (request) => {
    if (isIgnored(request)) return;
    if (applyRule(droppedResponses, request)) request.raw.socket.destroy();
  });

  function clearFaults() {
    delays = [];
    holds = [];
    fakeResponses = [];
    droppedResponses = [];
  }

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
      fakeResponses.push({ pattern, status: 200, body, remaining: times });
    },
    fail(
      pattern,
      status,
      body = { status: 'error', message: `Failure ${status}` },
      times = Infinity,
    ) {
      fakeResponses.push({ pattern, status, body, remaining: times });
    },
    dropResponses(pattern, times = Infinity) {
      droppedResponses.push({ pattern, remaining: times });
    },
    requests: (pattern = '') =>
      log.filter(({ description }) => matches(pattern, description)).map(({ logged }) => logged),
    clearFaults,
    reset() {
      clearFaults();
      log = [];
    },
  };
}
