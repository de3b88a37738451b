import type { FastifyInstance, FastifyReply, FastifyRequest, HTTPMethods } from 'fastify';
import { updateDueBookings } from './bookingLifecycle.ts';
import type { Data } from './data.ts';
import { HttpError } from './errors.ts';
import { findById } from './lists.ts';
import { checkBody, type RequestSchema, type Query, readQuery } from './requestSchema.ts';
import type { Person } from './seed/people.ts';
import { INBOX_KEY } from './settings.ts';

export interface RequestContext {
  data: Data;
  /** The signed-in user. Undefined on public paths. */
  me: Person;
  params: Record<string, string>;
  query: Query;
  /** Contains only fields that the schema allows. The handler must check their values. */
  body: Record<string, any>;
  request: FastifyRequest;
  reply: FastifyReply;
}

export type Handler = (context: RequestContext) => unknown;

export interface Api {
  url: () => string;
  data: Data;
  emit: (userId: number, name: string, data?: unknown) => number;
  on: (method: HTTPMethods, path: string, schema: RequestSchema, handle: Handler) => void;
}

/** The response format of all paths under /api/v3. */
export const ok = (data: unknown, more: object = {}) => ({ status: 'success', data, ...more });

/**
 * Checks the token of a request. Returns the signed-in user, or undefined if the request needs none.
 */
function authenticate(
  data: Data,
  request: FastifyRequest,
  access: RequestSchema['access'],
): Person | undefined {
  if (access === 'public') return undefined;
  if (access === 'inbox') {
    if (request.headers.token !== INBOX_KEY) throw new HttpError(401, 'Unknown inbox token');
    return undefined;
  }
  const [kind, token] = (request.headers.authorization ?? '').split(' ');
  const holder = kind === 'Bearer' ? data.tokens.get(token) : undefined;
  if (holder === undefined || (holder === 'app' && access !== 'app')) {
    throw new HttpError(401, 'Unauthenticated.');
  }
  return holder === 'app' ? undefined : findById(data.people, holder);
}

/**
 * Rejects changes during maintenance. The app should never get this error, because it checks for
 * maintenance before each change.
 */
function ensureNoMaintenance({ maintenance }: Data) {
  const isOn = (value: unknown) => (typeof value === 'string' ? value === '1' : Boolean(value));
  if (isOn(maintenance.fully_closed) || isOn(maintenance.read_only)) {
    throw new HttpError(503, 'The service is under maintenance.');
  }
}

export const createApi = (server: FastifyInstance, parts: Omit<Api, 'on'>): Api => ({
  ...parts,
  on(method, path, schema, handle) {
    const handler = async (request: FastifyRequest, reply: FastifyReply) => {
      const { data } = parts;
      updateDueBookings(parts);
      if (method !== 'GET' && path.startsWith('/api/v3/')) ensureNoMaintenance(data);
      const me = authenticate(data, request, schema.access) as Person;
      const query = readQuery(request.url.split('?')[1] ?? '', schema);
      const body = (request.body ?? {}) as Record<string, unknown>;
      if (!Buffer.isBuffer(body)) checkBody(body, schema);
      const params = request.params as Record<string, string>;
      return handle({ data, me, params, query, body, request, reply });
    };
    server.route({ method, url: path, handler });
  },
});
