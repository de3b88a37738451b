import assert from 'node:assert/strict';
import { test, type TestContext } from 'node:test';
import { type Booking, Status, type StatusCode } from './seed/booking.ts';
import { daysFromToday, formatDateTime } from './clock.ts';
import { ARABIC } from './seed/languages.ts';
import { ASTRID, KARIN, SAMIRA, YUSUF } from './seed/people.ts';
import { setUpServerTest } from './testing.ts';

const { server, apiUrl, listen, send, signIn, waitUntil } = await setUpServerTest();

const userIds: Record<string, number> = {
  karin: KARIN,
  astrid: ASTRID,
  samira: SAMIRA,
  yusuf: YUSUF,
};

async function signInAs(name: string) {
  const { token, headers } = await signIn(name);
  const { socket, messages, opened } = listen(`token=${token}&tenant_id=1`);
  await opened;
  socket.send(JSON.stringify({ action: 'join', channels: [`user.${userIds[name]}`] }));
  const request = async (method: string, path: string, body?: unknown, moreHeaders?: object) =>
    send(method, apiUrl(path), body, { ...headers, ...moreHeaders });
  return {
    request,
    /** Waits for a realtime event and returns its data. Then discards all received events. */
    async waitForEvent(name: string) {
      const findEvent = () =>
        messages.map((each) => JSON.parse(String(each))).find((event) => event.name === name);
      await waitUntil(findEvent);
      const { data } = findEvent();
      messages.length = 0;
      return data;
    },
    async listBookingIds(path: string): Promise<number[]> {
      const { status, body } = await request('GET', path);
      assert.equal(status, 200, JSON.stringify(body));
      return body.data.bookings.map((each: { id: number }) => each.id);
    },
  };
}

type User = Awaited<ReturnType<typeof signInAs>>;

const at = (days: number, clock: string) => formatDateTime(daysFromToday(days, clock));
const onDay = (days: number) => at(days, '00:00').slice(0, 10);

const createOrder = (days = 4, changes: object = {}) => ({
  type: 'phone',
  is_immediate: false,
  from_language_id: ARABIC,
  to_language_id: '72',
  date: onDay(days),
  time: '10:15:00',
  duration: 45,
  gender: '',
  translator_levels: [],
  specific_translators: [],
  notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
  created_via: 'qm-mobile-ios',
  ...changes,
});

const OFFERS = '/core/bookings/potential?all=true';

async function placeOrder(customer: User, order: object = createOrder()) {
  const { body } = await customer.request('POST', '/core/bookings', order);
  return body.data.booking;
}

const accept = (interpreter: User, bookingId: number, changes: object = {}, locale = 'se') =>
  interpreter.request('POST', `/core/bookings/${bookingId}/accept?locale=${locale}`, {
    created_via: 'qm-mobile-ios',
    accepted_via: 'qm-mobile-ios',
    ...changes,
  });

const reasonOf = ({ body }: { body: any }) =>
  body.data?.reason_keys?.[0] ?? body.data?.reasons?.[0];

