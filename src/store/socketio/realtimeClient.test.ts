import type { AddressInfo } from 'node:net';
import { WebSocketServer, type WebSocket as Connection } from 'ws';
import { Config } from '@/core/config';
import { AccountStore, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { until } from '../testing/until';
import { RealtimeClient } from './channel';

let server: WebSocketServer;
let connections: Connection[];
let received: string[];
let pongs: number;
let addresses: string[];
let client: RealtimeClient;
let onEnd: jest.Mock;

beforeAll(async () => {
  server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  await new Promise((resolve) => server.once('listening', resolve));
  Config.SOCKET_PATH = `ws://127.0.0.1:${(server.address() as AddressInfo).port}/realtime`;
  server.on('connection', (connection, { url }) => {
    connections.push(connection);
    addresses.push(url!);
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
  [connections, received, addresses, pongs] = [[], [], [], 0];
  client = new RealtimeClient(201, onEnd);
  RealtimeClient.isAnswered = false;
});
afterEach(() => {
  client.disconnect();
  connections.forEach((connection) => connection.terminate());
});

/** Waits until each side has heard what the other has sent. */
const hearAll = async () => {
  const before = pongs;
  const [connection] = connections;
  connection?.ping();
  await until(() => pongs > before || connection?.readyState !== WebSocket.OPEN);
};

/** Until the client itself has answered: timers can't be counted, sockets that close have some, too. */
const connect = async () => {
  await client.onConnect();
  await until(() => connections.length);
  await hearAll();
};

/** Lets time pass second by second, so that sockets get their turn in between. */
const pass = async (seconds: number, answer?: () => void) => {
  for (let second = 0; second < seconds; second += 1) {
    const before = received.length;
    jest.advanceTimersByTime(1000);
    await hearAll();
    if (received.length > before) answer?.();
  }
};

test('joins as soon as it is connected, and passes events on', async () => {
  const events: unknown[] = [];
  client.subscribe();
  client.listen((...event) => events.push(event));
  await connect();
  expect(addresses).toEqual(['/realtime?token=a%2Bb&tenant_id=7']);
  await pass(3);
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

test('has ended when there is no connection within fifteen seconds: it would hear nothing', async () => {
  client.subscribe();
  await pass(14);
  expect(onEnd).not.toHaveBeenCalled();
  await pass(2);
  expect(onEnd).toHaveBeenCalledTimes(1);
  await client.onConnect();
  await pass(6);
  expect(connections).toEqual([]);
});

test('takes a server for gone that leaves eleven pings without an answer', async () => {
  await connect();
  await pass(235);
  expect(received).toEqual(Array(11).fill('{"action":"ping"}'));
  expect(onEnd).not.toHaveBeenCalled();
  await pass(10);
  expect(onEnd).toHaveBeenCalledTimes(1);
  await until(() => connections[0].readyState === WebSocket.CLOSED);
});

test('notices within a minute that a server has fallen silent that used to answer', async () => {
  await connect();
  await pass(45, () => connections[0].send('pong'));
  await pass(30);
  expect(onEnd).not.toHaveBeenCalled();
  await pass(30);
  expect(onEnd).toHaveBeenCalledTimes(1);
});

test('has ended as soon as a phone wakes that has slept: nobody knows what is left of it', async () => {
  await connect();
  await pass(25, () => connections[0].send('pong'));
  // A hidden tab, whose timers run once a minute, is awake.
  jest.setSystemTime(Date.now() + 45_000);
  await pass(20, () => connections[0].send('pong'));
  expect(onEnd).not.toHaveBeenCalled();
  jest.setSystemTime(Date.now() + 3_600_000);
  await pass(20);
  expect(onEnd.mock.calls).toEqual([[true]]);
});

test('closes after twelve minutes, and says so', async () => {
  await connect();
  await pass(715, () => connections[0].send('pong'));
  expect(received).toHaveLength(35);
  expect(connections[0].readyState).toBe(WebSocket.OPEN);
  onEnd.mockClear();
  await pass(10);
  await until(() => onEnd.mock.calls.length);
});

test('does not connect any more once it was left', async () => {
  const connection = jest.spyOn(globalThis, 'WebSocket');
  const connecting = client.onConnect();
  client.disconnect();
  await connecting;
  expect(connection).not.toHaveBeenCalled();
  connection.mockRestore();
});

test('closes what only opens after it was left, as on Android', async () => {
  jest.spyOn(WebSocket.prototype, 'close').mockImplementationOnce(() => {});
  await client.onConnect();
  client.disconnect();
  await until(() => connections[0]?.readyState === WebSocket.CLOSED);
});
