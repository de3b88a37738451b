/*
 * Runs `HttpClient` against a local stub server and a mocked device. A test sets the answers with
 * `backend.on` or `backend.maintenance`, sends a request, and then compares what the server
 * received with the scenes and actions that `app` recorded. The stub lists requests for the
 * maintenance settings apart from the others, so tests can tell a blocked change from one that was
 * sent. Before each test, user 1 is signed in with the token "abc"; tests that need another
 * session change it themselves.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { mockDevice } from '@/platform/testing/mockDevice';
import { Config } from '../config';
import { authHeaders } from './api';
import { HttpClient } from './httpClient';
import { SESSION_ENDED } from './serviceError';
import { AccountStore, TokenStore } from '../storage';
import { app } from '../testing/app';
import { startStubServer } from '../testing/stubServer';

/**
 * Has to match the two translated texts as `throwInMaintenance` joins them, including the space
 * before the line break.
 */
const MAINTENANCE =
  "The application is currently under maintenance. \nWe're working on improvements to serve you better";
const WRONG = 'Something went wrong. Contact support, thank You!';
const CONNECTION = 'Theres a problem with your connection. Please try again';

let backend: Awaited<ReturnType<typeof startStubServer>>;
/**
 * Wraps the flags in the list shape that `fetchMaintenanceState` reads: the first setting's
 * `value.mobile_app`.
 */
const mobileApp = (state: unknown) => [{ value: { mobile_app: state } }];

beforeAll(async () => {
  backend = await startStubServer();
  // The upload test for the inbox service expects this key in the `token` header.
  Config.INBOX_KEY = 'inbox-key';
});
afterAll(() => backend.stop());

// Also reconnects the device, because the offline test leaves it disconnected.
beforeEach(async () => {
  backend.reset();
  app.reset();
  mockDevice.connected = true;
  await AccountStore.setUserDetails({ id: 1 });
  await TokenStore.setUserToken({ id: 1, token_type: 'Bearer', access_token: 'abc' });
});

test('checks for maintenance once before it sends a change to the server', async () => {
  backend.on('POST /api/v3/core/bookings', { body: { data: { id: 5 } } });
  const { data } = await HttpClient.post('/core/bookings', { due: 'x' }, { headers: { a: 'b' } });
  expect(data).toEqual({ data: { id: 5 } });
  expect(backend.requests()).toMatchObject([{ body: '{"due":"x"}', headers: { a: 'b' } }]);
  // The change carries only the headers its caller passed, here `a`. `sendGuarded` uses the
  // session's token for the maintenance request alone.
  expect(backend.requests()[0].headers.authorization).toBeUndefined();
  expect(backend.maintenanceRequests()).toMatchObject([
    { headers: { authorization: 'Bearer abc' } },
  ]);
});

test('sends GET requests while offline, but rejects changes and file transfers', async () => {
  mockDevice.connected = false;
  // All six requests start while the array is built, so each of them sees the device offline.
  for (const request of [
    HttpClient.post('/a'),
    HttpClient.put('/a'),
    HttpClient.delete('/a'),
    HttpClient.download('/a'),
    HttpClient.downloadFromS3('a'),
    HttpClient.uploadToS3({ uri: 'file:///a' }),
  ])
    await expect(request).rejects.toMatchObject({ status: 0, message: CONNECTION });
  // Even the maintenance settings aren't requested, because `sendGuarded` checks the connection
  // first.
  expect([...backend.requests(), ...backend.maintenanceRequests()]).toEqual([]);
  await HttpClient.get('/a');
  expect(backend.requests()).toHaveLength(1);
});

