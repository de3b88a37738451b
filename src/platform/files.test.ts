import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';

import * as files from './files';
import { IDLE_TIMEOUT_MS } from './idleTimeout';
import * as storage from './storage';
import { mockDevice } from './testing/mockDevice';

/** Keeps what is PUT, and hands it out again. */
const stored = new Map<string, Buffer>();
let server: Server;
let address: string;

beforeAll(async () => {
  server = createServer(async (request, response) => {
    const name = request.url ?? '';
    if (request.method === 'PUT') {
      stored.set(name, Buffer.concat(await request.toArray()));
      return response.writeHead(201).end();
    }
    if (name === '/half') return void response.writeHead(200).write('half');
    const body = stored.get(name);
    response.writeHead(body ? 200 : 404, { 'x-kind': 'file' }).end(body ?? '{"message":"gone"}');
  });
  await new Promise<void>((resolve) => server.listen(0, resolve));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});

afterAll(() => server.close());

const bytes = Uint8Array.from([0xff, 0, ...Buffer.from(' bytes')]);

test('a file goes to a server and comes back, whatever its name', async () => {
  const folder = `${files.documentCacheFolder}/Vantorel`;
  for (const name of ['plain.pdf', 'räkning 100% #2?.pdf', 'escaped%20blank.pdf']) {
    const path = `${folder}/${name}`;
    await files.writeFile(path, bytes);
    const target = `${address}/${encodeURIComponent(name)}`;
    expect(await files.putFile(target, path, {})).toEqual({ status: 201 });
    await files.remove(path);
    expect(await files.exists(path)).toBe(false);
    const answer = await files.fetchFile(target);
    expect(answer.data).toBe(btoa('\xff\x00 bytes'));
    await files.writeFile(`${path}.part`, answer.bytes);
    await files.rename(`${path}.part`, path);
    await files.openFile(path);
  }
  expect(mockDevice.viewed).toHaveLength(3);
  await files.remove(folder);
  await files.remove(folder);
  expect(await files.exists(folder)).toBe(false);
});

test('an error answer can be read', async () => {
  const answer = await files.fetchFile(`${address}/missing`);
  expect(answer.status).toBe(404);
  expect(answer.headers['x-kind']).toBe('file');
  expect(answer.json()).toEqual({ message: 'gone' });
  // Nobody there: the app says so in the user's language.
  await expect(files.fetchFile('http://localhost:1')).rejects.toMatchObject({ message: '' });
});

test('a transfer fails once nothing more has been heard of it for a minute', async () => {
  const timers = jest.spyOn(globalThis, 'setTimeout').mock.calls;
  const minutes = () => timers.filter(([, time]) => time === IDLE_TIMEOUT_MS);
  const transfer = files.fetchFile(`${address}/half`);
  // From the start, and anew from the part that came.
  while (minutes().length < 2) await new Promise(setImmediate);
  minutes().at(-1)![0]();
  await expect(transfer).rejects.toMatchObject({ message: '' });
});

test('stored texts come back', async () => {
  await storage.setItem('a', '1');
  expect(await storage.getItem('a')).toBe('1');
  await storage.removeItem('a');
  expect(await storage.getItem('a')).toBeNull();
});

test.each([28, 36])('Android %i keeps downloads in its Download folder', async (version) => {
  jest.resetModules();
  const { PermissionsAndroid, Platform } = require('react-native') as typeof import('react-native');
  Object.defineProperties(Platform, { OS: { value: 'android' }, Version: { value: version } });
  const ask = jest.spyOn(PermissionsAndroid, 'request').mockResolvedValue('granted');
  const android = require('./files') as typeof files;
  const { mockDevice: androidPhone } =
    require('./testing/mockDevice') as typeof import('./testing/mockDevice');
  await android.writeFile(`${android.downloadFolder}/Vantorel/quote.pdf`, bytes);
  await android.writeFile(`${android.documentCacheFolder}/file.pdf`, bytes);
  expect(androidPhone.downloads).toEqual(['Download/Vantorel/quote.pdf']);
  expect(ask).toHaveBeenCalledTimes(version < 29 ? 1 : 0);
});
