/*
 * Runs `FileTransferService` against a stub server and a mock device. The stub plays two roles:
 * the API, which responds with a signed URL, and the storage at `/bucket`, which delivers the
 * file. The server and the signed-in account are shared by all tests, while the routes and the
 * connection are set up again before each one, so a test overrides only what it needs.
 */
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { mockDevice } from '@/platform/testing/mockDevice';
import { AccountStore, TokenStore } from '../storage';
import '../testing/app';
import { startStubServer } from '../testing/stubServer';
import { FileTransferService } from './fileTransfer';

let backend: Awaited<ReturnType<typeof startStubServer>>;
/**
 * Expects a file URI, which `fileURLToPath` decodes: "Faktura%20mars.pdf" is read from "Faktura
 * mars.pdf".
 */
const contentOf = (path: string) => readFileSync(fileURLToPath(path), 'utf8');

beforeAll(async () => {
  backend = await startStubServer();
  await AccountStore.setUserDetails({ id: 1 });
  // The test of the word counts expects this token in its request, as "Bearer abc".
  await TokenStore.setUserToken({ id: 1, token_type: 'Bearer', access_token: 'abc' });
});
afterAll(() => backend.stop());
beforeEach(() => {
  backend.reset();
  // The offline test turns this off, so each test starts by turning it on.
  mockDevice.connected = true;
  backend.on('GET /bucket', { body: 'pages' });
  backend.on('GET /api/v3/storage/storage/get/?path=x', {
    body: { data: { url: `${backend.url}bucket` } },
  });
});

// What follows the last slash and then the last dot decides, unless the type is a known one:
// "/../../x" gives "x". "x%2F..%2Fy" leaves "%2Fy", which isn't alphanumeric, so the extension
// falls back to "jpg".
test.each([
  ['pdf', 'file.pdf'],
  [undefined, 'file.jpg'],
  ['', 'file.jpg'],
  ['..', 'file.jpg'],
  ['/../../x', 'file.x'],
  ['image/png', 'file.png'],
  ['photo.png', 'file.png'],
  ['application/vnd.openxmlformats-officedocument.wordprocessingml.document', 'file.docx'],
  ['vnd.ms-excel', 'file.xls'],
  ['application/vnd.oasis.opendocument.text', 'file.odt'],
  ['x%2F..%2Fy', 'file.jpg'],
])('saves a downloaded file of the type "%s" as %s', async (type, name) => {
  const { path, file } = await FileTransferService.download({ path: 'x', type });
  expect(path).toBe(`${mockDevice.documents}/${name}`);
  expect(contentOf(path)).toBe('pages');
  expect(file.data).toBe(btoa('pages'));
});

test('encodes the path of a stored file in the URL of its download', async () => {
  // The route has the space decoded but keeps %2F, %26 and %3D. With a bare "&" or "=" in the
  // path, the request wouldn't match it.
  backend.on('GET /api/v3/storage/storage/get/?path=a%2Fb %26c%3D1', {
    body: { data: { url: `${backend.url}bucket` } },
  });
  const { file } = await FileTransferService.download({ path: 'a/b &c=1' });
  expect(file.data).toBe(btoa('pages'));
});

test("rejects with the server's message if a stored file doesn't exist", async () => {
  const body = { status: 'error', message: 'File not found' };
  // The failure is in the body: `downloadFromStorage` throws a body whose `status` is "error"
  // before it looks for a URL.
  backend.on('GET /api/v3/storage/storage/get/?path=x', { body });
  await expect(FileTransferService.download({ path: 'x' })).rejects.toEqual({
    status: 0,
    message: 'File not found',
    reasonKeys: [],
  });
});

// Only the part after the last slash or backslash counts. An encoded slash gets its percent sign
// encoded, so that it stays text when the URI is decoded.
test.each([
  ['Offert 2.pdf', 'Offert 2.pdf'],
  ['Faktura%20mars.pdf', 'Faktura%20mars.pdf'],
  ['../../secret.txt', 'secret.txt'],
  ['..\\..\\boot.ini', 'boot.ini'],
  ['..%2F..%2Fup.txt', '..%252F..%252Fup.txt'],
])('saves the file "%s" from a web page in the downloads as "%s"', async (name, saved) => {
  await FileTransferService.downloadBlob(`${backend.url}bucket`, name);
  expect(contentOf(`${mockDevice.files}/Vantorel/${saved}`)).toBe('pages');
});

test('shortens the name of a saved file that is too long for the file system', async () => {
  // 200 times "ö" and ".pdf" take 404 bytes, more than the 255 allowed. 60 characters and the
  // extension remain, 124 bytes.
  await FileTransferService.downloadBlob(`${backend.url}bucket`, `${'ö'.repeat(200)}.pdf`);
  expect(contentOf(`${mockDevice.files}/Vantorel/${'ö'.repeat(60)}.pdf`)).toBe('pages');
});

// `nameInFolder` returns an empty text for each of these, since nothing or only dots follow the
// last separator.
test.each(['', '.', '..', 'a/', '..\\..'])('rejects "%s" as a file name', async (name) => {
  await expect(FileTransferService.downloadBlob(`${backend.url}bucket`, name)).rejects.toThrow();
});

test('does not save the body of an error response as a file', async () => {
  backend.on('GET /bucket', { status: 403, body: 'expired' });
  const saved = FileTransferService.downloadBlob(`${backend.url}bucket`, 'denied.pdf');
  await expect(saved).rejects.toThrow('403');
  // Reading must fail: the rejection alone wouldn't show that no file was left behind.
  expect(() => contentOf(`${mockDevice.files}/Vantorel/denied.pdf`)).toThrow();
});

test('returns word counts in the order of the documents', async () => {
  // The stub returns the name it was sent, which ties each count to its document.
  backend.on('POST /api/v3/core/text-translations/count-document-words', ({ body }) => ({
    body: { counted: JSON.parse(body).file_name },
  }));
  const documents = ['a', 'b'].map((name) => ({ key: `k-${name}`, name, url: 'x' }));
  expect(await FileTransferService.multipleFilesWordCount(documents)).toEqual([
    { counted: 'a' },
    { counted: 'b' },
  ]);
  // The pattern fits either document, so the test doesn't depend on which request arrives first.
  expect(backend.requests()[0]).toMatchObject({
    body: expect.stringMatching(/^{"file_key":"k-.","file_name":"."}$/),
    headers: { authorization: 'Bearer abc' },
  });
});

test('rejects an upload while offline, but accepts an empty list of files', async () => {
  mockDevice.connected = false;
  // An empty list needs no connection, so it must resolve even here.
  expect(await FileTransferService.multipleUpload([])).toEqual([]);
  const upload = FileTransferService.upload({ uri: 'file:///x', type: 'image/png' });
  await expect(upload).rejects.toMatchObject({ status: 0, reasonKeys: [] });
});
