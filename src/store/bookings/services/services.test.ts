import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { fromBase64 } from '@/platform/base64';
import { writeFile } from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { BookingApi } from '.';
import {
  allTypes,
  api,
  appendDue,
  bookingPath,
  core,
  detailsInclude,
  financial,
  listInclude,
  myBookingsInclude,
  server,
  setSwitches,
  signInAs,
} from './testing/stubServer';

const translation = `${core}/text-translations/9`;

const via = { created_via: 'qm-mobile-ios' };
const order = { type: 'phone', from_language_id: 3 };
const change = { ...order, id: 5 };
const submission = { id: 9, files: [] };
const travel = { id: 8, entity_id: 5, travel_time: 30 };
const receipt = { booking: { id: 5 }, expense: { id: 6 } };

const data = {
  booking: { id: 5 },
  bookings: [{ id: 5, is_immediate: false }],
  expense_types: [{ id: 1 }],
  salaries_items: [{ price: 2 }],
};
const response = { data, meta: { pagination: { total: 1, current_page: 1 } } };
const parts = { body: response, data, ...data };

type Row = [
  operation: string,
  /** How a failure is reported: as a parsed error, as the raw one, or as a result with `ok: false`. */
  failure: 'parsed' | 'raw' | 'result',
  argument: unknown,
  request: string,
  /** The part of the response that the operation returns. */
  returned: keyof typeof parts,
  body?: unknown,
];