test('takes a booking from the order to the session report, and notifies customer and interpreter', async () => {
  const yusufs = server.data.people.find(({ id }) => id === YUSUF)!;
  yusufs.languages.push({
    id: 9,
    language_id: ARABIC,
    name: 'Arabiska',
    level: { code: 'certified' },
  });
  const [karin, samira, yusuf] = await Promise.all(['karin', 'samira', 'yusuf'].map(signInAs));

  const validate = () => karin.request('POST', '/core/bookings/validate?locale=se', createOrder());
  assert.equal((await validate()).body.booking_exists, null);
  const { id } = await placeOrder(karin);
  assert.equal((await samira.waitForEvent('booking.created')).booking.id, id);
  await yusuf.waitForEvent('booking.created');
  assert.ok((await yusuf.listBookingIds(OFFERS)).includes(id));
  assert.equal((await validate()).body.booking_exists.id, id);

  await accept(samira, id);
  const { action, booking } = await karin.waitForEvent('booking.accepted');
  assert.deepEqual(
    [action, booking.assigned_translator.name],
    ['booking.accepted', 'Samira Haddad'],
  );
  await yusuf.waitForEvent('booking.potential');
  assert.ok(!(await yusuf.listBookingIds(OFFERS)).includes(id));
  assert.equal(reasonOf(await accept(yusuf, id)), 'booking_taken');

  server.advance(id, 'started');
  await samira.waitForEvent('booking.started');
  const report = { session_time: '00:50:00', break_minutes: null, created_via: 'qm-mobile-ios' };
  const end = () => samira.request('POST', `/core/bookings/${id}/end?locale=se`, report);
  await end();
  await karin.waitForEvent('booking.ended');
  for (const { listBookingIds } of [karin, samira]) {
    const history = await listBookingIds('/core/bookings/historic?all=true&filter[status_id]=4');
    assert.ok(history.includes(id));
    assert.ok((await listBookingIds('/core/booking-needs-feedback')).includes(id));
  }
  assert.equal((await end()).status, 200);
  const corrected = await karin.waitForEvent('translator.update.session');
  assert.equal(corrected.booking.session_time, '00:50:00');
  assert.equal(reasonOf(await end()), 'translator_did_report_session_time');
});

test('lets an interpreter accept an overlapping offer if she withdraws from the other booking', async () => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  const offer = server.data.bookings.find(
    ({ due, type }) => type === 'phone' && due === at(1, '09:30'),
  )!;
  const { body } = await samira.request('GET', `/core/bookings/${offer.id}/conflicts`);
  const [other] = body.data.conflicted_bookings;
  assert.equal(reasonOf(await accept(samira, offer.id)), 'booking_conflict');
  assert.equal((await accept(samira, offer.id, { withdraw_other_bookings: true })).status, 200);
  assert.equal((await karin.waitForEvent('booking.withdrawn')).booking.id, other.id);
});

test('moves a flexible booking to the start time that the interpreter chooses', async () => {
  const samira = await signInAs('samira');
  const offer = server.data.bookings.find(({ time_slots }) => time_slots.length)!;
  const { date, start_time } = offer.time_slots.at(-1)!;
  const time_slot = `${date} ${start_time.slice(0, 5)}`;
  assert.equal((await accept(samira, offer.id, { time_slot, translator_id: SAMIRA })).status, 200);
  assert.equal(offer.due, `${date} ${start_time}`);
});

const cancel = (customer: User, id: number) =>
  customer.request(
    'POST',
    `/core/bookings/${id}/cancel`,
    'created_via=qm-desktop&cancellation=false&emails%5B0%5D=anna%40example.com',
    { 'Content-Type': 'application/x-www-form-urlencoded' },
  );
const withdraw = (interpreter: User, id: number) =>
  interpreter.request('POST', `/core/bookings/${id}/withdraw?locale=se`, {
    created_via: 'qm-mobile-ios',
  });
const findAssigned = (interpreterId: number, from: string, until: string) =>
  server.data.bookings.find(
    ({ translator_id, status_id, due, type }) =>
      translator_id === interpreterId &&
      status_id === Status.assigned &&
      type !== 'text_translation' &&
      due > from &&
      due < until,
  )!.id;

test('rejects cancellations by customers and interpreters shortly before the start of a booking', async () => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  const soon = findAssigned(SAMIRA, at(0, '00:00'), at(2, '00:00'));
  assert.match((await cancel(karin, soon)).body.data.reasons[0], /inom (24|48) timmar/);
  assert.match((await withdraw(samira, soon)).body.data.reasons[0], /inom (24|48) timmar/);
  const later = findAssigned(SAMIRA, at(7, '00:00'), at(9, '00:00'));
  assert.equal((await withdraw(samira, later)).status, 200);
});

test("doesn't let employed interpreters withdraw from a booking", async () => {
  const yusuf = await signInAs('yusuf');
  const id = findAssigned(YUSUF, at(2, '00:00'), at(3, '00:00'));
  assert.equal(reasonOf(await withdraw(yusuf, id)), 'employee_cannot_cancel_assinged_bookings');
});

