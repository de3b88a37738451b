import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';

import * as files from './files';
import { IDLE_TIMEOUT_MS } from './idleTimeout';
import { mockDevice } from './testing/mockDevice';

/** The uploaded files, by name. The server of this test returns them for downloads. */
const stored = new Map<string, Buffer>();
let server: Server;
let serverUrl: string;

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
  serverUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});

afterAll(() => server.close());

const bytes = Uint8Array.from([0xff, 0, ...Buffer.from(' bytes')]);

test('uploads and downloads files with special characters in their names', async () => {
  const folder = `${files.documentCacheFolder}/Vantorel`;
  for (const name of ['plain.pdf', 'räkning 100% #2?.pdf', 'escaped%20blank.pdf']) {
    const path = `${folder}/${name}`;
    await files.writeFile(path, bytes);
    const url = `${serverUrl}/${encodeURIComponent(name)}`;
    expect(await files.putFile(url, path, {})).toEqual({ status: 201 });
    await files.remove(path);
    expect(await files.exists(path)).toBe(false);
    const response = await files.fetchFile(url);
    expect(response.data).toBe(btoa('\xff\x00 bytes'));
    await files.writeFile(`${path}.part`, response.bytes);
    await files.rename(`${path}.part`, path);
    await files.openFile(path);
  }
  expect(mockDevice.viewed).toHaveLength(3);
  await files.remove(folder);
  await files.remove(folder);
  expect(await files.exists(folder)).toBe(false);
});

test("returns the status and body of an error response when a file can't be downloaded", async () => {
  const response = await files.fetchFile(`${serverUrl}/missing`);
  expect(response.status).toBe(404);
  expect(response.headers['x-kind']).toBe('file');
  expect(response.json()).toEqual({ message: 'gone' });
  // If the server can't be reached, the error has no message: the app shows a translated one
  // instead.
  await expect(files.fetchFile('http://localhost:1')).rejects.toMatchObject({ message: '' });
});

test('aborts a download after a minute without data', async () => {
  const timeouts = jest.spyOn(globalThis, 'setTimeout').mock.calls;
  const idleTimeouts = () => timeouts.filter(([, time]) => time === IDLE_TIMEOUT_MS);
  const transfer = files.fetchFile(`${serverUrl}/half`);
  // The timeout starts with the request, and again with each part of the response.
  while (idleTimeouts().length < 2) await new Promise(setImmediate);
  idleTimeouts().at(-1)![0]();
  await expect(transfer).rejects.toMatchObject({ message: '' });
});

test.each([28, 36])(
  'saves downloads in the Download folder of Android (API level %i)',
  async (apiLevel) => {
    jest.resetModules();
    const { PermissionsAndroid, Platform } =
      require('react-native') as typeof import('react-native');
    Object.defineProperties(Platform, { OS: { value: 'android' }, Version: { value: apiLevel } });
    const requestPermission = jest
      .spyOn(PermissionsAndroid, 'request')
      .mockResolvedValue('granted');
    const android = require('./files') as typeof files;
    const { mockDevice: androidDevice } =
      require('./testing/mockDevice') as typeof import('./testing/mockDevice');
    await android.writeFile(`${android.downloadFolder}/Vantorel/quote.pdf`, bytes);
    await android.writeFile(`${android.documentCacheFolder}/file.pdf`, bytes);
    expect(androidDevice.downloads).toEqual(['Download/Vantorel/quote.pdf']);
    expect(requestPermission).toHaveBeenCalledTimes(apiLevel < 29 ? 1 : 0);
  },
);
