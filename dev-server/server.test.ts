import assert from 'node:assert/strict';
import { test } from 'node:test';
import { INBOX_KEY } from './settings.ts';
import { setUpServerTest } from './testing.ts';

const { server, app, core, form, listen, send, signIn, until } = await setUpServerTest();

test('rejects requests with unknown fields, filters or paths, and names these in the error', async () => {
  const { headers } = await signIn('samira');
  const stranger = { Authorization: 'Bearer made-up' };
  const plainText = { ...headers, 'Content-Type': 'text/plain' };
  const cases: [string, string, unknown, object, number, string][] = [
    ['GET', '/core/tenants', undefined, {}, 401, 'Unauthenticated'],
    ['GET', '/core/tenants', undefined, stranger, 401, 'Unauthenticated'],
    ['GET', '/core/tenant', undefined, headers, 404, '/core/tenant'],
    ['GET', '/core/bookings?include=costumer', undefined, headers, 422, 'costumer'],
    ['GET', '/core/bookings?append=reserved', undefined, headers, 422, 'reserved'],
    ['GET', '/core/bookings?filter[status]=1', undefined, headers, 422, 'status'],
    ['GET', '/core/bookings?sort=-dew', undefined, headers, 422, 'dew'],
    ['GET', '/core/bookings?limit=5', undefined, headers, 422, 'limit'],
    ['GET', '/core/bookings?filter[id]=7,undefined', undefined, headers, 422, 'id'],
    ['PUT', '/core/users/profile', { nickname: 'Sam' }, headers, 422, 'nickname'],
    ['PUT', '/core/users/profile', { translator_data: { car: 1 } }, headers, 422, 'car'],
    ['PUT', '/core/users/profile', { name: 'Samira' }, plainText, 415, 'text/plain'],
    ['PUT', '/core/translators/availability', {}, headers, 422, 'available'],
  ];
  for (const [method, path, body, sent, status, name] of cases) {
    const response = await send(method, core(path), body, sent);
    assert.equal(response.status, status, `${method} ${path}`);
    assert.ok(response.body.message.includes(name), response.body.message);
  }
});

test('signs in, returns the requested parts of the profile, and resets a password', async () => {
  const { headers } = await signIn('mikkel@example.com');
  const path = '/core/users/profile?include=slider.slider_slide,customer_data';
  const { user, tenants } = (await send('GET', core(path), undefined, headers)).body.data;
  assert.equal(user.type, app.CUSTOMER_ROLE_ID);
  assert.ok(user.slider[0].slider_slide.length && user.customer_data.department_id);
  assert.ok(!('languages' in user) && !('password' in user) && !user.customer_data.department);
  assert.deepEqual([tenants.length, tenants[0].pivot.user_id === user.id], [2, true]);

  assert.equal((await signIn('mikkel', 'wrong')).status, 401);
  await form(`${app.AUTH_API_PATH}api/v1/password/forgot`, {
    email: 'mikkel@example.com',
    base_url: 'https://vantorel.example',
    tenant: '1',
  });
  const [, token] = server.data.mails[0].text.split('/password/reset/');
  const reset = { email: 'mikkel@example.com', password: 'new one', tenant: '1' };
  const again = { ...reset, password_confirmation: 'new one', token };
  assert.equal((await form(`${app.API_PATH}api/v1/password/reset`, again)).status, 200);
  assert.equal((await signIn('mikkel', 'new one')).status, 200);
});

