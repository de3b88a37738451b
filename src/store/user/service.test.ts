import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { Config } from '@/core/config';
import { FileTransferService } from '@/core/http/fileTransfer';
import { SESSION_ENDED } from '@/core/http/serviceError';
import { AccountStore, TokenStore } from '@/core/storage';
import { clearDocumentCache } from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { FeedbackService } from '../feedbacks';
import { until } from '../testing/session';
import { session } from './testing/userSession';
import { CustomerTypeService } from './customerTypes';
import { UserService } from './service';

const textOf = (path: string) => readFileSync(fileURLToPath(path), 'latin1');
const isMissing = (name: string) => !existsSync(fileURLToPath(`${mockDevice.documents}/${name}`));
const addFile = (type: string, text: string) => {
  const uuid = `file-${session.server.data.files.length}`;
  session.server.data.files.push({ uuid, key: uuid, type, content: Buffer.from(text) });
  return uuid;
};

test.each([
  [18, 'true'],
  [17, 'false'],
])(
  'loads the profile with %i related records (NEW_NOTIFICATION_PREFERENCE=%s)',
  async (count, setting) => {
    const before = Config.NEW_NOTIFICATION_PREFERENCE;
    Config.NEW_NOTIFICATION_PREFERENCE = setting;
    await UserService.user();
    Config.NEW_NOTIFICATION_PREFERENCE = before;
    const { include } = session.requests()[0].query;
    expect(include.split(',')).toHaveLength(count);
    expect(include).toMatch(/languages\.level ,customer_data\.department\.company\.municipality$/);
  },
);

test('loads the profile of a token from the admin app, even if the tenants fail', async () => {
  session.server.data.tokens.set('admin', 102);
  expect(await UserService.userByToken('admin')).toMatchObject({ user: { id: 102 } });
  await AccountStore.setUserDetails({ id: 102 });
  await AccountStore.deactivate(201);
  expect(await AccountStore.getUserTenants()).toHaveLength(2);
  session.server.fail('/core/tenants', 500);
  expect(await UserService.userByToken('admin')).toMatchObject({ user: { id: 102 } });
});