// The flags arrive as strings, numbers or booleans: '1' and 1 count as on; '0', false and 'true'
// don't. An empty list means no maintenance, but an entry without a value is an error, so the
// change is held back.
test.each([
  [
    'rejects a change and opens the maintenance screen if the server is closed',
    mobileApp({ fully_closed: '1', read_only: '0' }),
    MAINTENANCE,
    ['underMaintenance'],
  ],
  [
    'rejects a change if the server is read-only',
    mobileApp({ fully_closed: false, read_only: 1 }),
    MAINTENANCE,
    [],
  ],
  [
    'sends a change if no maintenance flag is on',
    mobileApp({ fully_closed: '0', read_only: 'true' }),
    undefined,
    [],
  ],
  ['sends a change if there are no maintenance settings', [], undefined, []],
  ['rejects a change if the maintenance settings are empty', [{ value: null }], WRONG, []],
])('%s', async (_, settings, refusal, scenes) => {
  backend.maintenance(settings);
  // Turns the outcome into a message, or undefined on success, so that one expectation covers
  // refused and sent changes.
  const change = HttpClient.put('/a').then(
    () => undefined,
    ({ message }) => message,
  );
  expect(await change).toBe(refusal);
  expect(backend.requests()).toHaveLength(refusal ? 0 : 1);
  expect(app.scenes.map(({ key }) => key)).toEqual(scenes);
});

const SETTINGS_REQUEST = 'GET /api/v3/core/settings?filter[name]=maintenance-mode';
const HTML_PAGE = '<!DOCTYPE html><title>Sign in to this network</title>';

// The last column counts the changes that reach the server. Unreadable settings stop the change
// beforehand (0), but an unreadable answer to the change itself comes after it has been sent (1).
test.each([
  ['the maintenance settings are an HTML page', SETTINGS_REQUEST, HTML_PAGE, 0],
  ['the maintenance settings are plain text', SETTINGS_REQUEST, 'Busy', 0],
  ['the response is an HTML page', 'POST /api/v3/a', HTML_PAGE, 1],
])('rejects a POST request if %s', async (_, request, body, sentChanges) => {
  backend.on(request, { body });
  await expect(HttpClient.post('/a')).rejects.toMatchObject({ message: WRONG });
  expect(backend.requests()).toHaveLength(sentChanges);
});

test('sends a change although the maintenance settings load only at the second attempt', async () => {
  // The 500 isn't a 4xx status, so `retryRead` reads again and gets the empty list, which means no
  // maintenance.
  const responses = [{ status: 500 }, { body: { data: { settings: [] } } }];
  backend.on(SETTINGS_REQUEST, () => responses.shift()!);
  await HttpClient.post('/a');
  expect(backend.requests()).toHaveLength(1);
});

