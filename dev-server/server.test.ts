import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BOOKING_TYPES, Status } from './seed/booking.ts';
import { ARABIC } from './seed/languages.ts';
import { KARIN, SAMIRA } from './seed/people.ts';
import { INBOX_KEY } from './settings.ts';
import { setUpServerTest } from './testing.ts';

const { server, settings, apiUrl, postForm, listen, send, signIn, waitUntil } =
  await setUpServerTest();

test('rejects requests with unknown fields, filters or paths, and names these in the error', async () => {
  const { headers } = await signIn('samira');
  const wrongToken = { Authorization: 'Bearer made-up' };
  const asText = { ...headers, 'Content-Type': 'text/plain' };
  const profile = '/core/users/profile';
  const cases: [string, string, unknown, object, number, string][] = [
    ['GET', '/core/tenants', undefined, {}, 401, 'Unauthenticated'],
    ['GET', '/core/tenants', undefined, wrongToken, 401, 'Unauthenticated'],
    ['GET', '/core/tenant', undefined, headers, 404, '/core/tenant'],
    ['GET', '/core/bookings?include=costumer', undefined, headers, 422, 'costumer'],
    ['GET', '/core/bookings?append=reserved', undefined, headers, 422, 'reserved'],
    ['GET', '/core/bookings?filter[status]=1', undefined, headers, 422, 'status'],
    ['GET', '/core/bookings?sort=-dew', undefined, headers, 422, 'dew'],
    ['GET', '/core/bookings?limit=5', undefined, headers, 422, 'limit'],
    ['GET', '/core/bookings?filter[id]=7,undefined', undefined, headers, 422, 'id'],
    ['PUT', profile, { nickname: 'Sam' }, headers, 422, 'nickname'],
    ['PUT', profile, { translator_data: { car: 1 } }, headers, 422, 'car'],
    ['PUT', profile, { name: 'Samira' }, asText, 415, 'text/plain'],
    ['PUT', '/core/translators/availability', {}, headers, 422, 'available'],
  ];
  for (const [method, path, body, requestHeaders, status, wrongPart] of cases) {
    const response = await send(method, apiUrl(path), body, requestHeaders);
    assert.equal(response.status, status, `${method} ${path}`);
    assert.ok(response.body.message.includes(wrongPart), response.body.message);
  }
});

test('returns only the requested parts of the profile', async () => {
  const { headers } = await signIn('mikkel@example.com');
  const path = '/core/users/profile?include=slider.slider_slide,customer_data';
  const { user, tenants } = (await send('GET', apiUrl(path), undefined, headers)).body.data;
  assert.equal(user.type, settings.CUSTOMER_ROLE_ID);
  assert.ok(user.slider[0].slider_slide.length && user.customer_data.department_id);
  assert.ok(!('languages' in user) && !('password' in user) && !user.customer_data.department);
  assert.deepEqual([tenants.length, tenants[0].pivot.user_id === user.id], [2, true]);
});

test('resets a password with the mailed link', async () => {
  assert.equal((await signIn('mikkel', 'wrong')).status, 401);
  await postForm(`${settings.AUTH_API_PATH}api/v1/password/forgot`, {
    email: 'mikkel@example.com',
    base_url: 'https://vantorel.example',
    tenant: '1',
  });
  const [, token] = server.data.mails[0].text.split('/password/reset/');
  const { status } = await postForm(`${settings.API_PATH}api/v1/password/reset`, {
    email: 'mikkel@example.com',
    password: 'new one',
    password_confirmation: 'new one',
    tenant: '1',
    token,
  });
  assert.equal(status, 200);
  assert.equal((await signIn('mikkel', 'new one')).status, 200);
});

test('stores uploaded files', async () => {
  const { headers } = await signIn('samira');
  const get = (path: string) => send('GET', apiUrl(path), undefined, headers);
  const type = { content_type: 'image/png' };
  const upload = (await send('POST', apiUrl('/storage/signed-storage-url'), type, headers)).body;
  const put = (contentType: string) =>
    fetch(upload.url, { method: 'PUT', headers: { 'Content-Type': contentType }, body: 'picture' });
  assert.equal((await put('image/jpeg')).status, 403);
  assert.equal((await put('image/png')).status, 200);

  const photo = { name: 'file.jpg', type: 'photo', key: upload.uuid };
  await send('POST', apiUrl('/core/users/201/photo?locale=se'), photo, headers);
  const { user } = (await get('/core/users/profile?include=translator_data')).body.data;
  const download = await get(`/storage/storage/get/?path=${user.translator_data.photo}`);
  assert.equal((await send('GET', download.body.data.url)).body, 'picture');
  const missing = await get('/storage/storage/get/?path=nowhere');
  assert.deepEqual([missing.status, missing.body.status], [200, 'error']);

  const document = { file_key: upload.uuid, file_name: 'file.txt' };
  const countPath = apiUrl('/core/text-translations/count-document-words');
  const { countedFiles } = (await send('POST', countPath, document, headers)).body;
  assert.equal(countedFiles[0].wordsNumber, 1);

  const inboxUpload = `${settings.API_INBOX_BASE_PATH}api/storage/signed-storage-url`;
  assert.equal((await send('POST', inboxUpload, type, headers)).status, 401);
  assert.equal((await send('POST', inboxUpload, type, { token: INBOX_KEY })).status, 200);
});

