/*
 * Starts the development server and returns the object that controls it. Requests pass the CORS
 * hook and the body parsers before they reach the control routes or the API routes, and errors end
 * in one handler. All services share a single `data` object, which is empty during the setup and
 * is filled by `seed` once the port is known. `reset` fills it again and drops the open
 * connections, while a timer keeps bookings up to date until `stop`.
 */
import type { AddressInfo } from 'node:net';
import { setInterval } from 'node:timers';
import Fastify from 'fastify';
import { createApi } from './api.ts';
import { updateDueBookings } from './bookingLifecycle.ts';
import { type BookingControls, createBookingControls } from './controls/bookingControls.ts';
import { addControlRoutes } from './controls/controlRoutes.ts';
import { createMessageControls, type MessageControls } from './controls/messageControls.ts';
import { addNetworkControls, type NetworkControls } from './controls/networkControls.ts';
import {
  createNotificationControls,
  type NotificationControls,
} from './controls/notificationControls.ts';
import { type Data, type Maintenance, seed } from './data.ts';
import { HttpError } from './errors.ts';
import { enableCors, addBodyParsers } from './http.ts';
import { createPartnerLine } from './partnerLine.ts';
import { createPushService } from './push.ts';
import { createRealtimeService } from './realtime.ts';
import { addRoutes } from './routes/index.ts';

export { appSettingsFor } from './settings.ts';
export type { LoggedRequest, Pattern } from './controls/networkControls.ts';
export type { Data } from './data.ts';

export interface DevServer
  extends NetworkControls, BookingControls, MessageControls, NotificationControls {
  /** The URL of the server, which ends with "/". */
  url: string;
  data: Data;
  maintenance: (state: Partial<Maintenance>) => void;
  /** Sends a realtime event. Returns the number of connections that received it. */
  emit: (userId: number, eventName: string, data?: unknown) => number;
  stop: () => Promise<void>;
}

/** Starts a server on localhost. For port 0, the system chooses a free port. */
export async function startDevServer({ port = 0 }: { port?: number } = {}): Promise<DevServer> {
  // Open connections, such as event streams, would otherwise keep `server.close()` waiting.
  const server = Fastify({
    forceCloseConnections: true,
    bodyLimit: 50 * 1024 * 1024,
    routerOptions: { ignoreTrailingSlash: true },
  });
  // Filled when the server has started: the records contain links with its port.
  const data = {} as Data;

  enableCors(server);
  addBodyParsers(server);
  const networkControls = addNetworkControls(server);
  const pushService = createPushService(server);
  const realtime = createRealtimeService(data);
  const partnerLine = createPartnerLine();
  // Only the exact URL `/line` goes to the partner line; every other upgrade goes to the realtime
  // service.
  server.server.on('upgrade', (request, socket, head) =>
    (request.url === '/line' ? partnerLine : realtime).upgrade(request, socket, head),
  );

  server.setErrorHandler((error, _request, reply) => {
    if (error instanceof HttpError) return reply.code(error.status).send(error.body);
    // Fastify's own errors bring a status, such as 413 for a body above `bodyLimit`. Errors
    // without one count as 500.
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
  const devServer: DevServer = {
    ...networkControls,
    url: '',
    data,
    // Merges the given fields, so those left out keep their values.
    maintenance: (state) => void Object.assign(data.maintenance, state),
    ...createBookingControls(context),
    ...createNotificationControls(context, pushService),
    ...createMessageControls(context),
    emit: realtime.emit,
    reset() {
      // Copy into the same object instead of replacing it: the services and `context` hold a
      // reference to it and would go on with the old records.
      Object.assign(data, seed(devServer.url));
      networkControls.reset();
      realtime.disconnect();
      partnerLine.disconnect();
    },
    async stop() {
      // `updateTimer` is declared further down, so `stop` must not run before the start has
      // finished.
      clearInterval(updateTimer);
      realtime.disconnect();
      partnerLine.disconnect();
      await server.close();
    },
  };

  addControlRoutes(server, devServer);
  // The URL is passed as a function because it is still empty here. Routes have to be added before
  // `listen`, as Fastify refuses new ones afterwards.
  addRoutes(createApi(server, { url: () => devServer.url, ...context }));

  await server.listen({ port, host: '127.0.0.1' });
  // With port 0, the real port can only be read from the socket after `listen`. The URL must be
  // set before `seed` uses it.
  devServer.url = `http://127.0.0.1:${(server.server.address() as AddressInfo).port}/`;
  Object.assign(data, seed(devServer.url));
  const updateTimer = setInterval(() => updateDueBookings(context), 1000);
  // The timer alone doesn't keep the process running.
  updateTimer.unref();
  return devServer;
}