describe('files', () => {
  test.each([
    ['an error page', 500, 'oops'],
    ['an error that calls itself a success', 200, { status: 'error', message: 'Not ready' }],
  ])("doesn't store %s as a payslip", async (_, status, body) => {
    const [{ id }] = session.server.data.payrolls;
    session.server.fail('/download', status, body);
    await expect(UserService.downloadPayroll({ id })).rejects.toMatchObject({ status });
    expect(isMissing(`${id}.pdf`)).toBe(true);
  });

  test('downloads an inbox attachment once, and stores only complete files', async () => {
    const id = addFile('text/x..-plain; charset=utf-8', 'first');
    const path = await UserService.getSendBoxAttachment(id);
    expect(path).toBe(`${mockDevice.documents}/attatchment/${id}.x.-plain`);
    session.server.data.files.at(-1)!.content = Buffer.from('second');
    expect(await UserService.getSendBoxAttachment(id)).toBe(path);
    expect(textOf(path)).toBe('first');
    await expect(UserService.getSendBoxAttachment('../gone')).rejects.toBeDefined();
    expect(readdirSync(fileURLToPath(`${mockDevice.documents}/attatchment`))).toHaveLength(1);
  });

  test.each([
    ['government-pdf', 'Certificate Government .pdf'],
    ['private-pdf', 'Certificate Insurance.pdf'],
    ['../certificate_for_insurance_request', '.certificate_for_insurance_request.pdf'],
    ['', 'VTCertificate.pdf'],
    ['working_with_vt_request', 'Working with VT.pdf'],
  ])('saves a certificate of type "%s" as "%s"', async (type, name) => {
    const request = { type, translator_id: 201, translator_name: 'A & B', dob: null };
    const path = (await UserService.requestCertificate(request)) as string;
    expect(path).toBe(`${mockDevice.documents}/${name}`);
    expect(textOf(path)).toMatch(/^%PDF/);
    if (type === 'working_with_vt_request')
      expect(session.requests()[0].query).toMatchObject({
        admin_name: 'Vantorel ',
        name: 'A & B',
        dob: '',
      });
  });

  test.each(['working_with_vt_request', 'private-pdf'])(
    'shows the server’s error about a certificate of type "%s"',
    async (type) => {
      session.server.respond('certificate', { status: 'error', message: 'Not ready' });
      const request = UserService.requestCertificate({ type, translator_id: 201 });
      await expect(request).rejects.toMatchObject({ message: 'Not ready' });
    },
  );

  test('requests an export of personal data without saving a file', async () => {
    const request = { type: 'gdpr_export_request', translator_id: 201, name: 'Samira' };
    expect(await UserService.requestCertificate(request)).toMatchObject({ status: 'success' });
    expect(session.requests()[0]).toMatchObject({
      path: '/api/v3/core/export-gdpr-data/201',
      body: { translator_id: 201, name: 'Samira' },
    });
  });

  test('registers each document with the key of its own upload, and retries only failed ones', async () => {
    const staged = ['a', 'b', 'c'].map((fileName, index) => {
      const fileURL = `${mockDevice.documents}/${fileName}.txt`;
      writeFileSync(fileURLToPath(fileURL), fileName);
      return { fileURL, fileType: 'text/plain', fileName, type: String(index) };
    });
    await UserService.uploadDocuments(staged);
    const sent = session.server
      .requests(/POST .*\/files/)
      .map(({ body }) => body as Record<string, string>);
    const contents = sent.map(({ name, key }) => [
      name,
      String(session.server.data.files.find(({ uuid }) => uuid === key)?.content),
    ]);
    expect(contents.sort()).toEqual([
      ['a', 'a'],
      ['b', 'b'],
      ['c', 'c'],
    ]);
    const documents: any[] = await UserService.getTranslatorDocuments();
    await UserService.deleteTranslatorDocument(documents[0]);
    expect(await UserService.getTranslatorDocuments()).toHaveLength(2);
    session.server.fail(/POST .*\/files/, 500, {}, 1);
    await expect(UserService.uploadDocuments(staged)).rejects.toMatchObject({ status: 500 });
    // Uploads only the document that failed.
    await UserService.uploadDocuments(staged);
    expect(await UserService.getTranslatorDocuments()).toHaveLength(5);
  });

  test("doesn't save uploads to the next account when the account changes meanwhile", async () => {
    const [uri, type] = [`${mockDevice.documents}/passport.txt`, 'text/plain'];
    writeFileSync(fileURLToPath(uri), 'Samira');
    const release = session.server.hold('PUT');
    const ends = Promise.allSettled([
      UserService.uploadDocuments([
        { fileURL: uri, fileType: type, fileName: 'passport', type: '1' },
      ]),
      UserService.uploadBadge({ uri, type, fileName: 'me', width: 1, height: 1 }),
    ]);
    await until(() => session.server.requests('PUT').length === 2);
    await session.storeAccount(202);
    release();
    expect(await ends).toEqual(Array(2).fill({ status: 'rejected', reason: SESSION_ENDED }));
    expect(session.server.requests(/POST .*\/(files|photo)/)).toEqual([]);
  });

  test("doesn't store downloads when the account changes meanwhile", async () => {
    const key = addFile('text/plain', 'Samira');
    const { id } = session.server.data.payrolls.find(({ user_id }) => user_id === 201)!;
    await clearDocumentCache();
    const downloads = /GET .*(\/download|\/file\/|-certificate|\/storage\/file-)/;
    const release = session.server.hold(downloads);
    const ends = Promise.allSettled([
      UserService.downloadPayroll({ id }),
      UserService.getSendBoxAttachment(key),
      UserService.requestCertificate({ type: 'private-pdf', translator_id: 201 }),
      FileTransferService.download({ path: key }),
    ]);
    await until(() => session.server.requests(downloads).length === 4);
    await session.storeAccount(202);
    release();
    expect(await ends).toEqual(Array(4).fill({ status: 'rejected', reason: SESSION_ENDED }));
    expect(isMissing('')).toBe(true);
  });
});

test("doesn't retry a failed change with the next account's token", async () => {
  const change = /^PUT .*\/core\/users\/profile/;
  const release = session.server.hold(change);
  session.server.dropResponses(change);
  const end = UserService.settings({ translator_data: { address: 'Linnégatan 1' } });
  await until(() => session.server.requests(change).length);
  await session.storeAccount(202);
  release();
  await expect(end).rejects.toMatchObject({ status: 0 });
  expect(session.server.requests(change).map(({ headers }) => headers.authorization)).toEqual([
    'Bearer token-201',
  ]);
});