test('notifies the interpreter and mails a confirmation when a customer cancels a booking', async () => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  const { id } = await placeOrder(karin);
  await accept(samira, id);
  const asJson = await karin.request('POST', `/core/bookings/${id}/cancel`, {
    cancellation: false,
  });
  assert.equal(asJson.status, 415);
  assert.equal((await cancel(karin, id)).status, 200);
  assert.equal((await samira.waitForEvent('booking.cancelled')).booking.status.code, 'cancelled');
  assert.equal(server.data.mails.at(-1)!.to, 'anna@example.com');
  assert.equal(reasonOf(await accept(samira, id)), 'booking_cancelled');
});

test('rejects an invalid order, and names its invalid fields', async () => {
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
    const order = createOrder(4, wrong);
    const { status, body } = await karin.request('POST', '/core/bookings', order);
    assert.deepEqual([status, Object.keys(body.data)], [422, [field]]);
  }
  const past = await karin.request('POST', '/core/bookings/validate', createOrder(-1));
  assert.equal(past.body.message, 'The booking time in the past.');
  const unknown = await karin.request('POST', '/core/bookings', createOrder(4, { rawData: {} }));
  assert.match(unknown.body.message, /rawData/);
});

test("rejects an order without the fields that the customer's contract requires", async () => {
  const astrid = await signInAs('astrid');
  const { body } = await astrid.request('POST', '/core/bookings', createOrder());
  assert.deepEqual(Object.keys(body.data), ['reference', 'additional_field']);
});

test('places none of several orders if one of them is invalid', async () => {
  const karin = await signInAs('karin');
  const countBefore = server.data.bookings.length;
  const { status } = await karin.request('POST', '/core/bookings/multiple', {
    same_translator: true,
    created_via: 'qm-mobile-ios',
    bookings: [createOrder(5), createOrder(6, { type: 'physical' })],
  });
  assert.deepEqual([status, server.data.bookings.length], [422, countBefore]);
});

test('adds a booking for each date of a weekly order', async () => {
  const karin = await signInAs('karin');
  const series = createOrder(0, {
    start_on_date: onDay(1),
    end_on_date: onDay(14),
    repeat_frequency: 'weekly',
    repeat_period: 1,
    repeat_days: ['monday', 'friday'],
  });
  const validated = await karin.request('POST', '/core/recurring-bookings/validate', series);
  const { recurring_dates } = validated.body;
  const order = { ...series, recurring_dates };
  const created = await karin.request('POST', '/core/recurring-bookings/', order);
  assert.deepEqual([recurring_dates.length, created.body.data.bookings.length], [4, 4]);
});

test('moves the alternative times of a series to the day of each booking', async () => {
  const karin = await signInAs('karin');
  // The series begins on a Wednesday, and its first Monday is left out.
  const [wednesday, friday, monday, tuesday] = [1, 3, 6, 7].map((day) => `2030-05-0${day}`);
  const slotOn = (date: string) => ({ date, start_time: '15:00', end_time: '16:00' });
  const series = createOrder(0, {
    date: wednesday,
    start_on_date: wednesday,
    end_on_date: '2030-05-20',
    repeat_frequency: 'weekly',
    repeat_period: 1,
    repeat_days: ['monday'],
    excluded_recurring_dates: [monday],
    time_slots: [wednesday, friday, monday, tuesday].map(slotOn),
  });
  const { body } = await karin.request('POST', '/core/recurring-bookings/validate', series);
  const order = { ...series, recurring_dates: body.recurring_dates };
  await karin.request('POST', '/core/recurring-bookings/', order);
  const datesOf = ({ due, time_slots }: Booking) =>
    [due, ...time_slots.map(({ date }) => date)].map((date) => Number(date.slice(8, 10)));
  assert.deepEqual(server.data.bookings.slice(-2).map(datesOf), [
    // The Monday of the booking, then the alternatives. The Wednesday counts as the booking's day.
    [13, 13, 10, 13, 14],
    [20, 20, 17, 20, 21],
  ]);
});