test("sends realtime events only to clients that have joined their own user's channel", async () => {
  const { token } = await signIn('karin');
  await listen('token=made-up&tenant_id=1').ended;
  const intruder = listen(`token=${token}&tenant_id=1`);
  await intruder.opened;
  intruder.socket.send(JSON.stringify({ action: 'join', channels: ['user.102'] }));
  await intruder.ended;

  const { socket, messages, opened } = listen(`token=${token}&tenant_id=1`);
  await opened;
  assert.equal(server.emit(KARIN, 'booking.accepted'), 0);
  socket.send(JSON.stringify({ action: 'join', channels: ['user.101'], data: { user_id: 101 } }));
  socket.send(JSON.stringify({ action: 'ping' }));
  await waitUntil(() => messages.length);
  assert.equal(server.emit(KARIN, 'booking.accepted', { id: 5001 }), 1);
  await waitUntil(() => messages.length > 1);
  assert.deepEqual(messages, ['pong', '{"name":"booking.accepted","data":{"id":5001}}']);
  socket.close();
});

async function openPushStream(userId: number) {
  const stream = (await fetch(`${settings.ONE_SIGNAL_KEY}?user=${userId}`)).body!.getReader();
  const read = async () => new TextDecoder().decode((await stream.read()).value as Uint8Array);
  assert.equal(await read(), ': listening\n\n');
  return {
    async readNotification() {
      const event = await read();
      return JSON.parse(event.slice('data: '.length)).notification;
    },
    close: () => stream.cancel(),
  };
}

test('sends push notifications to open apps', async () => {
  const stream = await openPushStream(KARIN);
  const additionalData = { type: 'booking-accepted', payload: { id: 5001 } };
  const pushed = await send('POST', `${server.url}test/push`, { user: KARIN, additionalData });
  assert.equal(pushed.body.reached, 1);
  assert.deepEqual((await stream.readNotification()).additionalData, additionalData);
  await stream.close();
});

const listTenants = (headers: object) => send('GET', apiUrl('/core/tenants'), undefined, headers);
const setAvailable = (headers: object, available: boolean) =>
  send('PUT', apiUrl('/core/translators/availability'), { available }, headers);

test('rejects changes during maintenance, but still returns data', async () => {
  const { headers } = await signIn('samira');
  server.maintenance({ fully_closed: '1' });
  assert.equal((await setAvailable(headers, true)).status, 503);
  assert.equal((await listTenants(headers)).status, 200);
  server.maintenance({ fully_closed: '0' });
  assert.equal((await setAvailable(headers, false)).status, 200);
  assert.deepEqual(
    server.requests('PUT /api/v3/core/translators').map(({ body }) => body),
    [{ available: true }, { available: false }],
  );
});

test('sends the error or response that a test has set for a request', async () => {
  const { headers } = await signIn('samira');
  server.fail('/core/tenants', 500, { message: 'Sorry' }, 1);
  assert.deepEqual(await listTenants(headers), { status: 500, body: { message: 'Sorry' } });
  assert.equal((await listTenants(headers)).status, 200);
  server.respond('/core/tenants', { tenants: 'none' });
  assert.deepEqual((await listTenants(headers)).body, { tenants: 'none' });
  server.fail(/tenants$/, 0);
  await assert.rejects(listTenants(headers));
});

test('saves a change even if a test drops the response', async () => {
  const { headers } = await signIn('samira');
  server.dropResponses('PUT /api/v3/core/translators', 1);
  await assert.rejects(setAvailable(headers, false));
  const samira = server.data.people.find(({ id }) => id === SAMIRA)!;
  assert.equal(samira.translator_data!.available, false);
});

test('delays the responses to requests that a test has chosen', async () => {
  const { headers } = await signIn('samira');
  server.delay(60, 'GET /api/v3/core/tenants');
  const start = performance.now();
  await listTenants(headers);
  assert.ok(performance.now() - start >= 59);
});