test('requests unread tickets with the trailing space that the inbox service expects', async () => {
  session.server.data.tickets.forEach((ticket) => (ticket.unread_reply = 1));
  expect(await UserService.getUnreadInbox()).toMatchObject([{ vt_user_id: 201 }]);
  expect(session.requests()[0]).toMatchObject({ query: { unread: 'true', all: 'true ' } });
  expect(session.requests()[0].headers.authorization).toBeUndefined();
});

test('rejects with a message when the user has no picture', async () => {
  await expect(UserService.badge()).rejects.toBe(
    'User doesnt have a photo. Please upload a new one',
  );
});

describe('before the sign-in', () => {
  beforeEach(() => AccountStore.logout(201));

  test('loads only public customer types', async () => {
    const types = await CustomerTypeService.getAll();
    expect(types).toEqual(await CustomerTypeService.public());
    expect(types.every(({ enabled }) => enabled)).toBe(true);
    expect(session.requests().at(-1)!.headers.authorization).toBeUndefined();
    await AccountStore.login(201);
    expect((await CustomerTypeService.getAll()).length).toBeGreaterThan(types.length);
    session.server.fail('customer-types?', 500);
    await expect(CustomerTypeService.getAll()).rejects.toMatchObject({ status: 500 });
  });

  test("registers a customer with the app's own token", async () => {
    const customer = {
      name: 'Nils',
      company_name: 'Nils AB',
      email: 'nils@example.com',
      password: 'x1',
      password_confirmation: 'x1',
      authorized: true,
    };
    await UserService.register(customer);
    expect(session.server.data.people.at(-1)).toMatchObject({ name: 'Nils', password: 'x1' });
    await expect(UserService.register(customer)).rejects.toMatchObject({
      message: 'The email has already been taken.',
    });
    expect(await TokenStore.getAllUserTokens()).toHaveLength(1);
  });

  test('registers a customer by a mailed link', async () => {
    await UserService.sendVerificationEmail({ email: 'nils@example.com', error: false });
    const verify_token = session.server.data.mails.at(-1)!.text.split('token=')[1];
    const { municipality_ids } = await UserService.verifyToken(verify_token);
    const companies = await Promise.all(
      (municipality_ids as { id: number }[]).map(({ id }) => UserService.getCompanies(id)),
    );
    const [company] = companies.flat();
    const [department] = await UserService.getDepartments(company.id);
    const customer = {
      name: 'Nils',
      password: 'x1',
      password_confirmation: 'x1',
      company_name: company.name,
      department_name: department.name,
      verify_token,
    };
    await UserService.createCustomer(customer);
    expect(session.server.data.people.at(-1)).toMatchObject({
      email: 'nils@example.com',
      customer_data: { department_id: department.id },
    });
    expect(session.requests().filter(({ headers }) => headers.authorization)).toEqual([]);
    // After a lost response, the user learns from this message that the account exists.
    await expect(UserService.createCustomer(customer)).rejects.toMatchObject({
      message: 'The email has already been taken.',
    });
  });

  test('escapes the token of a mailed link in the URL', async () => {
    await expect(UserService.verifyToken('../settings?a')).rejects.toMatchObject({ status: 404 });
    expect(session.requestLines()).toEqual(['GET /core/verify/..%2Fsettings%3Fa']);
  });
});

test('sends feedback, stops reminders to give it, and loads no rejected feedback', async () => {
  const booking = session.server.data.bookings.find(
    ({ id, translator_id }) =>
      translator_id === 201 &&
      !session.server.data.feedback.some(
        (each) => each.booking_id === id && each.review_from_id === 201,
      ),
  )!;
  const feedback = {
    review_to_id: 101,
    booking_id: booking.id,
    rating: 5,
    comment: '',
    created_via: 'qm-mobile-ios' as const,
  };
  await FeedbackService.sendFeedback(feedback);
  expect(session.requests()[0]).toMatchObject({ body: feedback });
  expect(await FeedbackService.close(booking.id)).toMatchObject({ message: 'success' });
  const { feedback: received } = await FeedbackService.allFeedbacks();
  expect(received.length).toBeGreaterThan(0);
  expect(session.requests().at(-1)!.query).toMatchObject({ 'filter[is_rejected]': '0' });
  expect(session.store.types()).not.toContain('AUTH_ON_LOGOUT');
});
