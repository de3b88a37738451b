import assert from 'node:assert/strict';
import { test } from 'node:test';
import { daysFromToday, formatDateTime } from './clock.ts';
import { setUpServerTest } from './testing.ts';

const { server, core, listen, send, signIn, until } = await setUpServerTest();

const userIds: Record<string, number> = { karin: 101, astrid: 103, samira: 201, yusuf: 202 };

/** A signed-in user who sends requests and receives realtime events. */
async function signInAs(name: string) {
  const { token, headers } = await signIn(name);
  const { socket, messages, opened } = listen(`token=${token}&tenant_id=1`);
  await opened;
  socket.send(JSON.stringify({ action: 'join', channels: [`user.${userIds[name]}`] }));
  const request = async (method: string, path: string, body?: unknown, more: object = {}) =>
    send(method, core(path), body, { ...headers, ...more });
  return {
    request,
    /** Waits for a realtime event and returns its data. Forgets all events received so far. */
    async waitForEvent(event: string) {
      const names = () => messages.map((each) => JSON.parse(String(each)));
      await until(() => names().some((each) => each.name === event));
      const found = names().find((each) => each.name === event);
      messages.length = 0;
      return found.data;
    },
    async ids(path: string): Promise<number[]> {
      const { status, body } = await request('GET', path);
      assert.equal(status, 200, JSON.stringify(body));
      return body.data.bookings.map((each: { id: number }) => each.id);
    },
  };
}

const at = (days: number, clock: string) => formatDateTime(daysFromToday(days, clock));

const order = (days = 4, more: object = {}) => ({
  type: 'phone',
  is_immediate: false,
  from_language_id: 3,
  to_language_id: '72',
  date: at(days, '00:00').slice(0, 10),
  time: '10:15:00',
  duration: 45,
  gender: '',
  translator_levels: [],
  specific_translators: [],
  notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
  created_via: 'qm-mobile-ios',
  ...more,
});

const accepted = { created_via: 'qm-mobile-ios', accepted_via: 'qm-mobile-ios' };
const reasonOf = ({ body }: { body: any }) =>
  body.data?.reason_keys?.[0] ?? body.data?.reasons?.[0];

test('takes a booking from the order to the session report, and notifies customer and interpreter', async () => {
  const yusufs = server.data.people.find(({ id }) => id === 202)!;
  yusufs.languages.push({ id: 9, language_id: 3, name: 'Arabiska', level: { code: 'certified' } });
  const [karin, samira, yusuf] = await Promise.all(['karin', 'samira', 'yusuf'].map(signInAs));

  const checked = await karin.request('POST', '/core/bookings/validate?locale=se', order());
  assert.deepEqual([checked.status, checked.body.booking_exists], [200, null]);
  const created = await karin.request('POST', '/core/bookings', order());
  const { id } = created.body.data.booking;
  assert.equal((await samira.waitForEvent('booking.created')).booking.id, id);
  await yusuf.waitForEvent('booking.created');
  assert.ok((await yusuf.ids('/core/bookings/potential?all=true')).includes(id));
  const again = await karin.request('POST', '/core/bookings/validate?locale=se', order());
  assert.equal(again.body.booking_exists.id, id);

  await samira.request('POST', `/core/bookings/${id}/accept?locale=se`, accepted);
  const { action, booking } = await karin.waitForEvent('booking.accepted');
  assert.deepEqual(
    [action, booking.assigned_translator.name],
    ['booking.accepted', 'Samira Haddad'],
  );
  await yusuf.waitForEvent('booking.potential');
  assert.ok(!(await yusuf.ids('/core/bookings/potential?all=true')).includes(id));
  const tooLate = await yusuf.request('POST', `/core/bookings/${id}/accept?locale=en`, accepted);
  assert.deepEqual([tooLate.status, reasonOf(tooLate)], [422, 'booking_taken']);

  server.advance(id, 'started');
  await samira.waitForEvent('booking.started');
  const done = { session_time: '00:50:00', break_minutes: null, created_via: 'qm-mobile-ios' };
  await samira.request('POST', `/core/bookings/${id}/end?locale=se`, done);
  await karin.waitForEvent('booking.ended');
  for (const { ids } of [karin, samira]) {
    assert.ok((await ids('/core/bookings/historic?all=true&filter[status_id]=4')).includes(id));
    assert.ok((await ids('/core/booking-needs-feedback')).includes(id));
  }
  const report = () => samira.request('POST', `/core/bookings/${id}/end?locale=se`, done);
  assert.equal((await report()).status, 200);
  assert.equal(
    (await karin.waitForEvent('translator.update.session')).booking.session_time,
    '00:50:00',
  );
  assert.equal(reasonOf(await report()), 'translator_did_report_session_time');
});

