import type { FastifyInstance, FastifyReply, FastifyRequest, HTTPMethods } from 'fastify';
import {
  checkBody,
  type RequestSchema,
  type Query,
  readQuery,
  HttpError,
} from './requestSchema.ts';
import type { Data } from './data.ts';
import { updateDueBookings } from './bookingLifecycle.ts';
import { INBOX_KEY } from './settings.ts';
import type { Person } from './seed/people.ts';

export interface RequestContext {
  data: Data;
  /** The signed-in person; only paths that anybody may ask have none. */
  me: Person;
  params: Record<string, string>;
  query: Query;
  // The contract has checked the field names; what stands in them is the handler's business.
  body: Record<string, any>;
  request: FastifyRequest;
  reply: FastifyReply;
}

export type Handler = (context: RequestContext) => unknown;

export interface Api {
  /** The address at which this agency is reached, with a closing "/". */
  url: () => string;
  data: Data;
  emit: (userId: number, name: string, data?: unknown) => number;
  on: (method: HTTPMethods, path: string, schema: RequestSchema, handle: Handler) => void;
}

/** The back-end's envelope around every answer of the core services. */
export const ok = (data: unknown, more: object = {}) => ({ status: 'success', data, ...more });

function authenticate(
  request: FastifyRequest,
  who: RequestSchema['who'],
  data: Data,
): Person | undefined {
  if (who === 'anybody') return undefined;
  if (who === 'inbox') {
    if (request.headers.token !== INBOX_KEY) throw new HttpError(401, 'Unknown inbox token');
    return undefined;
  }
  const [kind, token] = (request.headers.authorization ?? '').split(' ');
  const holder = kind === 'Bearer' ? data.tokens.get(token) : undefined;
  if (holder === undefined || (holder === 'app' && who !== 'app')) {
    throw new HttpError(401, 'Unauthenticated.');
  }
  return holder === 'app' ? undefined : data.people.find((person) => person.id === holder);
}

/** The app asks before every change whether it may; a change that comes all the same is a mistake. */
function refuseInMaintenance({ maintenance }: Data) {
  const on = (value: unknown) => (typeof value === 'string' ? value === '1' : Boolean(value));
  if (on(maintenance.fully_closed) || on(maintenance.read_only)) {
    throw new HttpError(503, 'The service is under maintenance.');
  }
}

export function createApi(server: FastifyInstance, parts: Pick<Api, 'url' | 'data' | 'emit'>): Api {
  return {
    ...parts,
    on(method, path, schema, handle) {
      server.route({
        method,
        url: path,
        handler: async (request, reply) => {
          const { data } = parts;
          updateDueBookings(parts);
          if (method !== 'GET' && path.startsWith('/api/v3/')) refuseInMaintenance(data);
          const me = authenticate(request, schema.who, data);
          const query = readQuery(request.url.split('?')[1] ?? '', schema);
          const body = (request.body ?? {}) as Record<string, unknown>;
          if (!Buffer.isBuffer(body)) checkBody(body, schema);
          return handle({
            data,
            me: me as Person,
            params: request.params as Record<string, string>,
            query,
            body,
            request,
            reply,
          });
        },
      });
    },
  };
}