// oxfmt-ignore
const operations: Row[] = [
  ['plannedBookings', 'parsed', undefined, `GET ${core}/planned-bookings?with=salary_settings&include=customer,video_booking,convey.files,messages.files`, 'bookings'],
  ['bookingsTorReport', 'parsed', undefined, `GET ${core}/bookings/historic?all=true&sort=-due&include=${listInclude}&filter[date_range]=due,2027-01-01,2027-01-31&filter[status_id]=4,10,13`, 'bookings'],
  ['needFeedback', 'parsed', undefined, `GET ${core}/booking-needs-feedback?with=travel_time,salary_settings&include=customer,feedback,assigned_translator,video_booking,convey,convey.files,text_translation.files,messages.files,translator_trainings&sort=-created_at`, 'bookings'],
  ['getMyEmergencyBooking', 'raw', undefined, `GET ${core}/bookings?sort=due${appendDue}&include=${listInclude}&filter[type]=${allTypes}&filter[is_immediate]=true&all=true&filter[status_id]=2,3`, 'bookings'],
  ['openBookings', 'parsed', { customer_id: 102, from_language_id: 3 }, `GET ${core}/bookings?sort=due&filter[customer_id]=102&filter[from_language_id]=3&filter[type]=${allTypes}&all=true&filter[status_id]=1,2,3,11,14,15`, 'bookings'],
  ['potentialBooking', 'parsed', undefined, `GET ${core}/bookings/potential?all=true&sort=due&include=,specific_translators,video_booking,customer_type,municipality_name,booking_time_slots`, 'bookings'],
  ['missedBookings', 'parsed', undefined, `GET ${core}/bookings/missed?all=true&sort=due&include=${listInclude}&append=reserved,acceptable_booking_dates`, 'bookings'],
  ['allMyBookings', 'parsed', undefined, `GET ${core}/bookings?sort=due${appendDue}&include=${myBookingsInclude}&filter[type]=${allTypes}&filter[status_id]=2,3,15,23,24&all=true`, 'bookings'],
  ['history', 'parsed', undefined, `GET ${core}/bookings/historic?sort=-due&include=video_booking,municipality_name,customer_type,translator_levels,booking_time_slots`, 'body'],
  ['historyForCalendar', 'parsed', undefined, `GET ${core}/bookings/historic?all=true&sort=-due&include=${listInclude}&filter[date_range]=due,2026-12-31,2027-01-31`, 'body'],
  ['bookingsSinceStarted', 'parsed', undefined, `GET ${core}/bookings/?fields[bookings]=id&filter[status_id]=4,6`, 'body'],
  ['bookingsCurrentMonth', 'parsed', undefined, `GET ${core}/bookings/?fields[bookings]=id&filter[status_id]=4,10,13&filter[date_range]=due,2027-01-01,2027-01-31`, 'body'],
  ['getBookingById', 'parsed', 5, `GET ${bookingPath}?&append=acceptable_booking_dates&include=,${detailsInclude}`, 'booking'],
  ['getBookingById', 'parsed', '5/../6?x', `GET ${core}/bookings/5%2F..%2F6%3Fx?&append=acceptable_booking_dates&include=,${detailsInclude}`, 'booking'],
  ['lastSession', 'parsed', undefined, `GET ${core}/bookings/last-session?include=customer,assigned_translator`, 'data'],
  ['bookingConflictWith', 'raw', 5, `GET ${bookingPath}/conflicts`, 'data'],
  ['sessionTime', 'parsed', { id: 5 }, `GET ${bookingPath}/current-session-time`, 'body'],
  ['getInvoiceLcr', 'raw', 5, `GET ${financial}/bookings/5/invoice-lcr`, 'data'],
  ['getBookingConfirmationFills', 'raw', undefined, `GET ${core}/confirmation-fills`, 'data'],
  ['generateSipRecord', 'result', { id: 5 }, `GET ${bookingPath}/sip-record`, 'data'],
  ['bookingIssueFiles', 'parsed', { id: 5 }, `GET ${bookingPath}/issue-files`, 'data'],
  ['expenseTypes', 'parsed', undefined, `GET ${financial}/expense-types`, 'expense_types'],
  ['expenses', 'parsed', 5, `GET ${financial}/bookings/5/expenses?all=true&include=attachments`, 'body'],
  ['invoicePreview', 'parsed', 5, `GET ${financial}/bookings/5/invoice-preview?sum=1`, 'data'],
  ['salaryPreview', 'parsed', 5, `GET ${financial}/bookings/5/salary-preview?sum=1`, 'data'],
  ['salaryItems', 'parsed', 5, `GET ${financial}/bookings/5/salary-preview`, 'salaries_items'],
  ['expenseSettings', 'parsed', 5, `GET ${financial}/bookings/5/invoice-setting?include=expense_setting`, 'data'],
  ['salarySettings', 'parsed', 5, `GET ${financial}/bookings/5/salary-setting?include=travel_setting`, 'data'],

  ['validate', 'parsed', { data: order }, `POST ${core}/bookings/validate?locale=se`, 'body', order],
  ['validateRecurringBooking', 'raw', { data: order }, `POST ${core}/recurring-bookings/validate`, 'body', order],
  ['validateEditBooking', 'parsed', change, `PUT ${bookingPath}/validate-update`, 'body', change],
  ['createBooking', 'raw', order, `POST ${core}/bookings`, 'data', order],
  ['createMultipleBooking', 'raw', { bookings: [order] }, `POST ${core}/bookings/multiple`, 'data', { bookings: [order], ...via }],
  ['createRecurringBooking', 'raw', order, `POST ${core}/recurring-bookings/`, 'data', { ...order, ...via }],
  ['storeBookingAttempt', 'parsed', { phone: '1' }, `POST ${core}/booking-attempt`, 'body', { phone: '1', ...via }],
  ['updateBooking', 'parsed', change, `PUT ${bookingPath}`, 'data', order],
  ['editPhysicalVideo', 'parsed', change, `POST ${bookingPath}/update-video`, 'body', change],

  ['reserve', 'parsed', change, `POST ${bookingPath}/reserve?locale=se`, 'data', {}],
  ['unreserve', 'parsed', change, `DELETE ${bookingPath}/unreserve?locale=se`, 'data'],
  ['accept', 'parsed', change, `POST ${bookingPath}/accept?locale=se`, 'data', { ...via, accepted_via: 'qm-mobile-ios' }],
  ['accept', 'parsed', { id: 5, withdraw_other_bookings: true, is_flexible_booking: true, time_slot: '2027-02-01 10:00', translator_id: 7 }, `POST ${bookingPath}/accept?locale=se`, 'data', { ...via, accepted_via: 'qm-mobile-ios', withdraw_other_bookings: true, time_slot: '2027-02-01 10:00', translator_id: 7 }],
  ['reject', 'parsed', change, `POST ${bookingPath}/reject`, 'body', {}],
  ['rejectPlannedBooking', 'parsed', change, `POST ${bookingPath}/reject-planning`, 'body', {}],
  ['widthraw', 'parsed', change, `POST ${bookingPath}/withdraw?locale=se`, 'data', via],
  ['cancel', 'parsed', change, `POST ${bookingPath}/cancel`, 'data', 'created_via=qm-desktop&cancellation=false'],
  ['cancel', 'parsed', { id: 5, emails: ['a+b@c.example', 'd@e.example'] }, `POST ${bookingPath}/cancel`, 'data', 'created_via=qm-desktop&cancellation=false&emails%5B0%5D=a%2Bb%40c.example&emails%5B1%5D=d%40e.example'],
  ['lockBookingToLanguageLine', 'result', change, `POST ${bookingPath}/lock-to-language-partner`, 'data', {}],
  ['assignToLanguageLine', 'result', change, `POST ${bookingPath}/assign-to-language-partner`, 'booking', {}],

  ['startConvey', 'parsed', change, `POST ${bookingPath}/job-started`, 'data', {}],
  ['endConvey', 'parsed', { id: 5, type: 'convey', job_done: 0, comment: 'Busy', action: 'x' }, `POST ${bookingPath}/job-done`, 'data', { type: 'convey', job_done: 0, comment: 'Busy' }],
  ['updateSessionTime', 'parsed', { booking: change, bookingId: 5, session_time: '01:00:00', break_minutes: null, comment: 'Late' }, `POST ${bookingPath}/end?locale=se`, 'booking', { session_time: '01:00:00', break_minutes: null, ...via, session_comment_translator: 'Late' }],
  ['acceptSessionTime', 'parsed', change, `POST ${bookingPath}/confirm-session-time`, 'body', {}],
  ['customerEscaped', 'parsed', change, `POST ${bookingPath}/invalidate?locale=se`, 'data', {}],
  ['translatorEscaped', 'parsed', change, `POST ${bookingPath}/no-show?locale=se`, 'body', {}],
  ['reportLate', 'parsed', { id: 5, mins: 10, translatorId: 7 }, `POST ${core}/booking/5/translator/late`, 'body', { is_late: true, delay_time: 10, translator_id: 7 }],
  ['sendTravelTime', 'parsed', travel, 'POST /api/v3/travel-time/travel-calculation', 'body', travel],
  ['editTravelTime', 'parsed', travel, 'PUT /api/v3/travel-time/travel-calculation/8', 'body', travel],
  ['saveInconvenienceTime', 'parsed', { bookingId: 5, quantity: 1.5 }, `POST ${bookingPath}/prefill-salary-items`, 'body', { bookingId: 5, quantity: 1.5 }],
  ['addExpense', 'parsed', { booking: change, param: { type_id: 1 } }, `POST ${financial}/bookings/5/expenses?locale=se`, 'body', { type_id: 1, attachments_keys: [] }],
  ['editExpense', 'parsed', { ...receipt, param: { type_id: 1, attachments: [] } }, `PUT ${financial}/bookings/5/expenses/6`, 'body', { type_id: 1, attachments_keys: [] }],
  ['addExpenseAttachment', 'parsed', { ...receipt, attachments: ['k'] }, `POST ${financial}/bookings/5/expenses/6/attachments`, 'body', { attachments: ['k'] }],
  ['deleteExpenseAttachment', 'parsed', { ...receipt, attachmentId: 4 }, `DELETE ${financial}/bookings/5/expenses/6/attachments/4`, 'body'],

  ['acceptPrice', 'parsed', 9, `POST ${translation}/accept-price`, 'body', via],
  ['rejectPrice', 'parsed', 9, `POST ${translation}/reject-price`, 'body', { cancelled_via: 'qm-mobile-ios' }],
  ['submitFiles', 'parsed', submission, `POST ${translation}/translated-file`, 'body', submission],
  ['resubmitFileRequest', 'raw', 9, `POST ${translation}/request-resubmit-file`, 'data', { ...via, can_resubmit_file: 1, id: 9 }],
  ['deleteAttachment', 'parsed', { booking_id: 9, file_id: 4 }, `DELETE ${translation}/delete-file/4`, 'body'],
  ['deleteMessageAttachment', 'parsed', { messageId: 3, fileId: 4 }, `POST ${core}/booking-messages/3/delete-file/4`, 'body', {}],
];

