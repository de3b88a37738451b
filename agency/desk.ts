import type { FastifyInstance, FastifyReply, FastifyRequest, HTTPMethods } from 'fastify';
import { checkBody, type Contract, type Query, readQuery, Refusal } from './contract.ts';
import type { Data } from './data.ts';
import { passTime } from './life.ts';
import { INBOX_KEY } from './settings.ts';
import type { Person } from './seed/people.ts';

export interface Call {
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

export type Answer = (call: Call) => unknown;

export interface Desk {
  /** The address at which this agency is reached, with a closing "/". */
  url: () => string;
  data: Data;
  emit: (userId: number, name: string, data?: unknown) => number;
  on: (method: HTTPMethods, path: string, contract: Contract, answer: Answer) => void;
}

/** The back-end's envelope around every answer of the core services. */
export const ok = (data: unknown, more: object = {}) => ({ status: 'success', data, ...more });

function admit(request: FastifyRequest, who: Contract['who'], data: Data): Person | undefined {
  if (who === 'anybody') return undefined;
  if (who === 'inbox') {
    if (request.headers.token !== INBOX_KEY) throw new Refusal(401, 'Unknown inbox token');
    return undefined;
  }
  const [kind, token] = (request.headers.authorization ?? '').split(' ');
  const holder = kind === 'Bearer' ? data.tokens.get(token) : undefined;
  if (holder === undefined || (holder === 'app' && who !== 'app')) {
    throw new Refusal(401, 'Unauthenticated.');
  }
  return holder === 'app' ? undefined : data.people.find((person) => person.id === holder);
}

/** The app asks before every change whether it may; a change that comes all the same is a mistake. */
function refuseInMaintenance({ maintenance }: Data) {
  const on = (value: unknown) => (typeof value === 'string' ? value === '1' : Boolean(value));
  if (on(maintenance.fully_closed) || on(maintenance.read_only)) {
    throw new Refusal(503, 'The service is under maintenance.');
  }
}

export function openDesk(
  server: FastifyInstance,
  parts: Pick<Desk, 'url' | 'data' | 'emit'>,
): Desk {
  return {
    ...parts,
    on(method, path, contract, answer) {
      server.route({
        method,
        url: path,
        handler: async (request, reply) => {
          const { data } = parts;
          passTime(parts);
          if (method !== 'GET' && path.startsWith('/api/v3/')) refuseInMaintenance(data);
          const me = admit(request, contract.who, data);
          const query = readQuery(request.url.split('?')[1] ?? '', contract);
          const body = (request.body ?? {}) as Record<string, unknown>;
          if (!Buffer.isBuffer(body)) checkBody(body, contract);
          return answer({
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