test('lets an interpreter accept an overlapping offer only if she withdraws from the other booking, and choose an alternative start time', async () => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  const { bookings } = server.data;
  const take = (booking: { id: number }, more: object) =>
    samira.request('POST', `/core/bookings/${booking.id}/accept?locale=se`, {
      ...accepted,
      ...more,
    });

  const clashing = bookings.find(({ due, type }) => type === 'phone' && due === at(1, '09:30'))!;
  const conflicts = await samira.request('GET', `/core/bookings/${clashing.id}/conflicts`);
  const [{ id }] = conflicts.body.data.conflicted_bookings;
  assert.equal(reasonOf(await take(clashing, {})), 'booking_conflict');
  assert.equal((await take(clashing, { withdraw_other_bookings: true })).status, 200);
  assert.equal((await karin.waitForEvent('booking.withdrawn')).booking.id, id);

  const flexible = bookings.find(({ time_slots }) => time_slots.length)!;
  const { date, start_time } = flexible.time_slots.at(-1)!;
  const time_slot = `${date} ${start_time.slice(0, 5)}`;
  assert.equal((await take(flexible, { time_slot, translator_id: 201 })).status, 200);
  assert.equal(flexible.due, `${date} ${start_time}`);
});

test('rejects cancellations by customers and interpreters shortly before the start of a booking', async () => {
  const [karin, samira, yusuf] = await Promise.all(['karin', 'samira', 'yusuf'].map(signInAs));
  const findAssigned = (translator: number, from: string, to: string) =>
    server.data.bookings.find(
      ({ translator_id, status_id, due, type }) =>
        translator_id === translator &&
        status_id === 2 &&
        type !== 'text_translation' &&
        due > from &&
        due < to,
    )!.id;
  const cancel = (id: number) =>
    karin.request(
      'POST',
      `/core/bookings/${id}/cancel`,
      'created_via=qm-desktop&cancellation=false&emails%5B0%5D=anna%40example.com',
      { 'Content-Type': 'application/x-www-form-urlencoded' },
    );
  const withdraw = (person: typeof samira, id: number) =>
    person.request('POST', `/core/bookings/${id}/withdraw?locale=se`, {
      created_via: 'qm-mobile-ios',
    });

  const soon = findAssigned(201, at(0, '00:00'), at(2, '00:00'));
  assert.match((await cancel(soon)).body.data.reasons[0], /inom (24|48) timmar/);
  assert.match((await withdraw(samira, soon)).body.data.reasons[0], /inom (24|48) timmar/);
  const employed = await withdraw(yusuf, findAssigned(202, at(2, '00:00'), at(3, '00:00')));
  assert.equal(reasonOf(employed), 'employee_cannot_cancel_assinged_bookings');

  const later = findAssigned(201, at(7, '00:00'), at(9, '00:00'));
  assert.equal((await withdraw(samira, later)).status, 200);
  const { body } = await karin.request('POST', '/core/bookings', order());
  const { id } = body.data.booking;
  await samira.request('POST', `/core/bookings/${id}/accept?locale=se`, accepted);
  const asJson = await karin.request('POST', `/core/bookings/${id}/cancel`, {
    cancellation: false,
  });
  assert.equal(asJson.status, 415);
  assert.equal((await cancel(id)).status, 200);
  assert.equal((await samira.waitForEvent('booking.cancelled')).booking.status.code, 'cancelled');
  assert.equal(server.data.mails.at(-1)!.to, 'anna@example.com');
  const gone = await samira.request('POST', `/core/bookings/${id}/accept?locale=se`, accepted);
  assert.equal(reasonOf(gone), 'booking_cancelled');
});

