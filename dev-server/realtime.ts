import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocket, WebSocketServer } from 'ws';
import type { Data } from './data.ts';

export interface RealtimeService {
  upgrade: (request: IncomingMessage, socket: Duplex, head: Buffer) => void;
  /** Returns the number of connections that received the event. */
  emit: (userId: number, name: string, data?: unknown) => number;
  disconnect: () => void;
}

/** The realtime service: a WebSocket on which clients join the channel of their user. */
export function createRealtimeService(data: Data): RealtimeService {
  const server = new WebSocketServer({ noServer: true });
  const channels = new Map<WebSocket, Set<string>>();

  function handleMessage(socket: WebSocket, userId: number, text: string) {
    let message: { action?: string; channels?: string[] };
    try {
      message = JSON.parse(text);
    } catch {
      return socket.close(1003, 'Not JSON');
    }
    if (message.action === 'ping') return socket.send('pong');
    if (message.action !== 'join') return socket.close(1003, `Unknown action "${message.action}"`);
    for (const channel of message.channels ?? []) {
      if (channel !== `user.${userId}`) return socket.close(1008, `Not your channel: ${channel}`);
      channels.get(socket)?.add(channel);
    }
  }

  return {
    upgrade(request, socket, head) {
      const { pathname, searchParams } = new URL(request.url ?? '', 'ws://localhost');
      const userId = data.tokens.get(searchParams.get('token') ?? '');
      const reject = (status: string) =>
        socket.end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`);
      if (pathname !== '/realtime') return reject('404 Not Found');
      if (typeof userId !== 'number') return reject('401 Unauthorized');
      if (!searchParams.get('tenant_id')) return reject('422 Unprocessable Content');
      server.handleUpgrade(request, socket, head, (client) => {
        channels.set(client, new Set());
        client.on('message', (message) => handleMessage(client, userId, String(message)));
        client.on('close', () => channels.delete(client));
      });
    },

    emit(userId, name, payload = {}) {
      const joined = [...channels].filter(([, names]) => names.has(`user.${userId}`));
      for (const [socket] of joined) socket.send(JSON.stringify({ name, data: payload }));
      return joined.length;
    },

    disconnect() {
      for (const client of channels.keys()) client.terminate();
    },
  };
}