test('signs out all users when the test server is reset', async () => {
  const { headers } = await signIn('samira');
  server.reset();
  const { status } = await send('GET', apiUrl('/core/tenants'), undefined, headers);
  assert.equal(status, 401);
});

test('has sample bookings of every type and status', async () => {
  const { bookings } = server.data;
  assert.equal(new Set(bookings.map(({ type }) => type)).size, BOOKING_TYPES.length);
  const statuses = new Set(bookings.map(({ status_id }) => status_id));
  assert.equal(statuses.size, Object.keys(Status).length);
});

test("lists an interpreter's offers with their possible start times", async () => {
  const { headers } = await signIn('samira');
  const get = async (path: string): Promise<any> =>
    (await send('GET', apiUrl(path), undefined, headers)).body.data;
  const { bookings: offers }: { bookings: any[] } = await get(
    '/core/bookings/potential?all=true&sort=due&include=booking_time_slots',
  );
  assert.ok(offers.length > 3);
  assert.ok(offers.every((each) => [each.from_language_id, each.to_language_id].includes(ARABIC)));
  const starts = offers.map(({ due }) => due);
  assert.deepEqual(starts, starts.toSorted());

  const { id } = offers.find((each) => each.is_flexible_booking);
  const { booking } = await get(
    `/core/bookings/${id}?&append=acceptable_booking_dates&include=,customer`,
  );
  assert.deepEqual(
    booking.acceptable_booking_dates.map(({ reason }: { reason: string | null }) => reason),
    [null, 'translator_unavailable_time', null],
  );
  assert.ok(!('booking_time_slots' in booking));
});

test('lets tests create notifications of every type, and open the latest push notification', async () => {
  const control = (name: string, body: object) => send('POST', `${server.url}test/${name}`, body);
  const { notify, push } = (await send('GET', `${server.url}test/types`)).body;
  const before = server.data.notifications.length;
  for (const type of notify)
    assert.equal((await control('notify', { user: SAMIRA, type })).status, 200);
  assert.equal(server.data.notifications.length, before + notify.length);
  assert.ok(server.data.notifications.every(({ data }) => data.title && data.booking_id));
  for (const type of push) assert.equal((await control('push', { user: KARIN, type })).status, 200);

  const stream = await openPushStream(KARIN);
  await control('advance', { booking: 5001, to: 'assigned', user: SAMIRA });
  assert.equal((await control('openPush', { user: KARIN })).body.reached, 1);
  const { type, payload } = (await stream.readNotification()).additionalData;
  assert.deepEqual([type, payload.id], ['booking-accepted', 5001]);
  await stream.close();
});

test('lets tests send inbox messages, ask about bookings, and answer chats', async () => {
  const control = async (name: string, body: object) =>
    (await send('POST', `${server.url}test/${name}`, body)).body;
  const inbox = async (method: string, path: string, body?: object) =>
    (
      await send(method, `${settings.API_INBOX_BASE_PATH}api${path}`, body, {
        token: settings.INBOX_KEY,
      })
    ).body.data;
  const deadline = '2030-05-04 16:00:00';
  const { ticket } = await control('sendInboxMessage', {
    user: SAMIRA,
    text: 'Which garage?',
    deadline,
  });
  await inbox('POST', `/tickets/${ticket}/comments`, { body: 'Under the house' });
  await control('sendInboxMessage', { user: SAMIRA, ticket, text: 'Thanks', deadline: null });
  const [message] = await inbox('GET', '/inbox?vt_user_id=201&unread=true');
  assert.deepEqual(
    [message.body, message.deadline_date, ...message.comments.map((each: any) => each.body)],
    ['Which garage?', null, 'Thanks', 'Under the house'],
  );

  const { issue } = await control('askAboutBooking', { user: SAMIRA, text: 'Why so late?' });
  const reply = { title: 'RE', body: 'A late bus', vt_user_id: SAMIRA, booking_issue_id: issue };
  await inbox('POST', '/tickets', reply);
  await control('closeIssue', { issue });
  const messagesAfterReply = (await send('GET', `${server.url}test/messages`)).body;
  assert.deepEqual(JSON.parse(messagesAfterReply)[0].booking_issue, { id: issue, status: 2 });

  const chat = `${settings.LIVECHAT_URL}/me`;
  await send('POST', chat, { text: 'Hello' });
  await control('answerChat', { text: 'Hello!' });
  assert.equal((await send('GET', chat)).body.lines.length, 2);
  await control('answerChat', { end: true });
  assert.equal((await send('GET', chat)).body.lines, null);
});
