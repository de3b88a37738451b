import type { FastifyInstance } from 'fastify';

export interface AdditionalData {
  type?: string;
  payload?: Record<string, unknown>;
}

export interface PushService {
  /** Returns the number of open apps that received the notification. */
  send: (userId: number, additionalData: AdditionalData) => number;
}

/**
 * Replaces OneSignal during development: the web app receives notifications as server-sent events.
 */
export function createPushService(server: FastifyInstance): PushService {
  const devices = new Set<{ user: string; deliver: (text: string) => void }>();

  server.get('/push', (request, reply) => {
    const { user } = request.query as { user?: string };
    if (!user)
      return reply.code(422).send({ status: 'error', message: 'Missing query key "user"' });
    reply.hijack();
    reply.raw.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-cache' });
    reply.raw.write(': listening\n\n');
    const device = { user, deliver: (text: string) => void reply.raw.write(`data: ${text}\n\n`) };
    devices.add(device);
    request.raw.on('close', () => devices.delete(device));
  });

  return {
    send(userId, additionalData) {
      const body = (additionalData.type ?? '').replaceAll('-', ' ');
      const notification = { title: 'Vantorel', body, additionalData };
      const reached = [...devices].filter((device) => device.user === String(userId));
      for (const device of reached) device.deliver(JSON.stringify({ notification }));
      return reached.length;
    },
  };
}