test('offers bookings only at times when the interpreter works', async () => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  const { id } = await placeOrder(karin);
  const isOffered = async () => (await samira.listBookingIds(OFFERS)).includes(id);
  const addPeriod = async (type: string) => {
    const { body } = await samira.request('POST', '/core/translator-unavailable-times', {
      translator_id: SAMIRA,
      address: '',
      description: '',
      unavailable_from: at(4, '08:00'),
      unavailable_until: at(4, '12:00'),
      booking_types: [type],
    });
    return body.data.id;
  };
  await addPeriod('physical');
  assert.equal(await isOffered(), true);
  const periodId = await addPeriod('all');
  assert.equal(await isOffered(), false);
  await samira.request('DELETE', `/core/translator-unavailable-times/${periodId}`);
  assert.equal(await isOffered(), true);

  const afternoon = {
    active: true,
    day_schedule: [{ start_time: '13:00', end_time: '17:00', booking_types: ['all'] }],
  };
  const weekdays = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'];
  await samira.request('POST', '/core/translator-weekly-schedules', {
    translatorSchedule: Object.fromEntries(weekdays.map((name) => [name, afternoon])),
    start_date: onDay(3),
    end_date: onDay(5),
  });
  assert.equal(await isOffered(), false);
});

test('notifies the customer when a booking expires', async () => {
  const karin = await signInAs('karin');
  const { id } = await placeOrder(karin);
  server.advance(id, 'expired');
  assert.equal((await karin.waitForEvent('booking.expired')).booking.id, id);
});

test('lets an interpreter reserve, but not accept, an offer that was passed on to other interpreters', async () => {
  const samira = await signInAs('samira');
  const offer = server.data.bookings.find(({ exclusive_to }) => exclusive_to[0] === SAMIRA)!;
  const path = `/core/bookings/${offer.id}`;
  offer.exclusive_until = at(0, '00:00');
  const missed = await samira.listBookingIds('/core/bookings/missed?all=true');
  assert.ok(missed.includes(offer.id));
  assert.equal(reasonOf(await accept(samira, offer.id)), 'exclusive_time_expired');
  assert.equal((await samira.request('POST', `${path}/reserve`, {})).status, 200);
  await samira.request('POST', `${path}/reject`, {});
  assert.equal(offer.translator_id, null, 'assigned to the interpreter who has rejected it');
});

test('handles a text translation from the accepted price to the approved result', async () => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  const order = createOrder(4, {
    type: 'text_translation',
    duration: 10,
    additional_text: 'Kallelse',
    is_asking_price: 1,
  });
  const booking = await placeOrder(karin, order);
  const path = `/core/text-translations/${booking.text_translation.id}`;
  const acceptPrice = () =>
    karin.request('POST', `${path}/accept-price`, { created_via: 'qm-mobile-ios' });
  assert.equal((await acceptPrice()).status, 422, 'accepted before there was a price');
  server.advance(booking.id, 'priced');
  await karin.waitForEvent('booking.updated');
  await acceptPrice();
  await samira.waitForEvent('booking.created');
  await accept(samira, booking.id);

  const { uuid } = server.data.files[0];
  const submit = () =>
    samira.request('POST', `${path}/translated-file`, {
      submission_type: 'submited_for_review',
      words_amount: '12',
      files: [{ uuid, name: 'Kallelse.pdf', extension: 'pdf' }],
      translated_text: 'Summons',
    });
  assert.equal((await submit()).status, 200);
  assert.equal((await submit()).status, 422, 'submitted twice');
  server.advance(booking.id, 'completed');
  const { data } = (await karin.request('GET', `/core/bookings/${booking.id}`)).body;
  const { status_code, files } = data.booking.text_translation;
  assert.equal(status_code, 'completed');
  assert.equal(files[0].pivot.submission_type, 'submited_for_review');
});

test('rejects the translation of a cancelled order', async () => {
  const samira = await signInAs('samira');
  const order = server.data.bookings.find(
    (each) => each.text_translation && each.translator_id === SAMIRA && each.status_id === 2,
  )!;
  server.advance(order.id, 'cancelled');
  const path = `/core/text-translations/${order.text_translation!.id}/translated-file`;
  const submission = { submission_type: 'submited_for_review', words_amount: '12', files: [] };
  assert.equal((await samira.request('POST', path, submission)).status, 422);
  assert.equal(order.status_id, Status.cancelled);
});

