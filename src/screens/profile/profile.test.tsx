/*
 * Presses its way through the profile page and reads the outcome from recorded scenes and alerts,
 * the files the device was asked to view, and what the agency received. The first half asks for
 * certificates and a data export, with double taps, refusals and lost answers; the rest follows
 * levels, ways back, the rating and another app. The edition is read from the shared Config, so it
 * is set before rendering and put back after each test.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { come } from '@/components/testing/come';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import * as files from '@/platform/files';
import * as links from '@/platform/links';
import { phone as device } from '@/platform/testing/phone';
import { openSession } from '@/store/testing/session';
import { pull } from '../interpreter/testing/phone';
import { Profile } from './Profile';

const phone = openSession();
const alert = jest.spyOn(alerts, 'showAlert');
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const messages = () => app.scenes.map(({ key, params }) => params?.label ?? key);

beforeEach(async () => {
  alert.mockReset();
  device.viewed.length = 0;
  // The page's own place, so that a test can tell when nothing was opened on top of it.
  app.scenes.push({ key: 'subProfile' });
  await act(() => phone.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});
afterEach(() => void (Config.ENV = 'QMAPP'));

const openCertificates = async (choice: string) => {
  await render(<Profile />, phone.store);
  await press('Request certificate');
  await press('Select certificate');
  await fireEvent.press(screen.getByRole('radio', { name: choice }));
};

test.each([
  ['Certificate of working with Vantorel', 'Working with VT.pdf'],
  ['Certificate for insurance', 'Certificate Insurance.pdf'],
  ['Certificate for government', 'Certificate Government .pdf'],
])('a "%s" is asked for and opened in one go', async (choice, file) => {
  await openCertificates(choice);
  const button = screen.getByRole('button', { name: 'Submit request' });
  // The second tap of a double one.
  await act(async () => {
    // Both taps use the handler of one render, so a button that is merely drawn as disabled after
    // the first wouldn't stop the second.
    for (const _tap of [1, 2]) button.props.onClick({ stopPropagation() {} });
  });
  await come(() => device.viewed.length);
  expect(device.viewed).toEqual([`${device.documents}/${file}`]);
  expect(phone.asked('certificate')).toHaveLength(1);
});

test('a certificate that does not come leaves the choice for another try, and says why', async () => {
  await openCertificates('Certificate for insurance');
  const failsWith = async (body: unknown, status = 200) => {
    // Clears earlier alerts, so that the first call is the one this failure caused.
    alert.mockReset();
    phone.agency.fail('certificate', status, body, 1);
    await press('Submit request');
    await come(() => alert.mock.calls.length);
    return alert.mock.calls[0][1];
  };
  expect(await failsWith({ message: 'Not yet' }, 422)).toBe('Not yet');
  expect(await failsWith('<html>Sign in to the hotel</html>')).toMatch(/went wrong/);
  expect(device.viewed).toEqual([]);
  // No new choice is made here, so this works only if the old one was kept through both failures.
  await press('Submit request');
  await come(() => device.viewed.length);
});

test('an export of personal data is registered and confirmed', async () => {
  await openCertificates('Export of my personal data (GDPR)');
  // What was refused an hour ago isn't this wish.
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 3600_000);
  phone.agency.fail('export-gdpr', 422, { message: 'Not yet' }, 1);
  await press('Submit request');
  await come(() => alert.mock.calls.length);
  now.mockRestore();
  alert.mockReset();
  // The first answer is lost, and the same wish sent again.
  phone.agency.lose('export-gdpr', 1);
  await press('Submit request');
  await come(() => alert.mock.calls.length);
  await press('Submit request');
  await come(() => messages().includes('Success'));
  // The agency has had the wish twice and must see it as one, so the second sending can't pass for
  // a new wish.
  expect(phone.agency.data.mails).toHaveLength(1);
  const { body } = phone.asked('export-gdpr').at(-1)! as any;
  // The refused wish is 3600 seconds old. An age below 600 seconds shows that the later one got
  // its own date.
  expect(Date.now() - Date.parse(body.created)).toBeLessThan(600_000);
  // The offset is spelled out, as in +01:00; a date ending in Z wouldn't match.
  expect(body).toEqual({
    translator_id: 201,
    name: 'Samira Haddad',
    dob: '1988-02-03',
    email: 'samira@example.com',
    created: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d[+-]\d\d:\d\d$/),
  });
});

test('other editions ask by other names, and leave the paper where people find their downloads', async () => {
  Config.ENV = 'ZEBAPP';
  const downloads = `${device.documents}/downloads`;
  jest.replaceProperty(files, 'downloadFolder', downloads);
  await openCertificates('Certificate for Insurance (A-kassa)');
  await press('Request');
  await come(() => messages().includes('Success'));
  expect(phone.asked('certificate')[0].query.type).toBe('certificate_for_insurance_request');
  expect(device.viewed).toEqual([]);
  expect(await files.exists(`${downloads}/certificate_for_insurance_request.pdf`)).toBe(true);
});

test('a customer chooses the levels of their interpreters, which the agency keeps', async () => {
  await phone.signIn(101);
  await render(<Profile />, phone.store);
  await press('Interpreter levels');
  const { selectionsHandler } = app.scenes.at(-1)!.params!;
  // Nothing had come to choose from.
  await act(() => selectionsHandler([]));
  await act(() => selectionsHandler([{ id: 2 }, { id: 3 }]));
  await come(() => messages().includes('Success'));
  const karin = phone.agency.data.people.find(({ id }) => id === 101)!;
  expect(karin.customer_data!.translator_levels_setting).toEqual([2, 3]);
  // The empty choice above sends nothing, so the one PUT is that of the two levels.
  expect(phone.agency.asked('PUT')).toHaveLength(1);
});

test.each([
  ['QMAPP', 'Notifications', 'profile'],
  ['QMAPP', 'Earnings', ''],
  ['ZEBAPP', 'Notifications', 'before'],
])('in %s, what is opened by %s leads back by "%s"', async (ENV, name, route) => {
  Config.ENV = ENV;
  // A known route to start from: Notifications puts profile in its place in one edition and leaves
  // it in the other, while Earnings empties it.
  phone.store.dispatch({ type: 'ROUTE_CHANGE', current: 'before' });
  await render(<Profile />, phone.store);
  await press(name);
  expect(phone.store.getState().app.currentRoute).toBe(route);
});

test('nobody reads that they are rated with nothing before their rating has come', async () => {
  phone.agency.fail('/feedback/for-me', 500, {}, 1);
  await render(<Profile />, phone.store);
  // Without waiting for the failure, the check would pass merely because no answer had come yet.
  await act(() => phone.store.hears('LOAD_FAILED'));
  expect(screen.queryByText(/^Rating/)).toBeNull();
  await pull();
  await screen.findByText('Rating: 4.5/5');
});

test('without the app of phrases its page opens', async () => {
  // Opening the other app works the first time, so the scenes stay as they were; the rejection
  // after it leads to the page inside this app.
  const open = jest.spyOn(links, 'openOtherApp').mockResolvedValueOnce();
  await render(<Profile />, phone.store);
  await press('Phrase App');
  expect(app.scenes.at(-1)!.key).toBe('subProfile');
  open.mockRejectedValueOnce(new Error('No such app'));
  await press('Phrase App');
  expect(app.scenes.at(-1)!.key).toBe('vtPhrase');
});