test.each(operations)('sends the right HTTP request for `BookingApi.%s`', async (...row) => {
  const [operation, failure, argument, request, returned, body] = row;
  server.on(request, { body: response });
  const result = await api[operation](argument && Object.freeze(argument));
  expect(failure === 'result' ? result.data : result).toEqual(parts[returned]);

  const [received] = server.requests();
  expect(`${received.method} ${received.path}`).toBe(request);
  expect(received.headers.authorization).toBe('Bearer abc');
  const isForm = typeof body === 'string';
  expect(received.headers['content-type'] ?? 'application/json').toBe(
    isForm ? 'application/x-www-form-urlencoded' : 'application/json',
  );
  expect(received.body).toEqual(isForm ? body : body ? JSON.stringify(body) : '');
});

test.each(operations)(
  'reports a server error in `%s` to the caller (error format: %s)',
  async (...row) => {
    const [operation, format, argument, request] = row;
    const rejection = { message: 'Refused', data: { reasons: ['Taken'], reason_keys: ['taken'] } };
    server.on(request, { status: 422, body: rejection });
    const parsed = { status: 422, message: 'Taken', reasonKeys: ['taken'] };
    const outcome = api[operation](argument);
    if (format === 'result') expect(await outcome).toEqual({ ok: false, failure: parsed });
    else if (format === 'parsed') await expect(outcome).rejects.toEqual(parsed);
    else
      await expect(outcome).rejects.toMatchObject({ response: { status: 422, data: rejection } });
  },
);