test('stores uploaded files', async () => {
  const { headers } = await signIn('samira');
  const type = { content_type: 'image/png' };
  const signed = (await send('POST', core('/storage/signed-storage-url'), type, headers)).body;
  const put = (contentType: string) =>
    fetch(signed.url, { method: 'PUT', headers: { 'Content-Type': contentType }, body: 'picture' });
  assert.equal((await put('image/jpeg')).status, 403);
  assert.equal((await put('image/png')).status, 200);

  const photo = { name: 'file.jpg', type: 'photo', key: signed.uuid };
  await send('POST', core('/core/users/201/photo?locale=se'), photo, headers);
  const profile = await send(
    'GET',
    core('/core/users/profile?include=translator_data'),
    undefined,
    headers,
  );
  const stored = `/storage/storage/get/?path=${profile.body.data.user.translator_data.photo}`;
  const { url } = (await send('GET', core(stored), undefined, headers)).body.data;
  assert.equal((await send('GET', url)).body, 'picture');
  const document = { file_key: signed.uuid, file_name: 'file.txt' };
  const count = core('/core/text-translations/count-document-words');
  assert.equal((await send('POST', count, document, headers)).body.countedFiles[0].wordsNumber, 1);
  const missing = await send('GET', core('/storage/storage/get/?path=nowhere'), undefined, headers);
  assert.deepEqual([missing.status, missing.body.status], [200, 'error']);

  const inboxUpload = `${app.API_INBOX_BASE_PATH}api/storage/signed-storage-url`;
  assert.equal((await send('POST', inboxUpload, type, headers)).status, 401);
  assert.equal((await send('POST', inboxUpload, type, { token: INBOX_KEY })).status, 200);
});

test('sends realtime events to the joined channel, and push notifications to open apps', async () => {
  const { token } = await signIn('karin');
  await listen('token=made-up&tenant_id=1').ended;
  const intruder = listen(`token=${token}&tenant_id=1`);
  await intruder.opened;
  intruder.socket.send(JSON.stringify({ action: 'join', channels: ['user.102'] }));
  await intruder.ended;

  const { socket, messages, opened } = listen(`token=${token}&tenant_id=1`);
  await opened;
  assert.equal(server.emit(101, 'booking.accepted'), 0);
  socket.send(JSON.stringify({ action: 'join', channels: ['user.101'], data: { user_id: 101 } }));
  socket.send(JSON.stringify({ action: 'ping' }));
  await until(() => messages.length);
  assert.equal(server.emit(101, 'booking.accepted', { id: 5001 }), 1);
  await until(() => messages.length > 1);
  assert.deepEqual(messages, ['pong', '{"name":"booking.accepted","data":{"id":5001}}']);
  socket.close();

  const stream = (await fetch(`${app.ONE_SIGNAL_KEY}?user=101`)).body!.getReader();
  await stream.read();
  const additionalData = { type: 'booking-accepted', payload: { id: 5001 } };
  const pushed = await send('POST', `${server.url}test/push`, { user: 101, additionalData });
  assert.equal(pushed.body.reached, 1);
  const event = new TextDecoder().decode((await stream.read()).value as Uint8Array);
  assert.deepEqual(JSON.parse(event.slice(6)).notification.additionalData, additionalData);
  await stream.cancel();
});

test('simulates maintenance, delays, errors and lost responses, and logs the requests', async () => {
  const { headers } = await signIn('samira');
  const read = () => send('GET', core('/core/tenants'), undefined, headers);

  server.maintenance({ fully_closed: '1' });
  const change = { available: true, available_for_hours: '2:00' };
  const switchOn = () => send('PUT', core('/core/translators/availability'), change, headers);
  assert.deepEqual([(await switchOn()).status, (await read()).status], [503, 200]);
  server.maintenance({ fully_closed: '0' });
  assert.equal((await switchOn()).status, 200);
  assert.deepEqual(
    server.requests('PUT /api/v3/core/translators').map(({ body }) => body),
    [change, change],
  );

  server.fail('/core/tenants', 500, { message: 'Sorry' }, 1);
  assert.deepEqual(await read(), { status: 500, body: { message: 'Sorry' } });
  assert.equal((await read()).status, 200);
  server.fail(/tenants$/, 0);
  await assert.rejects(read);

  server.reset();
  const { headers: again } = await signIn('samira@example.com');
  const switchOff = () =>
    send('PUT', core('/core/translators/availability'), { ...change, available: false }, again);
  server.dropResponses('PUT /api/v3/core/translators', 1);
  await assert.rejects(switchOff);
  const samira = server.data.people.find(({ id }) => id === 201)!;
  assert.equal(samira.translator_data!.available, false, 'changed despite the lost response');

  server.reset();
  assert.equal((await read()).status, 401);
  server.delay(60, 'GET /api/v3/core/tenants');
  const start = performance.now();
  await read();
  assert.ok(performance.now() - start >= 59);
});

