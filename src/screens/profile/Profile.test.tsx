/*
 * Tests the profile screen through its buttons, against a fake server and a mock device. The tests
 * cover certificates and the export of personal data, interpreter levels, the target of Back, the
 * rating and the phrase book. Results are read from several places: opened files from
 * `mockDevice.viewed`, alerts from the spy, messages and scenes from `app.scenes`, and requests
 * from the session. These outlive a render, so the alert spy and the viewed files are cleared
 * before each test.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import * as files from '@/platform/files';
import * as links from '@/platform/links';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import { pullToRefresh } from '../interpreter/testing/interpreterSession';
import { Profile } from './Profile';

const session = setUpSession();
const alert = jest.spyOn(alerts, 'showAlert');
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * Gives the label of a scene that has one, and otherwise its key. A success message can therefore
 * be found by its text.
 */
const messages = () => app.scenes.map(({ key, params }) => params?.label ?? key);

beforeEach(async () => {
  alert.mockReset();
  // Empties the array in place, because the mock device and the tests share it.
  mockDevice.viewed.length = 0;
  // Stands for the scene that the profile is shown in. The phrase book test relies on it being on
  // top.
  app.scenes.push({ key: 'subProfile' });
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});
// Some tests switch the brand, so it is put back for the next one. `void` drops the assigned
// string, as a Jest hook may return only a promise or nothing.
afterEach(() => void (Config.ENV = 'QMAPP'));

/**
 * Stops with the certificate chosen but not yet requested, so that each test can set up the
 * server's answer before it submits.
 */
const openCertificates = async (choice: string) => {
  await render(<Profile />, session.store);
  await press('Request certificate');
  await press('Select certificate');
  await fireEvent.press(screen.getByRole('radio', { name: choice }));
};

test.each([
  ['Certificate of working with Vantorel', 'Working with VT.pdf'],
  ['Certificate for insurance', 'Certificate Insurance.pdf'],
  ['Certificate for government', 'Certificate Government .pdf'],
])('requests the "%s" once and opens it, even after a double tap', async (choice, file) => {
  await openCertificates(choice);
  const button = screen.getByRole('button', { name: 'Submit request' });
  // Both taps call the same handler within one `act`, before React can render again. A button that
  // is only disabled by the next render wouldn't stop the second tap.
  await act(async () => {
    for (const _tap of [1, 2]) button.props.onClick({ stopPropagation() {} });
  });
  await waitUntil(() => mockDevice.viewed.length);
  expect(mockDevice.viewed).toEqual([`${mockDevice.documents}/${file}`]);
  expect(session.requests('certificate')).toHaveLength(1);
});

test("explains why a certificate can't be loaded, and lets the interpreter retry", async () => {
  await openCertificates('Certificate for insurance');
  // Submits once with a failing answer and returns the text of the alert. The last argument of
  // `fail` limits the failure to one request, so a later attempt can succeed.
  const failsWith = async (body: unknown, status = 200) => {
    alert.mockReset();
    session.server.fail('certificate', status, body, 1);
    await press('Submit request');
    await waitUntil(() => alert.mock.calls.length);
    return alert.mock.calls[0][1];
  };
  expect(await failsWith({ message: 'Not yet' }, 422)).toBe('Not yet');
  // A status of 200 doesn't make the answer a certificate. A web page in its place must lead to
  // the general error and not be opened.
  expect(await failsWith('<html>Sign in to the hotel</html>')).toMatch(/went wrong/);
  expect(mockDevice.viewed).toEqual([]);
  await press('Submit request');
  await waitUntil(() => mockDevice.viewed.length);
});