test('rejects a failed order with the original error', async () => {
  server.on(`POST ${core}/bookings`, { status: 502, body: 'Bad gateway' });
  await expect(api.createBooking(order)).rejects.toMatchObject({ response: { status: 502 } });
  mockDevice.connected = false;
  await expect(api.createBooking(order)).rejects.toMatchObject({ status: 0, reasonKeys: [] });
  mockDevice.connected = true;
});

test('treats an empty response to a cancellation as a failure, except with status 204', async () => {
  server.on(`POST ${bookingPath}/cancel`, { status: 200, body: '' });
  await expect(api.cancel({ id: 5 })).rejects.toMatchObject({ status: 0, reasonKeys: [] });
  server.on(`POST ${bookingPath}/cancel`, { status: 204, body: '' });
  expect(await api.cancel({ id: 5 })).toBeUndefined();
});

test('requests booking groups and exclusive offers if the brand supports them', async () => {
  setSwitches('true');
  await BookingApi.potentialBooking().catch(() => {});
  await BookingApi.getBookingById(5).catch(() => {});
  expect(server.requests().map(({ path }) => path)).toEqual([
    `${core}/bookings/potential?all=true&sort=due&include=booking_group,specific_translators,video_booking,customer_type,municipality_name,booking_time_slots&append=is_exclusive,exclusive_until,acceptable_booking_dates`,
    `${bookingPath}?&append=acceptable_booking_dates,24_hour_email_setting&include=booking_group,${detailsInclude}`,
  ]);
});

test("sends a customer's comment on a session in the field `session_comment`", async () => {
  signInAs('customer');
  const report = { bookingId: 5, session_time: '01:00:00', break_minutes: 30, comment: 'Late' };
  await BookingApi.updateSessionTime(report).catch(() => {});
  expect(JSON.parse(server.requests()[0].body)).toMatchObject({ session_comment: 'Late' });
});

test('loads the price of each language of a translation, or throws a single error', async () => {
  const path = `POST ${financial}/potential-text-booking-invoice-preview`;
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
  server.on(path, ({ body }) => ({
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
  server.on(path, { status: 422, body: { message: 'No price' } });
  await expect(BookingApi.getTextBookingInvoicePreview(questions)).rejects.toEqual({
    status: 0,
    message: 'No price',
    reasonKeys: [],
  });
});

describe('files', () => {
  const stored = '/api/v3/storage/storage/get/?path=issues%2F5.pdf';
  const invoice = `${financial}/bookings/5/invoice/pdf?path=invoice_5.pdf`;
  beforeEach(() => server.on(`GET ${stored}`, { body: { data: { url: `${server.url}file` } } }));

  test.each([
    [
      'an issue report',
      () => BookingApi.downloadIssueFile('issues/5.pdf'),
      '/file',
      'Documents/issue.pdf',
    ],
    ['an invoice', () => BookingApi.costing({ id: 5 }), invoice, 'Files/Vantorel/invoice 5.pdf'],
  ])('saves %s as a file, but not an error page', async (_name, load, address, name) => {
    const path = fileURLToPath(new URL(name, mockDevice.files));
    server.on(`GET ${address}`, { status: 404, body: { message: 'Not there yet' } });
    await expect(load()).rejects.toMatchObject({ message: 'Not there yet' });
    server.on(`GET ${address}`, { status: 500, body: 'oops' });
    await expect(load()).rejects.toMatchObject({ message: expect.stringMatching(/nät|network/i) });
    expect(existsSync(path)).toBe(false);
    server.on(`GET ${address}`, { body: '%PDF' });
    expect(fileURLToPath(await load())).toBe(path);
    expect(readFileSync(path, 'utf8')).toBe('%PDF');
  });

  test.each([
    [200, { type_id: 1, attachments_keys: ['a', 'b'] }],
    [403, undefined],
  ])(
    'sends an expense only if all receipts were uploaded (upload status: %i)',
    async (status, sent) => {
      const uri = `${mockDevice.documents}/receipt.jpg`;
      await writeFile(uri, fromBase64(btoa('receipt')));
      server.on('POST /api/v3/storage/signed-storage-url', ({ body }) => {
        const uuid = JSON.parse(body).content_type;
        return { body: { url: `${server.url}${uuid}`, uuid } };
      });
      server.on('PUT /b', { status });
      const param = { type_id: 1, attachments: ['a', 'b'].map((type) => ({ uri, type })) };
      await api.addExpense({ booking: { id: 5 }, param }).catch(() => {});
      const expense = server.requests().find(({ path }) => path.includes('/expenses'));
      expect(expense && JSON.parse(expense.body)).toEqual(sent);
    },
  );
});
