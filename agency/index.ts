import type { AddressInfo } from 'node:net';
import { setInterval } from 'node:timers';
import Fastify from 'fastify';
import { Refusal } from './contract.ts';
import { type Data, type Maintenance, seed } from './data.ts';
import { openDesk } from './desk.ts';
import { passTime } from './life.ts';
import { fitLevers, type Levers } from './levers.ts';
import { leversOverHttp } from './leversOverHttp.ts';
import { type AdditionalData, openPush } from './push.ts';
import { openPartnerLine } from './partnerLine.ts';
import { openRealtime } from './realtime.ts';
import { type BackOffice, openBackOffice } from './backOffice.ts';
import { routes } from './routes/index.ts';
import { openStaff, type Staff } from './staff.ts';
import { allowBrowsers, readBodies } from './wire.ts';

export { settings } from './settings.ts';
export type { Asked, Pattern } from './levers.ts';
export type { Data } from './data.ts';

export interface Agency extends Levers, BackOffice, Staff {
  /** Where the agency is reached, with a closing "/". */
  url: string;
  /** The state itself, to seed and to look at. */
  data: Data;
  maintenance: (state: Partial<Maintenance>) => void;
  /** Delivers a push notification; gives the number of open apps that it reached. */
  push: (userId: number, additionalData: AdditionalData) => number;
  /** Sends a realtime event; gives the number of connections that it reached. */
  emit: (userId: number, eventName: string, data?: unknown) => number;
  stop: () => Promise<void>;
}

/** Starts an agency of its own on this machine; port 0 takes a free one. */
export async function startAgency({ port = 0 }: { port?: number } = {}): Promise<Agency> {
  const server = Fastify({
    forceCloseConnections: true,
    bodyLimit: 50 * 1024 * 1024,
    routerOptions: { ignoreTrailingSlash: true },
  });
  const data = seed();

  allowBrowsers(server);
  readBodies(server);
  const levers = fitLevers(server);
  const push = openPush(server);
  const realtime = openRealtime(data);
  const partnerLine = openPartnerLine();
  server.server.on('upgrade', (request, socket, head) =>
    (request.url === '/line' ? partnerLine : realtime).upgrade(request, socket, head),
  );

  server.setErrorHandler((error, _request, reply) => {
    if (error instanceof Refusal) return reply.code(error.status).send(error.body);
    const status = (error as { statusCode?: number }).statusCode ?? 500;
    // A fault of the agency itself must not pass for one of the app.
    if (status >= 500) console.error(error);
    return reply.code(status).send({ status: 'error', message: (error as Error).message });
  });
  server.setNotFoundHandler((request, reply) =>
    reply
      .code(404)
      .send({ status: 'error', message: `Unknown path ${request.method} ${request.url}` }),
  );

  const house = { data, emit: realtime.emit };
  const clock = setInterval(() => passTime(house), 1000);
  clock.unref();

  const agency: Agency = {
    ...levers,
    url: '',
    data,
    maintenance: (state) => void Object.assign(data.maintenance, state),
    push: push.send,
    ...openBackOffice(house, push),
    ...openStaff(house),
    emit: realtime.emit,
    reset() {
      Object.assign(data, seed());
      levers.reset();
      realtime.disconnect();
      partnerLine.disconnect();
    },
    async stop() {
      clearInterval(clock);
      realtime.disconnect();
      partnerLine.disconnect();
      await server.close();
    },
  };

  leversOverHttp(server, agency);
  routes(openDesk(server, { url: () => agency.url, ...house }));

  await server.listen({ port, host: '127.0.0.1' });
  agency.url = `http://127.0.0.1:${(server.server.address() as AddressInfo).port}/`;
  return agency;
}