test('rejects an order and names the invalid fields', async () => {
  const karin = await signInAs('karin');
  const cases: [object, string][] = [
    [{ from_language_id: 99 }, 'from_language_id'],
    [{ to_language_id: 3 }, 'to_language_id'],
    [{ type: 'physical' }, 'address'],
    [{ type: 'video_skype', video_provider: 'zoom' }, 'video_url'],
    [{ type: 'convey', convey: { message: 'Hej' } }, 'convey'],
    [{ type: 'text_translation' }, 'text_translation_files'],
    [{ message_files: [{ uuid: 'nowhere' }] }, 'message_files'],
    [{ notification_types: [{ type: 'email', recipient: 'karin' }] }, 'notification_types'],
  ];
  for (const [wrong, field] of cases) {
    const { status, body } = await karin.request('POST', '/core/bookings', order(4, wrong));
    assert.deepEqual([status, Object.keys(body.data)], [422, [field]]);
  }
  const past = await karin.request('POST', '/core/bookings/validate', order(-1));
  assert.equal(past.body.message, 'The booking time in the past.');
  const astrid = await signInAs('astrid');
  const { body } = await astrid.request('POST', '/core/bookings', order());
  assert.deepEqual(Object.keys(body.data), ['reference', 'additional_field']);
  const unknown = await karin.request('POST', '/core/bookings', order(4, { rawData: {} }));
  assert.match(unknown.body.message, /rawData/);

  const many = { same_translator: true, created_via: 'qm-mobile-ios' };
  const before = server.data.bookings.length;
  const half = { ...many, bookings: [order(5), order(6, { type: 'physical' })] };
  assert.equal((await karin.request('POST', '/core/bookings/multiple', half)).status, 422);
  assert.equal(server.data.bookings.length, before);
  const series = order(0, {
    start_on_date: at(1, '00:00').slice(0, 10),
    end_on_date: at(14, '00:00').slice(0, 10),
    repeat_frequency: 'weekly',
    repeat_period: 1,
    repeat_days: ['monday', 'friday'],
  });
  const { recurring_dates } = (
    await karin.request('POST', '/core/recurring-bookings/validate', series)
  ).body;
  const created = await karin.request('POST', '/core/recurring-bookings/', {
    ...series,
    recurring_dates,
  });
  assert.deepEqual([recurring_dates.length, created.body.data.bookings.length], [4, 4]);
});

