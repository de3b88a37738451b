import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { Config } from '@/core/config';
import { AccountStore, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { startStubServer } from '@/core/testing/stubServer';
import { fromBase64 } from '@/platform/base64';
import { writeFile } from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { BookingPreference } from '../forms';
import { state } from '../state';
import { BookingApi } from '.';

/** The timers that stay real, because only the date is mocked. */
const realTimers = [
  'setTimeout',
  'clearTimeout',
  'setInterval',
  'clearInterval',
  'setImmediate',
  'clearImmediate',
  'nextTick',
  'queueMicrotask',
  'performance',
  'hrtime',
] as const;

let backend: Awaited<ReturnType<typeof startStubServer>>;
const api = BookingApi as unknown as Record<string, (...args: unknown[]) => Promise<any>>;

const signInAs = (
  role: 'customer' | 'interpreter',
  bookingViewPreference: object | null = null,
) => {
  const isCustomer = role === 'customer';
  app.state.user = { language: 'sv', isCustomer, isTranslator: !isCustomer, bookingViewPreference };
};

const switches = ['SHOW_SALARY', 'MULTIPLE_BOOKINGS', 'TWENTY_FOUR_HOUR_SETTING'] as const;
const setSwitches = (value: string) => {
  for (const name of switches) Config[name] = value;
};

beforeAll(async () => {
  backend = await startStubServer();
  await AccountStore.setUserDetails({ id: 7 });
  await TokenStore.setUserToken({ id: 7, token_type: 'Bearer', access_token: 'abc' });
});
afterAll(() => backend.stop());
beforeEach(() => {
  jest.useFakeTimers({ now: new Date('2027-01-31T12:00:00'), doNotFake: [...realTimers] });
  backend.reset();
  setSwitches('false');
  signInAs('interpreter');
  app.state.bookings = state;
});
afterEach(() => jest.useRealTimers());

const core = '/api/v3/core';
const one = `${core}/bookings/5`;
const money = '/api/v3/financial';
const translation = `${core}/text-translations/9`;
const included =
  'countries,travel_time,feedback,alternativeLanguages,customer,assigned_translator,specific_translators,video_booking,convey.files,text_translation.files,messages.files,issues.type,translator_trainings,notificationTypes,translator_levels,planned_translator.translator.translator_data,language_pair_levels';
const inLists = 'video_booking,municipality_name,customer_type,booking_time_slots';
const inMine =
  'video_booking,municipality_name,customer_type,translator_levels,countries,booking_time_slots,language_pair_levels';
const types = 'physical,phone,video,video_physical,video_skype,convey,text_translation';
const due = '&append=is_booking_due_greater_than_10_minutes';

const via = { created_via: 'qm-mobile-ios' };
const order = { type: 'phone', from_language_id: 3 };
const change = { ...order, id: 5 };
const submission = { id: 9, files: [] };
const travel = { id: 8, entity_id: 5, travel_time: 30 };
const receipt = { booking: { id: 5 }, expense: { id: 6 } };

/** What the operation returns: the whole response, its `data`, or a part of that. */
type Piece = 'body' | 'data' | 'booking' | 'bookings' | 'expense_types' | 'salaries_items';
/**
 * How a failure is reported: as a parsed error, as the raw one, or as a result with `ok: false`.
 */
type Failure = 'parsed' | 'raw' | 'result';
type Row = [
  name: string,
  fails: Failure,
  argument: unknown,
  question: string,
  Piece,
  sent?: unknown,
];

// oxfmt-ignore
const operations: Row[] = [
  ['plannedBookings', 'parsed', undefined, `GET ${core}/planned-bookings?with=salary_settings&include=customer,video_booking,convey.files,messages.files`, 'bookings'],
  ['bookingsTorReport', 'parsed', undefined, `GET ${core}/bookings/historic?all=true&sort=-due&include=${inLists}&filter[date_range]=due,2027-01-01,2027-01-31&filter[status_id]=4,10,13`, 'bookings'],
  ['needFeedback', 'parsed', undefined, `GET ${core}/booking-needs-feedback?with=travel_time,salary_settings&include=customer,feedback,assigned_translator,video_booking,convey,convey.files,text_translation.files,messages.files,translator_trainings&sort=-created_at`, 'bookings'],
  ['getMyEmergencyBooking', 'raw', undefined, `GET ${core}/bookings?sort=due${due}&include=${inLists}&filter[type]=${types}&filter[is_immediate]=true&all=true&filter[status_id]=2,3`, 'bookings'],
  ['openBookings', 'parsed', { customer_id: 102, from_language_id: 3 }, `GET ${core}/bookings?sort=due&filter[customer_id]=102&filter[from_language_id]=3&filter[type]=${types}&all=true&filter[status_id]=1,2,3,11,14,15`, 'bookings'],
  ['potentialBooking', 'parsed', undefined, `GET ${core}/bookings/potential?all=true&sort=due&include=,specific_translators,video_booking,customer_type,municipality_name,booking_time_slots`, 'bookings'],
  ['missedBookings', 'parsed', undefined, `GET ${core}/bookings/missed?all=true&sort=due&include=${inLists}&append=reserved,acceptable_booking_dates`, 'bookings'],
  ['allMyBookings', 'parsed', undefined, `GET ${core}/bookings?sort=due${due}&include=${inMine}&filter[type]=${types}&filter[status_id]=2,3,15,23,24&all=true`, 'bookings'],
  ['history', 'parsed', undefined, `GET ${core}/bookings/historic?sort=-due&include=video_booking,municipality_name,customer_type,translator_levels,booking_time_slots`, 'body'],
  ['historyForCalendar', 'parsed', undefined, `GET ${core}/bookings/historic?all=true&sort=-due&include=${inLists}&filter[date_range]=due,2026-12-31,2027-01-31`, 'body'],
  ['bookingsSinceStarted', 'parsed', undefined, `GET ${core}/bookings/?fields[bookings]=id&filter[status_id]=4,6`, 'body'],
  ['bookingsCurrentMonth', 'parsed', undefined, `GET ${core}/bookings/?fields[bookings]=id&filter[status_id]=4,10,13&filter[date_range]=due,2027-01-01,2027-01-31`, 'body'],
  ['getBookingById', 'parsed', 5, `GET ${one}?&append=acceptable_booking_dates&include=,${included}`, 'booking'],
  ['getBookingById', 'parsed', '5/../6?x', `GET ${core}/bookings/5%2F..%2F6%3Fx?&append=acceptable_booking_dates&include=,${included}`, 'booking'],
  ['lastSession', 'parsed', undefined, `GET ${core}/bookings/last-session?include=customer,assigned_translator`, 'data'],
  ['bookingConflictWith', 'raw', 5, `GET ${one}/conflicts`, 'data'],
  ['sessionTime', 'parsed', { id: 5 }, `GET ${one}/current-session-time`, 'body'],
  ['getInvoiceLcr', 'raw', 5, `GET ${money}/bookings/5/invoice-lcr`, 'data'],
  ['getBookingConfirmationFills', 'raw', undefined, `GET ${core}/confirmation-fills`, 'data'],
  ['generateSipRecord', 'result', { id: 5 }, `GET ${one}/sip-record`, 'data'],
  ['bookingIssueFiles', 'parsed', { id: 5 }, `GET ${one}/issue-files`, 'data'],
  ['expenseTypes', 'parsed', undefined, `GET ${money}/expense-types`, 'expense_types'],
  ['expenses', 'parsed', 5, `GET ${money}/bookings/5/expenses?all=true&include=attachments`, 'body'],
  ['invoicePreview', 'parsed', 5, `GET ${money}/bookings/5/invoice-preview?sum=1`, 'data'],
  ['salaryPreview', 'parsed', 5, `GET ${money}/bookings/5/salary-preview?sum=1`, 'data'],
  ['salaryItems', 'parsed', 5, `GET ${money}/bookings/5/salary-preview`, 'salaries_items'],
  ['expenseSettings', 'parsed', 5, `GET ${money}/bookings/5/invoice-setting?include=expense_setting`, 'data'],
  ['salarySettings', 'parsed', 5, `GET ${money}/bookings/5/salary-setting?include=travel_setting`, 'data'],

  ['validate', 'parsed', { data: order }, `POST ${core}/bookings/validate?locale=se`, 'body', order],
  ['validateRecurringBooking', 'raw', { data: order }, `POST ${core}/recurring-bookings/validate`, 'body', order],
  ['validateEditBooking', 'parsed', change, `PUT ${one}/validate-update`, 'body', change],
  ['createBooking', 'raw', order, `POST ${core}/bookings`, 'data', order],
  ['createMultipleBooking', 'raw', { bookings: [order] }, `POST ${core}/bookings/multiple`, 'data', { bookings: [order], ...via }],
  ['createRecurringBooking', 'raw', order, `POST ${core}/recurring-bookings/`, 'data', { ...order, ...via }],
  ['storeBookingAttempt', 'parsed', { phone: '1' }, `POST ${core}/booking-attempt`, 'body', { phone: '1', ...via }],
  ['updateBooking', 'parsed', change, `PUT ${one}`, 'data', order],
  ['editPhysicalVideo', 'parsed', change, `POST ${one}/update-video`, 'body', change],

  ['reserve', 'parsed', change, `POST ${one}/reserve?locale=se`, 'data', {}],
  ['unreserve', 'parsed', change, `DELETE ${one}/unreserve?locale=se`, 'data'],
  ['accept', 'parsed', change, `POST ${one}/accept?locale=se`, 'data', { ...via, accepted_via: 'qm-mobile-ios' }],
  ['accept', 'parsed', { id: 5, withdraw_other_bookings: true, is_flexible_booking: true, time_slot: '2027-02-01 10:00', translator_id: 7 }, `POST ${one}/accept?locale=se`, 'data', { ...via, accepted_via: 'qm-mobile-ios', withdraw_other_bookings: true, time_slot: '2027-02-01 10:00', translator_id: 7 }],
  ['reject', 'parsed', change, `POST ${one}/reject`, 'body', {}],
  ['rejectPlannedBooking', 'parsed', change, `POST ${one}/reject-planning`, 'body', {}],
  ['widthraw', 'parsed', change, `POST ${one}/withdraw?locale=se`, 'data', via],
  ['cancel', 'parsed', change, `POST ${one}/cancel`, 'data', 'created_via=qm-desktop&cancellation=false'],
  ['cancel', 'parsed', { id: 5, emails: ['a+b@c.se', 'd@e.se'] }, `POST ${one}/cancel`, 'data', 'created_via=qm-desktop&cancellation=false&emails%5B0%5D=a%2Bb%40c.se&emails%5B1%5D=d%40e.se'],
  ['lockBookingToLanguageLine', 'result', change, `POST ${one}/lock-to-language-partner`, 'data', {}],
  ['assignToLanguageLine', 'result', change, `POST ${one}/assign-to-language-partner`, 'booking', {}],

  ['startConvey', 'parsed', change, `POST ${one}/job-started`, 'data', {}],
  ['endConvey', 'parsed', { id: 5, type: 'convey', job_done: 0, comment: 'Busy', action: 'x' }, `POST ${one}/job-done`, 'data', { type: 'convey', job_done: 0, comment: 'Busy' }],
  ['updateSessionTime', 'parsed', { booking: change, bookingId: 5, session_time: '01:00:00', break_minutes: null, comment: 'Late' }, `POST ${one}/end?locale=se`, 'booking', { session_time: '01:00:00', break_minutes: null, ...via, session_comment_translator: 'Late' }],
  ['acceptSessionTime', 'parsed', change, `POST ${one}/confirm-session-time`, 'body', {}],
  ['customerEscaped', 'parsed', change, `POST ${one}/invalidate?locale=se`, 'data', {}],
  ['translatorEscaped', 'parsed', change, `POST ${one}/no-show?locale=se`, 'body', {}],
  ['reportLate', 'parsed', { id: 5, mins: 10, translatorId: 7 }, `POST ${core}/booking/5/translator/late`, 'body', { is_late: true, delay_time: 10, translator_id: 7 }],
  ['sendTravelTime', 'parsed', travel, 'POST /api/v3/travel-time/travel-calculation', 'body', travel],
  ['editTravelTime', 'parsed', travel, 'PUT /api/v3/travel-time/travel-calculation/8', 'body', travel],
  ['saveInconvenienceTime', 'parsed', { bookingId: 5, quantity: 1.5 }, `POST ${one}/prefill-salary-items`, 'body', { bookingId: 5, quantity: 1.5 }],
  ['addExpense', 'parsed', { booking: change, param: { type_id: 1 } }, `POST ${money}/bookings/5/expenses?locale=se`, 'body', { type_id: 1, attachments_keys: [] }],
  ['editExpense', 'parsed', { ...receipt, param: { type_id: 1, attachments: [] } }, `PUT ${money}/bookings/5/expenses/6`, 'body', { type_id: 1, attachments_keys: [] }],
  ['addExpenseAttachment', 'parsed', { ...receipt, attachments: ['k'] }, `POST ${money}/bookings/5/expenses/6/attachments`, 'body', { attachments: ['k'] }],
  ['deleteExpenseAttachment', 'parsed', { ...receipt, attachmentId: 4 }, `DELETE ${money}/bookings/5/expenses/6/attachments/4`, 'body'],

  ['acceptPrice', 'parsed', 9, `POST ${translation}/accept-price`, 'body', via],
  ['rejectPrice', 'parsed', 9, `POST ${translation}/reject-price`, 'body', { cancelled_via: 'qm-mobile-ios' }],
  ['submitFiles', 'parsed', submission, `POST ${translation}/translated-file`, 'body', submission],
  ['resubmitFileRequest', 'raw', 9, `POST ${translation}/request-resubmit-file`, 'data', { ...via, can_resubmit_file: 1, id: 9 }],
  ['deleteAttachment', 'parsed', { booking_id: 9, file_id: 4 }, `DELETE ${translation}/delete-file/4`, 'body'],
  ['deleteMessageAttachment', 'parsed', { messageId: 3, fileId: 4 }, `POST ${core}/booking-messages/3/delete-file/4`, 'body', {}],
];

const data = {
  booking: { id: 5 },
  bookings: [{ id: 5, is_immediate: false }],
  expense_types: [{ id: 1 }],
  salaries_items: [{ price: 2 }],
};
const response = { data, meta: { pagination: { total: 1, current_page: 1 } } };
const pieces: Record<Piece, unknown> = { body: response, data, ...data };

test('tests every operation of the booking service', () => {
  const testedBelow = ['myBooking', 'downloadIssueFile', 'costing'];
  const tested = [
    ...operations.map(([name]) => name),
    ...testedBelow,
    'getTextBookingInvoicePreview',
  ];
  expect(Object.keys(api).sort()).toEqual([...new Set(tested)].sort());
});

test.each(operations)(
  '%s sends the right request, and reports a failure in the format "%s"',
  async (...row) => {
    const [name, fails, argument, question, piece, sent] = row;
    const frozen = argument && Object.freeze(argument);
    backend.on(question, { body: response });
    const result = await api[name](frozen);
    expect(fails === 'result' ? result.data : result).toEqual(pieces[piece]);
    const [asked] = backend.requests();
    expect(`${asked.method} ${asked.path}`).toBe(question);
    expect(asked.headers.authorization).toBe('Bearer abc');
    expect(asked.headers['content-type'] ?? 'application/json').toBe(
      typeof sent === 'string' ? 'application/x-www-form-urlencoded' : 'application/json',
    );
    expect(asked.body).toEqual(typeof sent === 'string' ? sent : sent ? JSON.stringify(sent) : '');

    const refused = { message: 'Refused', data: { reasons: ['Taken'], reason_keys: ['taken'] } };
    backend.on(question, { status: 422, body: refused });
    const raw = expect.objectContaining({
      response: expect.objectContaining({ status: 422, data: refused }),
    });
    const failures = {
      parsed: { status: 422, message: 'Taken', reasonKeys: ['taken'] },
      raw,
      result: { ok: false, failure: { status: 422, message: 'Taken', reasonKeys: ['taken'] } },
    };
    const outcome = api[name](frozen);
    if (fails === 'result') expect(await outcome).toEqual(failures.result);
    else await expect(outcome).rejects.toEqual(failures[fails]);
  },
);

test('rejects a failed order with the original error', async () => {
  backend.on(`POST ${core}/bookings`, { status: 502, body: 'Bad gateway' });
  await expect(api.createBooking(order)).rejects.toMatchObject({ response: { status: 502 } });
  mockDevice.connected = false;
  await expect(api.createBooking(order)).rejects.toMatchObject({ status: 0, reasonKeys: [] });
  mockDevice.connected = true;
});

test('treats an empty response to a cancellation as a failure, except with status 204', async () => {
  backend.on(`POST ${one}/cancel`, { status: 200, body: '' });
  await expect(api.cancel({ id: 5 })).rejects.toMatchObject({ status: 0, reasonKeys: [] });
  backend.on(`POST ${one}/cancel`, { status: 204, body: '' });
  expect(await api.cancel({ id: 5 })).toBeUndefined();
});

describe('my bookings', () => {
  const preference: BookingPreference = {
    customers: [{ value: 11 }, { value: 12 }],
    bookingNumber: null,
    language: [],
    bookingTypes: [],
  };
  const ownFilter = `&filter[type]=${types}&filter[is_immediate]=0`;
  const filterOf = async (operation: 'myBooking' | 'history', options?: object) => {
    await api[operation](options).catch(() => {});
    const [, filter] = /&include=[\w,]+(.*)$/.exec(backend.requests().at(-1)!.path)!;
    return filter.replace(/&page=1&filter\[status_id\]=[\d,]+&per_page=50$/, '');
  };

  test('requests the fields and statuses that each role needs', async () => {
    await api.myBooking().catch(() => {});
    signInAs('customer');
    setSwitches('true');
    await api.myBooking({ page: 2 }).catch(() => {});
    expect(backend.requests().map(({ path }) => path)).toEqual([
      `${core}/bookings?sort=due${due}&include=${inMine}${ownFilter}&page=1&filter[status_id]=2,3,15,23,24&per_page=50`,
      `${core}/bookings?sort=due${due},24_hour_email_setting&include=${inMine},direct_salary${ownFilter}&filter[customer_id]=7&page=2&filter[status_id]=1,2,3,11,14,15,23,24&per_page=50`,
    ]);
  });

  // oxfmt-ignore
  test.each<[string, Partial<BookingPreference> | null, object | undefined, string, string]>([
    ['none', null, undefined, `${ownFilter}&filter[customer_id]=7`, '&filter[customer_id]=7'],
    ['none, of the department', null, { isDepartmentBooking: true }, ownFilter, ''],
    ['some customers', {}, undefined, `&filter[customer_id]=11,12&filter[type]=${types}`, '&filter[customer_id]=7'],
    ['all customers', { customers: [{ value: 11 }, { value: 99 }, { value: 12 }] }, undefined, `&filter[type]=${types}`, '&filter[customer_id]=7'],
    ['a blank number', { customers: [], bookingNumber: ' ' }, undefined, `&filter[type]=${types}`, '&filter[customer_id]=7'],
    ['a typed number', { customers: [], bookingNumber: '5&x=1' }, { isDepartmentBooking: true }, `&filter[id]=5%26x%3D1&filter[type]=${types}`, '&filter[id]=5%26x%3D1'],
    ['languages and types', { language: [{ id: 3 }, { id: 4 }], bookingTypes: ['phone', 'convey'] }, { isDepartmentBooking: true }, '&filter[from_language_id]=3,4&filter[type]=phone,convey', '&filter[from_language_id]=3,4&filter[type]=phone,convey'],
  ])('sends the chosen filter in the query: %s', async (_case, chosen, options, mine, past) => {
    signInAs('customer', chosen && { ...preference, ...chosen });
    expect(await filterOf('myBooking', options)).toBe(mine);
    expect(await filterOf('history', options)).toBe(past);
  });

  const [URGENT, PLANNED, HELD] = [1, 2, 3];
  const planned = {
    id: PLANNED,
    is_immediate: false,
    status_id: 15,
    status: { code: 'planned', name: 'Planned' },
  };
  const page = [null, planned, { id: URGENT, is_immediate: true }, { id: 4 }];
  test('appends a further page without duplicates or corrupt records', async () => {
    const load = async (operation: 'myBooking' | 'history', options?: object) => {
      await api[operation](options).catch(() => {});
      const { path } = backend.requests().at(-1)!;
      backend.on(`GET ${path}`, { body: { data: { bookings: page }, meta: response.meta } });
      return api[operation](options);
    };
    const held = { id: HELD, is_immediate: false };
    // The planned booking moved from the first to the second page, because another one was added.
    const mine = { emergency: [], normal: [held, planned] };
    app.state.bookings = { myBookings: mine, historyBookings: { data: { bookings: [held] } } };
    const shown = { ...planned, status: { code: 'assigned', name: 'Assigned' } };
    const emergency = [{ id: URGENT, is_immediate: true }];
    expect(await load('myBooking')).toEqual({ emergency, normal: [shown], meta: response.meta });
    expect(await load('myBooking', { page: 2 })).toEqual({
      emergency,
      normal: [held, shown],
      meta: response.meta,
    });
    const ids = async (options?: object) =>
      (await load('history', options)).data.bookings.map(({ id }: { id: number }) => id);
    expect(await ids()).toEqual([PLANNED, URGENT, 4]);
    expect(await ids({ page: 1 })).toEqual([HELD, PLANNED, URGENT, 4]);
  });

  // PHP sends an empty record as an empty list.
  test.each([[[]], [{ pagination: null }]])('ignores %j as page information', async (meta) => {
    for (const operation of ['myBooking', 'history'] as const) {
      await api[operation]().catch(() => {});
      const { path } = backend.requests().at(-1)!;
      backend.on(`GET ${path}`, { body: { data: { bookings: page }, meta } });
      expect((await api[operation]()).meta).toBeUndefined();
    }
  });
});

test('requests groups and exclusive offers when the brand supports them', async () => {
  setSwitches('true');
  await BookingApi.potentialBooking().catch(() => {});
  await BookingApi.getBookingById(5).catch(() => {});
  expect(backend.requests().map(({ path }) => path)).toEqual([
    `${core}/bookings/potential?all=true&sort=due&include=booking_group,specific_translators,video_booking,customer_type,municipality_name,booking_time_slots&append=is_exclusive,exclusive_until,acceptable_booking_dates`,
    `${one}?&append=acceptable_booking_dates,24_hour_email_setting&include=booking_group,${included}`,
  ]);
});

test("sends a customer's comment on a session in the field `session_comment`", async () => {
  signInAs('customer');
  const report = { bookingId: 5, session_time: '01:00:00', break_minutes: 30, comment: 'Late' };
  await BookingApi.updateSessionTime(report).catch(() => {});
  expect(JSON.parse(backend.requests()[0].body)).toMatchObject({ session_comment: 'Late' });
});

test('loads a price for each language, or fails with one message', async () => {
  const path = `POST ${money}/potential-text-booking-invoice-preview`;
  const questions = [['certified', 'non-certified'], ['non-certified']].map((levels, index) => ({
    from_language_id: 3,
    to_language_id: index,
    total_words: 100,
    customer_deadline: '2027-02-01 10:00:00',
    is_stamped: 0 as const,
    language_pair_levels: levels,
    hours_by_translator: 2,
    language: { id: index, name: `Language ${index}` },
  }));
  backend.on(path, ({ body }) => ({
    body: { data: { text_translation_invoice_preview: { total_price: JSON.parse(body) } } },
  }));
  const previews = await BookingApi.getTextBookingInvoicePreview(questions);
  expect(previews).toEqual(
    questions.map(({ language, ...fields }, index) => ({
      ...language,
      cost_estimation: {
        total_price: {
          ...fields,
          ...via,
          type: 'text_json',
          translator_level_ids: [[2, 1], [1]][index],
        },
      },
    })),
  );
  backend.on(path, { status: 422, body: { message: 'No price' } });
  await expect(BookingApi.getTextBookingInvoicePreview(questions)).rejects.toEqual({
    status: 0,
    message: 'No price',
    reasonKeys: [],
  });
});

describe('files', () => {
  const stored = '/api/v3/storage/storage/get/?path=issues%2F5.pdf';
  const invoice = `${money}/bookings/5/invoice/pdf?path=invoice_5.pdf`;
  beforeEach(() => backend.on(`GET ${stored}`, { body: { data: { url: `${backend.url}file` } } }));

  test.each([
    [
      'an issue report',
      () => BookingApi.downloadIssueFile('issues/5.pdf'),
      '/file',
      'Documents/issue.pdf',
    ],
    ['an invoice', () => BookingApi.costing({ id: 5 }), invoice, 'Files/Vantorel/invoice 5.pdf'],
  ])('saves %s, but not an error page', async (_name, load, address, name) => {
    const path = fileURLToPath(new URL(name, mockDevice.files));
    backend.on(`GET ${address}`, { status: 404, body: { message: 'Not there yet' } });
    await expect(load()).rejects.toMatchObject({ message: 'Not there yet' });
    backend.on(`GET ${address}`, { status: 500, body: 'oops' });
    await expect(load()).rejects.toMatchObject({ message: expect.stringMatching(/nät|network/i) });
    expect(existsSync(path)).toBe(false);
    backend.on(`GET ${address}`, { body: '%PDF' });
    expect(fileURLToPath(await load())).toBe(path);
    expect(readFileSync(path, 'utf8')).toBe('%PDF');
  });

  test.each([
    [200, { type_id: 1, attachments_keys: ['a', 'b'] }],
    [403, undefined],
  ])(
    'sends an expense only with all receipts (status of their upload: %i)',
    async (status, sent) => {
      const uri = `${mockDevice.documents}/receipt.jpg`;
      await writeFile(uri, fromBase64(btoa('receipt')));
      backend.on('POST /api/v3/storage/signed-storage-url', ({ body }) => {
        const uuid = JSON.parse(body).content_type;
        return { body: { url: `${backend.url}${uuid}`, uuid } };
      });
      backend.on('PUT /b', { status });
      const param = { type_id: 1, attachments: ['a', 'b'].map((type) => ({ uri, type })) };
      await api.addExpense({ booking: { id: 5 }, param }).catch(() => {});
      const expense = backend.requests().find(({ path }) => path.includes('/expenses'));
      expect(expense && JSON.parse(expense.body)).toEqual(sent);
    },
  );
});
