import { HttpError } from './errors.ts';
import type { AddressInfo } from 'node:net';
import { setInterval } from 'node:timers';
import Fastify from 'fastify';
import { type Data, type Maintenance, seed } from './data.ts';
import { createApi } from './api.ts';
import { updateDueBookings } from './bookingLifecycle.ts';
import { addNetworkControls, type NetworkControls } from './controls/networkControls.ts';
import { addControlRoutes } from './controls/controlRoutes.ts';
import { type AdditionalData, createPushService } from './push.ts';
import { createPartnerLine } from './partnerLine.ts';
import { createRealtimeService } from './realtime.ts';
import { type BookingControls, createBookingControls } from './controls/bookingControls.ts';
import { addRoutes } from './routes/index.ts';
import { createMessageControls, type MessageControls } from './controls/messageControls.ts';
import { enableCors, addBodyParsers } from './http.ts';

export { appSettingsFor } from './settings.ts';
export type { LoggedRequest, Pattern } from './controls/networkControls.ts';
export type { Data } from './data.ts';

export interface DevServer extends NetworkControls, BookingControls, MessageControls {
  /** The URL of the server, which ends with "/". */
  url: string;
  /** The server's data. Tests may read and change it. */
  data: Data;
  maintenance: (state: Partial<Maintenance>) => void;
  /** Sends a push notification. Returns the number of open apps that received it. */
  push: (userId: number, additionalData: AdditionalData) => number;
  /** Sends a realtime event. Returns the number of connections that received it. */
  emit: (userId: number, eventName: string, data?: unknown) => number;
  stop: () => Promise<void>;
}

/** Starts a server on localhost. For port 0, the system chooses a free port. */
export async function startDevServer({ port = 0 }: { port?: number } = {}): Promise<DevServer> {
  const server = Fastify({
    forceCloseConnections: true,
    bodyLimit: 50 * 1024 * 1024,
    routerOptions: { ignoreTrailingSlash: true },
  });
  const data = seed();

  enableCors(server);
  addBodyParsers(server);
  const controls = addNetworkControls(server);
  const push = createPushService(server);
  const realtime = createRealtimeService(data);
  const partnerLine = createPartnerLine();
  server.server.on('upgrade', (request, socket, head) =>
    (request.url === '/line' ? partnerLine : realtime).upgrade(request, socket, head),
  );

  server.setErrorHandler((error, _request, reply) => {
    if (error instanceof HttpError) return reply.code(error.status).send(error.body);
    const status = (error as { statusCode?: number }).statusCode ?? 500;
    // Log errors of the server itself, so that they aren't mistaken for errors of the app.
    if (status >= 500) console.error(error);
    return reply.code(status).send({ status: 'error', message: (error as Error).message });
  });
  server.setNotFoundHandler((request, reply) =>
    reply
      .code(404)
      .send({ status: 'error', message: `Unknown path ${request.method} ${request.url}` }),
  );

  const context = { data, emit: realtime.emit };
  const clock = setInterval(() => updateDueBookings(context), 1000);
  clock.unref();

  const devServer: DevServer = {
    ...controls,
    url: '',
    data,
    maintenance: (state) => void Object.assign(data.maintenance, state),
    push: push.send,
    ...createBookingControls(context, push),
    ...createMessageControls(context),
    emit: realtime.emit,
    reset() {
      Object.assign(data, seed());
      controls.reset();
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

  addControlRoutes(server, devServer);
  addRoutes(createApi(server, { url: () => devServer.url, ...context }));

  await server.listen({ port, host: '127.0.0.1' });
  devServer.url = `http://127.0.0.1:${(server.server.address() as AddressInfo).port}/`;
  return devServer;
}