test("offers bookings only at times when the interpreter works, and doesn't let her accept them after her exclusive time", async () => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  const offers = () => samira.ids('/core/bookings/potential?all=true');
  const { id } = (await karin.request('POST', '/core/bookings', order(4))).body.data.booking;
  const unavailable = {
    translator_id: 201,
    address: '',
    description: '',
    unavailable_from: at(4, '08:00'),
    unavailable_until: at(4, '12:00'),
  };
  const post = async (path: string, body: object) =>
    (await samira.request('POST', path, body)).body;
  const times = '/core/translator-unavailable-times';
  await post(times, { ...unavailable, booking_types: ['physical'] });
  assert.ok((await offers()).includes(id));
  const { data } = await post(times, { ...unavailable, booking_types: ['all'] });
  assert.ok(!(await offers()).includes(id));
  await samira.request('DELETE', `${times}/${data.id}`);
  assert.ok((await offers()).includes(id));

  const everyDay = {
    active: true,
    day_schedule: [{ start_time: '13:00', end_time: '17:00', booking_types: ['all'] }],
  };
  const names = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'];
  await post('/core/translator-weekly-schedules', {
    translatorSchedule: Object.fromEntries(names.map((name) => [name, everyDay])),
    start_date: at(3, '00:00').slice(0, 10),
    end_date: at(5, '00:00').slice(0, 10),
  });
  assert.ok(!(await offers()).includes(id));

  server.advance(id, 'expired');
  assert.equal((await karin.waitForEvent('booking.expired')).booking.id, id);
  const [exclusive] = server.data.bookings.filter(({ exclusive_to }) => exclusive_to[0] === 201);
  exclusive.exclusive_until = at(0, '00:00');
  assert.ok((await samira.ids('/core/bookings/missed?all=true')).includes(exclusive.id));
  const missed = await samira.request('POST', `/core/bookings/${exclusive.id}/accept`, accepted);
  assert.equal(reasonOf(missed), 'exclusive_time_expired');
  assert.equal(
    (await samira.request('POST', `/core/bookings/${exclusive.id}/reserve`, {})).status,
    200,
  );
  // Samira has reserved the missed booking. After she rejects it, it mustn't be assigned to her.
  await samira.request('POST', `/core/bookings/${exclusive.id}/reject`, {});
  assert.equal(exclusive.translator_id, null);
});

test('handles a text translation from the accepted price to the approved result', async () => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  const text = {
    type: 'text_translation',
    duration: 10,
    additional_text: 'Kallelse',
    is_asking_price: 1,
  };
  const { booking } = (await karin.request('POST', '/core/bookings', order(4, text))).body.data;
  const path = `/core/text-translations/${booking.text_translation.id}`;
  const via = { created_via: 'qm-mobile-ios' };
  assert.equal((await karin.request('POST', `${path}/accept-price`, via)).status, 422);
  server.advance(booking.id, 'priced');
  await karin.waitForEvent('booking.updated');
  await karin.request('POST', `${path}/accept-price`, via);
  await samira.waitForEvent('booking.created');
  await samira.request('POST', `/core/bookings/${booking.id}/accept?locale=se`, accepted);

  const { uuid } = server.data.files[0];
  const work = {
    submission_type: 'submited_for_review',
    words_amount: '12',
    files: [{ uuid, name: 'Kallelse.pdf', extension: 'pdf' }],
    translated_text: 'Summons',
  };
  assert.equal((await samira.request('POST', `${path}/translated-file`, work)).status, 200);
  assert.equal((await samira.request('POST', `${path}/translated-file`, work)).status, 422);
  server.advance(booking.id, 'completed');
  const { data } = (await karin.request('GET', `/core/bookings/${booking.id}`)).body;
  const { status_code, files } = data.booking.text_translation;
  assert.deepEqual(
    [status_code, files[0].pivot.submission_type],
    ['completed', work.submission_type],
  );
});

