import type { AddressInfo } from 'node:net';
import { WebSocketServer, type WebSocket as Connection } from 'ws';
import { Config } from '@/core/config';
import { AccountStore, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { until } from '../testing/until';
import { RealtimeClient } from './realtimeClient';

let server: WebSocketServer;
let connections: Connection[];
let received: string[];
let pongs: number;
let urls: string[];
let client: RealtimeClient;
let onEnd: jest.Mock;

beforeAll(async () => {
  server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  await new Promise((resolve) => server.once('listening', resolve));
  Config.SOCKET_PATH = `ws://127.0.0.1:${(server.address() as AddressInfo).port}/realtime`;
  server.on('connection', (connection, { url }) => {
    connections.push(connection);
    urls.push(url!);
    connection.on('message', (text) => received.push(String(text)));
    connection.on('pong', () => (pongs += 1));
  });
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
  app.state.user = { tenant: { id: 7 } };
  await AccountStore.setUserDetails({ id: 201 });
  await TokenStore.setUserToken({ id: 201, token_type: 'Bearer', access_token: 'a+b' });
});
afterAll(() => server.close());

beforeEach(() => {
  onEnd = jest.fn();
  [connections, received, urls, pongs] = [[], [], [], 0];
  client = new RealtimeClient(201, onEnd);
  RealtimeClient.isPingSupported = false;
});
afterEach(() => {
  client.disconnect();
  connections.forEach((connection) => connection.terminate());
});

/** Waits until the server and the client have received each other's messages. */
const exchangeMessages = async () => {
  const before = pongs;
  const [connection] = connections;
  connection?.ping();
  await until(() => pongs > before || connection?.readyState !== WebSocket.OPEN);
};

/** Connects, and waits until the client has answered a ping. */
const connect = async () => {
  await client.onConnect();
  await until(() => connections.length);
  await exchangeMessages();
};

/** Advances the clock second by second, so that the sockets can exchange messages in between. */
const passSeconds = async (seconds: number, onMessage?: () => void) => {
  for (let second = 0; second < seconds; second += 1) {
    const before = received.length;
    jest.advanceTimersByTime(1000);
    await exchangeMessages();
    if (received.length > before) onMessage?.();
  }
};

test("receives realtime events from the user's own channel", async () => {
  const events: unknown[] = [];
  client.subscribe();
  client.listen((...event) => events.push(event));
  await connect();
  expect(urls).toEqual(['/realtime?token=a%2Bb&tenant_id=7']);
  await passSeconds(3);
  await until(() => received.length);
  expect(JSON.parse(received[0])).toEqual({
    action: 'join',
    channels: ['user.201'],
    data: { user_id: 201 },
  });

  for (const text of ['pong', '{', '"name"', '{"name":"ticket.created","data":{"id":1}}'])
    connections[0].send(text);
  await until(() => events.length);
  expect(events).toEqual([['ticket.created', { id: 1 }]]);
});

test("reports a failure if the server connection isn't open after 15 seconds", async () => {
  client.subscribe();
  await passSeconds(14);
  expect(onEnd).not.toHaveBeenCalled();
  await passSeconds(2);
  expect(onEnd).toHaveBeenCalledTimes(1);
  await client.onConnect();
  await passSeconds(6);
  expect(connections).toEqual([]);
});

test('reports a lost connection after eleven missed pongs when the server never answered', async () => {
  await connect();
  await passSeconds(235);
  expect(received).toEqual(Array(11).fill('{"action":"ping"}'));
  expect(onEnd).not.toHaveBeenCalled();
  await passSeconds(10);
  expect(onEnd).toHaveBeenCalledTimes(1);
  await until(() => connections[0].readyState === WebSocket.CLOSED);
});

test('reports a lost connection within a minute when the server stops answering', async () => {
  await connect();
  await passSeconds(45, () => connections[0].send('pong'));
  await passSeconds(30);
  expect(onEnd).not.toHaveBeenCalled();
  await passSeconds(30);
  expect(onEnd).toHaveBeenCalledTimes(1);
});

test('reports a lost connection as soon as a sleeping phone wakes up', async () => {
  await connect();
  await passSeconds(25, () => connections[0].send('pong'));
  // Browsers delay the timers of a hidden tab by up to a minute. Such a delay doesn't mean that the
  // device has slept.
  jest.setSystemTime(Date.now() + 45_000);
  await passSeconds(20, () => connections[0].send('pong'));
  expect(onEnd).not.toHaveBeenCalled();
  jest.setSystemTime(Date.now() + 3_600_000);
  await passSeconds(20);
  expect(onEnd.mock.calls).toEqual([[true]]);
});

test('closes a realtime connection after twelve minutes, even if the server still answers', async () => {
  await connect();
  await passSeconds(715, () => connections[0].send('pong'));
  expect(received).toHaveLength(35);
  expect(connections[0].readyState).toBe(WebSocket.OPEN);
  onEnd.mockClear();
  await passSeconds(10);
  await until(() => onEnd.mock.calls.length);
});

test("doesn't open a realtime connection after `disconnect`", async () => {
  const connection = jest.spyOn(globalThis, 'WebSocket');
  const connecting = client.onConnect();
  client.disconnect();
  await connecting;
  expect(connection).not.toHaveBeenCalled();
  connection.mockRestore();
});

test('closes a connection that opens only after `disconnect`, as on Android', async () => {
  jest.spyOn(WebSocket.prototype, 'close').mockImplementationOnce(() => {});
  await client.onConnect();
  client.disconnect();
  await until(() => connections[0]?.readyState === WebSocket.CLOSED);
});