describe('after status 401', () => {
  const SIGN_OUT = ['AUTH_ON_LOGOUT', 'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR'];
  beforeEach(() => {
    // Timers are faked so that the tests can skip the second after a sign-out. The listed
    // functions stay real, because the traffic with the stub server depends on them.
    jest.useFakeTimers({
      doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'],
    });
    backend.on('POST /api/v3/a', { status: 401 });
    backend.on('GET /api/v3/a', { status: 401 });
  });
  afterEach(() => {
    // After a sign-out, the app ignores further ones for a second.
    jest.advanceTimersByTime(1000);
    // Comes last, because `advanceTimersByTime` works only while the timers are faked.
    jest.useRealTimers();
  });

  test('signs the user out only once if several changes fail because the session has expired', async () => {
    const results = await Promise.allSettled([1, 2, 3].map(() => HttpClient.post('/a')));
    // Each of the three changes fails with `SESSION_ENDED`, whose empty message shows nothing,
    // while the sign-out runs a single time.
    expect(results).toEqual(Array(3).fill({ status: 'rejected', reason: SESSION_ENDED }));
    expect(app.actions).toEqual(SIGN_OUT);
    // The notice comes with a delay: there is no scene right after the failures, but one after a
    // second.
    expect(app.scenes).toEqual([]);
    jest.advanceTimersByTime(1000);
    expect(app.scenes).toMatchObject([
      {
        key: 'notificationModal',
        params: { notificationType: 'warning', label: 'Please signin again' },
      },
    ]);
  });

  // The storages are given as functions, so they are looked up when the test runs and not when the
  // table is built.
  test.each([
    ['the account', () => mockDevice.storage],
    ['the token', () => mockDevice.secureStorage],
  ])('does not sign out if %s cannot be read for a moment', async (_, storage) => {
    // Kept as functions, so that each request starts only after its own failing read has been set
    // up. In the first one, `authHeaders()` is evaluated before `post` is called.
    const requests = [
      async () => HttpClient.post('/a', {}, { headers: await authHeaders() }),
      () => HttpClient.downloadFromS3('a'),
    ];
    for (const request of requests) {
      jest.spyOn(storage(), 'get').mockImplementationOnce(() => {
        throw new Error('The keychain is locked');
      });
      await expect(request()).rejects.toMatchObject({ status: 0, message: WRONG });
    }
    expect([...backend.requests(), ...backend.maintenanceRequests()]).toEqual([]);
    expect(app.actions).toEqual([]);
  });

  test('signs out if the request for the maintenance settings fails with status 401', async () => {
    backend.on(SETTINGS_REQUEST, { status: 401 });
    await expect(HttpClient.checkServerStatus()).rejects.toBe(SESSION_ENDED);
    expect(app.actions).toEqual(SIGN_OUT);
  });

  test('does not sign out when the server rejects a GET request with status 401', async () => {
    // `get` doesn't go through `sendGuarded`, so the caller receives the failure with its response
    // instead of `SESSION_ENDED`.
    await expect(HttpClient.get('/a')).rejects.toMatchObject({ response: { status: 401 } });
    expect(app.actions).toEqual([]);
  });

  test("does not sign out a new user when an earlier user's request returns status 401", async () => {
    // Switches the account inside the handler, that is, after the request was sent with the first
    // user's token and before its 401 arrives.
    backend.on('POST /api/v3/a', () => {
      void AccountStore.logout(1);
      void AccountStore.setUserDetails({ id: 2 });
      return { status: 401 };
    });
    await expect(HttpClient.post('/a')).rejects.toBe(SESSION_ENDED);
    expect(app.actions).toEqual([]);
    // `beforeEach` only sets user 1 again, so the test removes the user it added.
    await AccountStore.removeUser(2);
  });

  test('does not sign out if a request with the token of another account is rejected', async () => {
    // Differs from the session's "Bearer abc", so `sendGuarded` passes no token to `signOutOn401`.
    const headers = { Authorization: 'Bearer other-account' };
    await expect(HttpClient.post('/a', {}, { headers })).rejects.toBe(SESSION_ENDED);
    expect(app.actions).toEqual([]);
  });

  test('keeps a new sign-in when an older request without a session gets status 401', async () => {
    await AccountStore.logout(1);
    backend.on('POST /api/v3/a', () => {
      void AccountStore.setUserDetails({ id: 2 });
      return { status: 401 };
    });
    // Without a session at the start, the server's own error is passed on, not `SESSION_ENDED`.
    await expect(HttpClient.post('/a')).rejects.toMatchObject({ response: { status: 401 } });
    expect(app.actions).toEqual([]);
    await AccountStore.removeUser(2);
  });

  test('does not sign out when the server rejects the token of a registration', async () => {
    await AccountStore.logout(1);
    const headers = { Authorization: 'Bearer app' };
    const registration = HttpClient.post('/a', {}, { headers });
    await expect(registration).rejects.toMatchObject({ response: { status: 401 } });
    // With nobody signed in, the caller's token is also used for the maintenance request.
    expect(backend.maintenanceRequests()).toMatchObject([
      { headers: { authorization: 'Bearer app' } },
    ]);
    expect(app.actions).toEqual([]);
  });
});