test('has sample bookings of every type and status, and returns the offers of an interpreter', async () => {
  const kinds = (field: 'type' | 'status_id') =>
    new Set(server.data.bookings.map((each) => each[field])).size;
  assert.deepEqual([kinds('type'), kinds('status_id')], [7, 18]);

  const { headers } = await signIn('samira');
  const list = async (path: string): Promise<any[]> =>
    (await send('GET', core(path), undefined, headers)).body.data.bookings;
  const offers = await list(
    '/core/bookings/potential?all=true&sort=due&include=booking_time_slots',
  );
  assert.ok(
    offers.length > 3 &&
      offers.every((each) => [each.from_language_id, each.to_language_id].includes(3)),
  );
  assert.deepEqual(
    offers.map((each) => each.due).toSorted(),
    offers.map((each) => each.due),
  );
  assert.equal((await list('/core/bookings/missed?append=reserved'))[0].reserved, false);

  const flexible = offers.find((each) => each.is_flexible_booking);
  const path = `/core/bookings/${flexible.id}?&append=acceptable_booking_dates&include=,customer`;
  const { booking } = (await send('GET', core(path), undefined, headers)).body.data;
  assert.deepEqual(
    booking.acceptable_booking_dates.map((slot: { reason: string | null }) => slot.reason),
    [null, 'translator_unavailable_time', null],
  );
  assert.ok(!('booking_time_slots' in booking));
});

test('has test controls that create notifications of every type and open the latest push notification', async () => {
  const control = (name: string, body: object) => send('POST', `${server.url}test/${name}`, body);
  const { notify, push } = (await send('GET', `${server.url}test/types`)).body;
  const before = server.data.notifications.length;
  for (const type of notify)
    assert.equal((await control('notify', { user: 201, type })).status, 200);
  assert.equal(server.data.notifications.length, before + notify.length);
  assert.ok(server.data.notifications.every(({ data }) => data.title && data.booking_id));
  for (const type of push) assert.equal((await control('push', { user: 101, type })).status, 200);

  const stream = (await fetch(`${app.ONE_SIGNAL_KEY}?user=101`)).body!.getReader();
  await stream.read();
  await control('advance', { booking: 5001, to: 'assigned', user: 201 });
  assert.equal((await control('openPush', { user: 101 })).body.reached, 1);
  const event = new TextDecoder().decode((await stream.read()).value as Uint8Array);
  assert.match(event, /"type":"booking-accepted","payload":{"id":5001,/);
  await stream.cancel();
});

test('has test controls for inbox messages, questions about bookings, and chats', async () => {
  const control = async (name: string, body: object) =>
    (await send('POST', `${server.url}test/${name}`, body)).body;
  const inbox = async (method: string, path: string, body?: object) =>
    (await send(method, `${app.API_INBOX_BASE_PATH}api${path}`, body, { token: app.INBOX_KEY }))
      .body.data;
  const deadline = '2030-05-04 16:00:00';
  const { ticket } = await control('sendInboxMessage', {
    user: 201,
    text: 'Which garage?',
    deadline,
  });
  await inbox('POST', `/tickets/${ticket}/comments`, { body: 'Under the house' });
  await control('sendInboxMessage', { user: 201, ticket, text: 'Thanks', deadline: null });
  const [message] = await inbox('GET', '/inbox?vt_user_id=201&unread=true');
  assert.deepEqual(
    [message.body, message.deadline_date, ...message.comments.map((each: any) => each.body)],
    ['Which garage?', null, 'Thanks', 'Under the house'],
  );

  const { issue } = await control('askAboutBooking', { user: 201, text: 'Why so late?' });
  const reply = { title: 'RE', body: 'A late bus', vt_user_id: 201, booking_issue_id: issue };
  await inbox('POST', '/tickets', reply);
  await control('closeIssue', { issue });
  const messagesAfterReply = (await send('GET', `${server.url}test/messages`)).body;
  assert.deepEqual(JSON.parse(messagesAfterReply)[0].booking_issue, { id: issue, status: 2 });

  const chat = `${app.LIVECHAT_URL}/me`;
  await send('POST', chat, { text: 'Hello' });
  await control('answerChat', { text: 'Hello!' });
  assert.equal((await send('GET', chat)).body.lines.length, 2);
  await control('answerChat', { end: true });
  assert.equal((await send('GET', chat)).body.lines, null);
});