test('requests an export of personal data only once, even if a response is lost', async () => {
  await openCertificates('Export of my personal data (GDPR)');
  // The server rejects the first request for an export. One hour later, the user sends another one.
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 3600_000);
  session.server.fail('export-gdpr', 422, { message: 'Not yet' }, 1);
  await press('Submit request');
  await waitUntil(() => alert.mock.calls.length);
  // Back to the real time, one hour after the rejected request.
  now.mockRestore();
  alert.mockReset();
  // The response is lost. The server must recognise the retry as the same request.
  session.server.dropResponses('export-gdpr', 1);
  await press('Submit request');
  await waitUntil(() => alert.mock.calls.length);
  await press('Submit request');
  await waitUntil(() => messages().includes('Success'));
  // The server received the export twice, but it must have sent a single mail.
  expect(session.server.data.mails).toHaveLength(1);
  const { body } = session.requests('export-gdpr').at(-1)! as any;
  // The limit is ten minutes. A timestamp kept from the rejected request would be at least
  // 3,600,000 ms old and fail here, so a new export needs a new time.
  expect(Date.now() - Date.parse(body.created)).toBeLessThan(600_000);
  expect(body).toEqual({
    translator_id: 201,
    name: 'Samira Haddad',
    dob: '1988-02-03',
    email: 'samira@example.com',
    created: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d[+-]\d\d:\d\d$/),
  });
});

test('saves a requested certificate in the download folder (brand ZEBAPP)', async () => {
  Config.ENV = 'ZEBAPP';
  const downloads = `${mockDevice.documents}/downloads`;
  jest.replaceProperty(files, 'downloadFolder', downloads);
  await openCertificates('Certificate for Insurance (A-kassa)');
  // In this brand the button has another name than in the tests above.
  await press('Request');
  await waitUntil(() => messages().includes('Success'));
  expect(session.requests('certificate')[0].query.type).toBe('certificate_for_insurance_request');
  // The file is saved without being opened, unlike in the other brand.
  expect(mockDevice.viewed).toEqual([]);
  expect(await files.exists(`${downloads}/certificate_for_insurance_request.pdf`)).toBe(true);
});

test('saves the interpreter levels that a customer has chosen', async () => {
  await session.signIn(101);
  await render(<Profile />, session.store);
  await press('Interpreter levels');
  // The test calls the handler itself, in place of the scene where the levels are selected.
  const { selectionsHandler } = app.scenes.at(-1)!.params!;
  // The selection is empty if the levels couldn't be loaded. It must not be saved.
  await act(() => selectionsHandler([]));
  await act(() => selectionsHandler([{ id: 2 }, { id: 3 }]));
  await waitUntil(() => messages().includes('Success'));
  const karin = session.server.data.people.find(({ id }) => id === 101)!;
  expect(karin.customer_data!.translator_levels_setting).toEqual([2, 3]);
  // Two selections but one PUT: the empty one was never sent.
  expect(session.server.requests('PUT')).toHaveLength(1);
});

test.each([
  ['makes Back return from the notifications to the profile', 'QMAPP', 'Notifications', 'profile'],
  ['resets the target of Back when the earnings are opened', 'QMAPP', 'Earnings', ''],
  [
    'keeps the target of Back when the notifications are opened in the brand ZEBAPP',
    'ZEBAPP',
    'Notifications',
    'before',
  ],
])('%s', async (_title, ENV, name, route) => {
  Config.ENV = ENV;
  // Sets a known target first, so that a route that is kept can be told from one that is reset to
  // an empty string.
  session.store.dispatch({ type: 'ROUTE_CHANGE', current: 'before' });
  await render(<Profile />, session.store);
  await press(name);
  expect(session.store.getState().app.currentRoute).toBe(route);
});

test("hides the user's rating until it has loaded", async () => {
  session.server.fail('/feedback/for-me', 500, {}, 1);
  await render(<Profile />, session.store);
  // Waits for the failure to reach the store. Without this, the rating would be missing simply
  // because the answer was still on its way.
  await act(() => session.store.waitForAction('LOAD_FAILED'));
  expect(screen.queryByText(/^Rating/)).toBeNull();
  await pullToRefresh();
  await screen.findByText('Rating: 4.5/5');
});

test("opens the phrase book's page if its app isn't installed", async () => {
  const open = jest.spyOn(links, 'openOtherApp').mockResolvedValueOnce();
  await render(<Profile />, session.store);
  await press('Phrase App');
  // The other app opened, so no scene was added. After the rejection below, the phrase book's own
  // scene must be on top.
  expect(app.scenes.at(-1)!.key).toBe('subProfile');
  open.mockRejectedValueOnce(new Error('No such app'));
  await press('Phrase App');
  expect(app.scenes.at(-1)!.key).toBe('vtPhrase');
});