test("accepts the app's less common requests about bookings", async () => {
  const [karin, mikkel, samira] = await Promise.all(['karin', 'mikkel', 'samira'].map(signInAs));
  const { bookings, files } = server.data;
  const one = (type: string, status: number, translator: number | null = 201) =>
    bookings.find(
      (each) =>
        each.type === type && each.status_id === status && each.translator_id === translator,
    )!;
  const [over, running, message] = [one('physical', 4), one('physical', 3), one('convey', 4)];
  const text = one('text_translation', 4).text_translation!;
  const offered = one('video_skype', 1, null).id;
  const planned = bookings.find((each) => each.planned_translator_id === 201)!.id;
  const [{ uuid }] = files;
  message.status_id = 2;

  const bookingPath = (id: number) => `/core/bookings/${id}`;
  const money = `/financial/bookings/${over.id}`;
  const journey = {
    by_user_id: 201,
    entity_id: over.id,
    entity_type: 'bookings',
    travel_distance: 12,
    travel_time: 35,
    comment: '',
    traveled_by: 'driving',
    manual: true,
  };
  const cost = { type_id: 1, amount: '60.5', vat_rate: 0, vat_amount: '12', notes: '' };
  const change = order(5, {
    id: undefined,
    due: at(5, '11:00'),
    date: undefined,
    time: undefined,
    specific_translators: undefined,
  });
  const inLists = 'video_booking,municipality_name,customer_type,booking_time_slots';

  type Person = typeof karin;
  // oxfmt-ignore
  const requests: [Person, string, string, unknown?][] = [
    [samira, 'GET', `/core/bookings?sort=due&append=is_booking_due_greater_than_10_minutes,24_hour_email_setting&include=${inLists},translator_levels,countries,language_pair_levels,direct_salary&filter[type]=phone,physical&filter[is_immediate]=0&page=1&filter[status_id]=2,3,15,23,24&per_page=50`],
    [samira, 'GET', `/core/bookings/potential?all=true&sort=due&include=booking_group,specific_translators,${inLists}&append=is_exclusive,exclusive_until,acceptable_booking_dates`],
    [samira, 'GET', `/core/bookings/missed?all=true&sort=due&include=${inLists}&append=reserved,acceptable_booking_dates`],
    [samira, 'GET', '/core/planned-bookings?with=salary_settings&include=customer,video_booking,convey.files,messages.files'],
    [karin, 'GET', '/core/bookings/?fields[bookings]=id&filter[status_id]=4,10,13&filter[date_range]=due,2020-01-01,2040-01-31'],
    [karin, 'GET', '/core/booking-needs-feedback?with=travel_time,salary_settings&include=customer,feedback,assigned_translator,video_booking,convey,convey.files,text_translation.files,messages.files,translator_trainings&sort=-created_at'],
    [karin, 'GET', '/core/bookings/last-session?include=customer,assigned_translator'],
    [karin, 'GET', '/core/confirmation-fills'],
    [samira, 'GET', `${bookingPath(offered)}/conflicts`],
    [samira, 'GET', `${bookingPath(running.id)}/current-session-time`],
    [karin, 'GET', `${bookingPath(offered)}/sip-record`],
    [karin, 'GET', `${bookingPath(over.id)}/issue-files`],
    [samira, 'GET', '/financial/expense-types'],
    [samira, 'GET', `${money}/expenses?all=true&include=attachments`],
    [karin, 'GET', `${money}/invoice-preview?sum=1`],
    [samira, 'GET', `${money}/salary-preview?sum=1`],
    [samira, 'GET', `${money}/salary-preview`],
    [karin, 'GET', `${money}/invoice-setting?include=expense_setting`],
    [samira, 'GET', `${money}/salary-setting?include=travel_setting`],
    [karin, 'GET', `${money}/invoice-lcr`],
    [karin, 'GET', `${money}/invoice/pdf?path=invoice_${over.id}.pdf`],
    [samira, 'POST', `${bookingPath(offered)}/reserve?locale=se`, {}],
    [samira, 'DELETE', `${bookingPath(offered)}/unreserve?locale=se`],
    [samira, 'POST', `${bookingPath(offered)}/reject`, {}],
    [samira, 'POST', `${bookingPath(planned)}/reject-planning`, {}],
    [karin, 'PUT', `${bookingPath(offered)}/validate-update`, change],
    [mikkel, 'PUT', bookingPath(offered), change],
    [karin, 'POST', `${bookingPath(offered)}/update-video`, { address: 'Storgatan 20' }],
    [karin, 'POST', '/core/booking-attempt', { from_language_id: 3, to_language_ids: [72], phone: '', customer_id: 101 }],
    [samira, 'POST', `${bookingPath(message.id)}/job-started`, {}],
    [samira, 'POST', `${bookingPath(message.id)}/job-done`, { type: 'convey', job_done: 0, comment: 'Fem försök.' }],
    [samira, 'POST', `/core/booking/${running.id}/translator/late`, { is_late: true, delay_time: 10, translator_id: 201 }],
    [karin, 'POST', `${bookingPath(running.id)}/no-show?locale=se`, {}],
    [karin, 'POST', `${bookingPath(over.id)}/confirm-session-time`, {}],
    [samira, 'POST', '/travel-time/travel-calculation', journey],
    [samira, 'PUT', '/travel-time/travel-calculation/2', { ...journey, id: 2, travel_time: 40 }],
    [samira, 'POST', `${bookingPath(over.id)}/prefill-salary-items`, { bookingId: over.id, type: 'inconvenience-travel-time-fee', quantity: 1.5 }],
    [samira, 'POST', `${money}/expenses?locale=se`, { ...cost, attachments_keys: [uuid] }],
    [samira, 'PUT', `${money}/expenses/2`, { ...cost, attachments_keys: [] }],
    [samira, 'POST', `${money}/expenses/2/attachments`, { attachments: [uuid] }],
    [samira, 'DELETE', `${money}/expenses/2/attachments/1`],
    [samira, 'POST', `${bookingPath(over.id)}/invalidate?locale=se`, {}],
    [karin, 'POST', `/core/text-translations/${text.id}/request-resubmit-file`, { created_via: 'qm-mobile-ios', can_resubmit_file: 1, id: text.id }],
    [karin, 'DELETE', `/core/text-translations/${text.id}/delete-file/1`],
    [karin, 'POST', `/core/booking-messages/${one('physical', 2).id}/delete-file/1`, {}],
    [karin, 'POST', '/financial/potential-text-booking-invoice-preview', { from_language_id: 72, to_language_id: 3, total_words: 120, customer_deadline: at(2, '12:00'), type: 'text_json' }],
  ];
  for (const [person, method, path, body] of requests) {
    const { status, body: response } = await person.request(method, path, body);
    assert.equal(status, 200, `${method} ${path}: ${response.message ?? JSON.stringify(response)}`);
  }
});