test("accepts the app's requests for reports, expenses and other actions on bookings", async () => {
  const [karin, mikkel, samira] = await Promise.all(['karin', 'mikkel', 'samira'].map(signInAs));
  const { bookings, files } = server.data;
  const find = (type: string, status: StatusCode, interpreterId: number | null = SAMIRA) =>
    bookings.find(
      (each) =>
        each.type === type &&
        each.status_id === Status[status] &&
        each.translator_id === interpreterId,
    )!;
  const completed = find('physical', 'completed');
  const running = find('physical', 'started');
  const message = find('convey', 'completed');
  const text = find('text_translation', 'completed').text_translation!;
  const offered = find('video_skype', 'pending', null).id;
  const planned = bookings.find((each) => each.planned_translator_id === SAMIRA)!.id;
  const [{ uuid }] = files;
  message.status_id = Status.assigned;

  const bookingPath = (id: number) => `/core/bookings/${id}`;
  const moneyPath = `/financial/bookings/${completed.id}`;
  const journey = {
    by_user_id: SAMIRA,
    entity_id: completed.id,
    entity_type: 'bookings',
    travel_distance: 12,
    travel_time: 35,
    comment: '',
    traveled_by: 'driving',
    manual: true,
  };
  const cost = { type_id: 1, amount: '60.5', vat_rate: 0, vat_amount: '12', notes: '' };
  const change = createOrder(5, {
    id: undefined,
    due: at(5, '11:00'),
    date: undefined,
    time: undefined,
    specific_translators: undefined,
  });
  const inLists = 'video_booking,municipality_name,customer_type,booking_time_slots';

  // oxfmt-ignore
  const requests: [User, string, string, unknown?][] = [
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
    [karin, 'GET', `${bookingPath(completed.id)}/issue-files`],
    [samira, 'GET', '/financial/expense-types'],
    [samira, 'GET', `${moneyPath}/expenses?all=true&include=attachments`],
    [karin, 'GET', `${moneyPath}/invoice-preview?sum=1`],
    [samira, 'GET', `${moneyPath}/salary-preview?sum=1`],
    [samira, 'GET', `${moneyPath}/salary-preview`],
    [karin, 'GET', `${moneyPath}/invoice-setting?include=expense_setting`],
    [samira, 'GET', `${moneyPath}/salary-setting?include=travel_setting`],
    [karin, 'GET', `${moneyPath}/invoice-lcr`],
    [karin, 'GET', `${moneyPath}/invoice/pdf?path=invoice_${completed.id}.pdf`],
    [samira, 'POST', `${bookingPath(offered)}/reserve?locale=se`, {}],
    [samira, 'DELETE', `${bookingPath(offered)}/unreserve?locale=se`],
    [samira, 'POST', `${bookingPath(offered)}/reject`, {}],
    [samira, 'POST', `${bookingPath(planned)}/reject-planning`, {}],
    [karin, 'PUT', `${bookingPath(offered)}/validate-update`, change],
    [mikkel, 'PUT', bookingPath(offered), change],
    [karin, 'POST', `${bookingPath(offered)}/update-video`, { address: 'Storgatan 20' }],
    [karin, 'POST', '/core/booking-attempt', { from_language_id: ARABIC, to_language_ids: [72], phone: '', customer_id: KARIN }],
    [samira, 'POST', `${bookingPath(message.id)}/job-started`, {}],
    [samira, 'POST', `${bookingPath(message.id)}/job-done`, { type: 'convey', job_done: 0, comment: 'Fem försök.' }],
    [samira, 'POST', `/core/booking/${running.id}/translator/late`, { is_late: true, delay_time: 10, translator_id: SAMIRA }],
    [karin, 'POST', `${bookingPath(running.id)}/no-show?locale=se`, {}],
    [karin, 'POST', `${bookingPath(completed.id)}/confirm-session-time`, {}],
    [samira, 'POST', '/travel-time/travel-calculation', journey],
    [samira, 'PUT', '/travel-time/travel-calculation/2', { ...journey, id: 2, travel_time: 40 }],
    [samira, 'POST', `${bookingPath(completed.id)}/prefill-salary-items`, { bookingId: completed.id, type: 'inconvenience-travel-time-fee', quantity: 1.5 }],
    [samira, 'POST', `${moneyPath}/expenses?locale=se`, { ...cost, attachments_keys: [uuid] }],
    [samira, 'PUT', `${moneyPath}/expenses/2`, { ...cost, attachments_keys: [] }],
    [samira, 'POST', `${moneyPath}/expenses/2/attachments`, { attachments: [uuid] }],
    [samira, 'DELETE', `${moneyPath}/expenses/2/attachments/1`],
    [samira, 'POST', `${bookingPath(completed.id)}/invalidate?locale=se`, {}],
    [karin, 'POST', `/core/text-translations/${text.id}/request-resubmit-file`, { created_via: 'qm-mobile-ios', can_resubmit_file: 1, id: text.id }],
    [karin, 'DELETE', `/core/text-translations/${text.id}/delete-file/1`],
    [karin, 'POST', `/core/booking-messages/${find('physical', 'assigned').id}/delete-file/1`, {}],
    [karin, 'POST', '/financial/potential-text-booking-invoice-preview', { from_language_id: 72, to_language_id: ARABIC, total_words: 120, customer_deadline: at(2, '12:00'), type: 'text_json' }],
  ];
  for (const [person, method, path, body] of requests) {
    const { status, body: response } = await person.request(method, path, body);
    assert.equal(status, 200, `${method} ${path}: ${response.message ?? JSON.stringify(response)}`);
  }
});