describe('files', () => {
  // A function, because `backend` is assigned only in `beforeAll`, after this block has been
  // evaluated.
  const signed = () => ({ url: `${backend.url}bucket`, uuid: 'u1', key: 'k1' });
  // The URI contains %20, while the file on disk has a real space in its name, so the upload must
  // decode the URI.
  const file = { uri: `${mockDevice.documents}/a%20photo.jpg`, type: 'image/jpeg' };
  beforeAll(() => writeFileSync(fileURLToPath(file.uri), 'pixels'));

  test.each([
    ['server', false, '/api/v3/storage/signed-storage-url', { authorization: 'Bearer abc' }],
    ['inbox service', true, '/inbox/api/storage/signed-storage-url', { token: 'inbox-key' }],
  ])('uploads a file to a signed URL from the %s', async (_, toInbox, path, headers) => {
    backend.on(`POST ${path}`, { body: signed() });
    const result = await HttpClient.uploadToS3(file, toInbox);
    expect(result).toEqual({ rawFile: file, file: signed(), key: 'u1' });
    const [uploadRequest, put] = backend.requests();
    // One upload takes two requests, one for the signed URL and one for the bytes, but a single
    // maintenance check.
    expect([backend.requests().length, backend.maintenanceRequests().length]).toEqual([2, 1]);
    expect(uploadRequest).toMatchObject({ path, headers, body: '{"content_type":"image/jpeg"}' });
    // `toMatchObject` ignores additional headers, so the absence of `authorization` for the inbox
    // service needs its own check.
    expect('authorization' in uploadRequest.headers).toBe(!toInbox);
    expect(put).toMatchObject({
      method: 'PUT',
      path: '/bucket',
      body: 'pixels',
      headers: { 'content-type': 'image/jpeg' },
    });
  });

  test('returns a downloaded file in base64', async () => {
    backend.on('GET /api/v3/storage/storage/get/?path=x%2Fy.pdf', {
      body: { data: { url: `${backend.url}bucket` } },
    });
    backend.on('GET /bucket', { body: 'pages' });
    expect((await HttpClient.downloadFromS3('x/y.pdf')).data).toBe(btoa('pages'));
  });

  // A 401 from the bucket is reported as a connection error with status 0, and one from the inbox
  // service keeps its status. Neither concerns the user's session.
  test('reports an error of the file storage without signing out', async () => {
    backend.on('POST /api/v3/storage/signed-storage-url', { body: signed() });
    backend.on('GET /api/v3/storage/storage/get/?path=x', { body: { data: signed() } });
    backend.on('PUT /bucket', { status: 401 });
    backend.on('GET /bucket', { status: 401 });
    backend.on('POST /inbox/api/storage/signed-storage-url', { status: 401 });
    const refusal = { status: 0, message: CONNECTION };
    await expect(HttpClient.uploadToS3(file)).rejects.toMatchObject(refusal);
    await expect(HttpClient.downloadFromS3('x')).rejects.toMatchObject(refusal);
    await expect(HttpClient.uploadToS3(file, true)).rejects.toMatchObject({ status: 401 });
    expect(app.actions).toEqual([]);
  });

  test('rejects an upload if the response contains no URL for it', async () => {
    backend.on('POST /api/v3/storage/signed-storage-url', { body: { uuid: 'u1' } });
    backend.on('GET /api/v3/storage/storage/get/?path=x', { body: { data: {} } });
    // `HttpClient` leaves the `TypeError` as it is; callers wrapped in `parsed` turn it into a
    // text for the user.
    await expect(HttpClient.uploadToS3(file)).rejects.toThrow(TypeError);
    await expect(HttpClient.downloadFromS3('x')).rejects.toThrow(TypeError);
  });

  test('returns the response of a download even if its status is an error', async () => {
    backend.on('GET /api/v3/pdf', { status: 422, body: { message: 'No costs yet' } });
    const response = await HttpClient.download('/pdf', { a: 'b' });
    expect([response.status, response.json()]).toEqual([422, { message: 'No costs yet' }]);
  });
});