test("sends push notifications for offers according to the interpreter's settings", async (context) => {
  const { request } = await signInAs('samira');
  const karin = await signInAs('karin');
  const change = (notify: object) =>
    request('PUT', '/core/users/profile', { translator_notification_setting: notify });
  const soundsOfOffers = async (more?: object) => {
    server.data.pushes.length = 0;
    const { status } = await karin.request('POST', '/core/bookings', order(4, more));
    assert.equal(status, 200);
    // Ignore notifications of other types: other bookings may begin or end during the test.
    return server.data.pushes
      .filter(
        ({ user_id, additionalData }) =>
          user_id === 201 && additionalData.type === 'potential-booking',
      )
      .map(({ sound }) => sound);
  };
  const midday = daysFromToday(0, '12:00').getTime();
  context.mock.timers.enable({ apis: ['Date'], now: midday });
  assert.equal((await soundsOfOffers()).length, 1);
  const entry = server.data.people
    .find(({ id }) => id === 201)!
    .user_notification_preference.find(
      (each) => each.template.template_name === 'potential_booking',
    )!;
  const chosen = { template_id: entry.template.id, ios_sound_file: 'loop.mp3' };
  await request('POST', '/core/user-notification-preference', {
    templates: { potential_booking: chosen },
  });

  context.mock.timers.setTime(daysFromToday(0, '23:30').getTime());
  assert.deepEqual(await soundsOfOffers(), []);
  await change({ notify_nighttime: true });
  assert.deepEqual(await soundsOfOffers(), ['loop.mp3']);
  const [id] = server.data.bookings
    .filter((each) => each.due === at(4, '10:15'))
    .map((each) => each.id);
  await request('POST', `/core/bookings/${id}/accept?locale=se`, accepted);
  assert.deepEqual(await soundsOfOffers(), []);
  const accepts = (what: string) => ({ [`accept_${what}_booking_on_conflicted_times`]: true });
  await request('PUT', '/core/users/profile', {
    translator_data: { ...accepts('single'), ...accepts('remote') },
  });
  assert.deepEqual(await soundsOfOffers(), ['loop.mp3']);
  await change({ notify: false });
  assert.deepEqual(await soundsOfOffers({ time: '15:15:00' }), []);
});