/** Places an order and returns the sounds of the push notifications that Samira gets for it. */
async function orderAndListSounds(customer: User, changes?: object) {
  server.data.pushes.length = 0;
  await placeOrder(customer, createOrder(4, changes));
  // Ignore notifications of other types: other bookings may begin or end during the test.
  return server.data.pushes
    .filter(
      ({ user_id, additionalData }) =>
        user_id === SAMIRA && additionalData.type === 'potential-booking',
    )
    .map(({ sound }) => sound);
}

const changeProfile = (user: User, changes: object) =>
  user.request('PUT', '/core/users/profile', changes);

const setTime = (context: TestContext, clock: string) =>
  context.mock.timers.enable({ apis: ['Date'], now: daysFromToday(0, clock).getTime() });

test('notifies interpreters of an offer with the sound that they have chosen', async (context) => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  setTime(context, '12:00');
  const { template } = server.data.people
    .find(({ id }) => id === SAMIRA)!
    .user_notification_preference.find(
      (each) => each.template.template_name === 'potential_booking',
    )!;
  await samira.request('POST', '/core/user-notification-preference', {
    templates: { potential_booking: { template_id: template.id, ios_sound_file: 'loop.mp3' } },
  });
  assert.deepEqual(await orderAndListSounds(karin), ['loop.mp3']);
  await changeProfile(samira, { translator_notification_setting: { notify: false } });
  assert.deepEqual(await orderAndListSounds(karin), []);
});

test('notifies interpreters of offers at night only if they want that', async (context) => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  setTime(context, '23:30');
  assert.equal((await orderAndListSounds(karin)).length, 0);
  await changeProfile(samira, { translator_notification_setting: { notify_nighttime: true } });
  assert.equal((await orderAndListSounds(karin)).length, 1);
});

test('notifies interpreters of offers that overlap their bookings only if they accept conflicting offers', async (context) => {
  const [karin, samira] = await Promise.all(['karin', 'samira'].map(signInAs));
  setTime(context, '12:00');
  await accept(samira, (await placeOrder(karin)).id);
  assert.equal((await orderAndListSounds(karin)).length, 0);
  assert.equal((await orderAndListSounds(karin, { time: '15:15:00' })).length, 1);
  await changeProfile(samira, {
    translator_data: {
      accept_single_booking_on_conflicted_times: true,
      accept_remote_booking_on_conflicted_times: true,
    },
  });
  assert.equal((await orderAndListSounds(karin)).length, 1);
});
