import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { startGoogleServices } from '@/platform/googleServices';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession, until } from '@/store/testing/session';
import { appSettingsFor } from '../../../dev-server';
import { CustomerRegistration } from './CustomerRegistration';
import { forgetOpenForm, reopenForm } from './persistedForm';
import { RegistrationInvoice } from './RegistrationInvoice';
import { TranslatorRegistration } from './TranslatorRegistration';

const session = setUpSession();

const field = (name: string) => screen.getByLabelText(name);
const type = (name: string, text: string) => fireEvent.changeText(field(name), text);
const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => fireEvent.press(button(name));
/** Presses the last "Back" button: the header has one, too. */
const back = () => fireEvent.press(screen.getAllByRole('button', { name: get('BACK') }).at(-1)!);
/** Selects options in the open list. */
const choose = (...names: string[]) =>
  act(() => {
    const { choices, onFinish } = app.scenes.pop()!.params!;
    onFinish(choices.filter((choice: { name: string }) => names.includes(choice.name)));
  });
const waitForMessage = () => act(() => until(() => app.scenes.at(-1)?.key === 'notificationModal'));
const submit = (name: string) =>
  act(async () => {
    await press(name);
    await until(() => app.scenes.at(-1)?.key === 'notificationModal');
  });
const message = () => app.scenes.pop()!.params!.label;

beforeEach(async () => {
  startGoogleServices({
    key: 'key',
    devServerUrl: appSettingsFor(session.server.url).GOOGLE_API_PATH,
  });
  await AccountStore.logout(201);
  session.store.dispatch({ type: 'USER_LOGOUT' });
  forgetOpenForm();
  app.reset();
});

describe('CustomerRegistration by a mailed link', () => {
  const scene = 'customerRegistration' as const;
  const open = async (token: string) => {
    session.server.data.links.set(token, `${token}@example.com`);
    app.scenes.push({ key: scene });
    await render(<CustomerRegistration token={token} />, session.store);
  };
  const fillInPerson = async () => {
    await type('Namn', 'Nils Berg');
    await type('Lösenord', 'hemligt');
    await type('Bekräfta lösenordet', 'hemligt');
    await press(get('NEXT'));
  };
  const sent = () => session.server.requests('create-from-qm').at(-1)!.body as Record<string, any>;

  test.each([
    ['Namn', {}],
    ['Namn', { municipality_ids: null }],
    ['Namn', { municipality_ids: [] }],
    ['Din e-postadress matchar', { municipality_ids: '[{"id":1480,"name":"Göteborg"}]' }],
  ])(
    'begins with the field "%s" if the server returns %j for the link',
    async (first, verify_customer) => {
      session.server.respond('/core/verify/', { data: { verify_customer } });
      await open('nils');
      await screen.findByLabelText(new RegExp(`^${first}`));
      expect(screen.getAllByRole('button', { name: get('BACK') })).toHaveLength(1);
    },
  );

  test('shows no form until the link could be checked', async () => {
    session.server.respond(
      '/core/verify/',
      { data: { verify_customer: { municipality_ids: '[' } } },
      1,
    );
    await open('nils');
    await waitForMessage();
    expect(message()).toBe(get('SOMETHING_WENT_WRONG'));
    await press(get('REFRESH'));
    await screen.findByLabelText(/^Din e-postadress matchar/);
  });

  test('offers a new link and the login if the link was rejected', async () => {
    await render(<CustomerRegistration token="expired" />, session.store);
    await waitForMessage();
    expect(message()).toBe('The link is no longer valid.');
    await type('Vänligen skriv in din e-postadress', 'karin@example.com');
    await submit(get('NEXT'));
    expect(message()).toBe('The email has already been taken.');
    await press(get('LOGIN'));
    expect(app.scenes.at(-1)?.key).toBe('login');
  });

  test('registers a customer with their organisation and department', async () => {
    const { companies, departments } = {
      companies: 'Namn på förvaltning/organisation',
      departments: 'Namn på enhet',
    };
    // The response contains a damaged record. The valid one must still be offered.
    const found = [
      { id: 20, name: null },
      { id: 21, name: 'Västra vårdgruppen' },
    ];
    session.server.respond('companies-get', { data: { companies: found } });
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: /^Din e-post/ }));
    await choose('Göteborg');
    await press(get('NEXT'));
    // The list of customer types must not open if the user has gone back before it was loaded.
    const answer = session.server.hold('customer-types');
    await fillInPerson();
    await press(/^Verksamhetstyp/);
    await back();
    await act(async () => answer());
    await press(get('NEXT'));
    await act(() => until(() => session.server.requests('companies-get').length > 1));
    expect(app.scenes).toEqual([{ key: scene }]);
    await type(companies, 'VÅRD');
    await fireEvent.press(await screen.findByRole('button', { name: 'Västra vårdgruppen' }));
    await act(() => until(() => session.server.requests('departments-get').length));
    await type(departments, 'major');
    await fireEvent.press(await screen.findByRole('button', { name: 'Vårdcentralen Majorna' }));

    // A shortened name still counts as the chosen organisation.
    await type(companies, 'Västra vård');
    expect(field(departments)).toHaveDisplayValue('Vårdcentralen Majorna');
    await type(companies, 'västra VÅRDGRUPPEN ');
    session.server.fail('create-from-qm', 422, {}, 1);
    await submit(get('SAVE'));
    message();
    expect(sent()).toMatchObject({
      company_name: 'Västra vårdgruppen',
      customer_data: { company_id: 21 },
    });

    // Any other name counts as another organisation, so the department is cleared.
    await type(companies, 'Västra vårdgruppen i stan');
    expect(field(departments)).toHaveDisplayValue('');
    await type(departments, 'Akuten');
    session.server.fail('create-from-qm', 422, { data: { reasons: ['Not today.'] } }, 1);
    await submit(get('SAVE'));
    expect(message()).toBe('Not today.');

    await submit(get('SAVE'));
    expect(message()).toBe(get('SUCCESS'));
    expect(app.scenes).toEqual([{ key: 'login' }]);
    await screen.findByLabelText('Vänligen skriv in din e-postadress');
    expect(sent()).toMatchObject({
      company_name: 'Västra vårdgruppen i stan',
      department_name: 'Akuten',
      municipality_id: 1480,
      customer_data: { company_id: null, department_id: null, country_iso: 'SE' },
    });
    const nils = session.server.data.people.at(-1)!;
    expect([nils.email, nils.name, nils.password]).toEqual([
      'nils@example.com',
      'Nils Berg',
      'hemligt',
    ]);
  });

  test('fills in the city of a chosen address, and keeps a typed city', async () => {
    session.server.respond('/core/verify/', { data: { verify_customer: {} } });
    await open('nils');
    await screen.findByLabelText('Namn');
    await fillInPerson();
    const [address] = screen.getAllByLabelText(get('ENTER_OR_SELECT_ADDRESS'));
    await type('Stad', 'Mölndal');
    await fireEvent.changeText(address, 'Stora Nygatan');
    expect(field('Stad')).toHaveDisplayValue('Mölndal');
    await fireEvent.press(await screen.findByText(/^Stora Nygatan 31/));
    await screen.findByDisplayValue('Malmö');
    await type('Stad', 'Limhamn');
    await fireEvent.changeText(address, 'Stora Nygatan 31, 2 tr');
    expect(field('Stad')).toHaveDisplayValue('Limhamn');

    // When the user returns to this page, the address is looked up again. It must not replace the
    // typed city.
    await back();
    await press(get('NEXT'));
    await screen.findByDisplayValue('Stora Nygatan 31, 2 tr');
    await act(() => new Promise((next) => setTimeout(next, 100)));
    expect(field('Stad')).toHaveDisplayValue('Limhamn');
  });

  test('restores the form after a restart, without passwords, and only for the same link', async () => {
    await open('token-of-nils');
    await fireEvent.press(await screen.findByRole('button', { name: /^Din e-post/ }));
    await choose('Göteborg');
    await press(get('NEXT'));
    await fillInPerson();
    await type('Kostnadsställe', '4711');
    const stored = [...mockDevice.storage.values()].join();
    expect(stored).toContain('4711');
    expect(stored).not.toMatch(/hemligt|token-of-nils/);

    // Restart the app.
    await screen.unmount();
    app.reset();
    await reopenForm();
    expect(app.scenes.splice(0)).toEqual([{ key: scene, params: { token: 'token-of-nils' } }]);
    await open('token-of-nils');
    await screen.findByDisplayValue('Nils Berg');
    expect(field('Lösenord')).toHaveDisplayValue('');
    await fillInPerson();
    expect(field('Kostnadsställe')).toHaveDisplayValue('4711');

    // Go back through all steps and leave the form.
    for (const _step of [3, 2, 1])
      await fireEvent.press(screen.getAllByRole('button', { name: get('BACK') })[0]);
    await act(() => until(() => !app.scenes.length));
    await reopenForm();
    expect(app.scenes).toEqual([]);

    // Opening a link deletes the form of the previous link.
    await screen.unmount();
    await open('token-of-olle');
    await screen.findByRole('button', { name: get('NEXT') });
    await screen.unmount();
    await open('token-of-ida');
    await fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
    expect(field('Namn')).toHaveDisplayValue('');
    app.reset();
    await reopenForm();
    expect(app.scenes).toEqual([{ key: scene, params: { token: 'token-of-ida' } }]);
  });

  test('shows a success if the customer was saved, but the response was lost', async () => {
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
    await fillInPerson();
    await type('Namn på förvaltning/organisation', 'Nils AB');
    await type('Namn på enhet', 'Akuten');
    session.server.dropResponses('create-from-qm', 1);
    await submit(get('SAVE'));
    expect(message()).toBe(get('SUCCESS'));
  });

  test('reports an expired link, even if the first attempt had no connection', async () => {
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
    await fillInPerson();
    await type('Namn på förvaltning/organisation', 'Nils AB');
    await type('Namn på enhet', 'Akuten');
    session.server.fail(/./, 0);
    await submit(get('SAVE'));
    expect(message()).toBe(get('NETWORK_ERROR'));
    session.server.clearFaults();
    session.server.data.links.delete('nils');
    await submit(get('SAVE'));
    expect(message()).toBe('The link is no longer valid.');
  });

  test('opens a login form after a registration, even if a colleague is signed in', async () => {
    await session.signIn(101);
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
    await fillInPerson();
    await type('Namn på förvaltning/organisation', 'Nils AB');
    await type('Namn på enhet', 'Akuten');
    await press(get('SAVE'));
    await act(() => until(() => app.scenes.some(({ key }) => key === 'addAccount')));
  });

  test('shows an error instead of success if the server has saved an earlier version of the form', async () => {
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
    await fillInPerson();
    await type('Namn på förvaltning/organisation', 'Nils AB');
    await type('Namn på enhet', 'Akuten');
    await act(() => session.sendWithLostResponse(/create-from-qm/, () => press(get('SAVE'))));
    await waitForMessage();
    message();
    session.server.clearFaults();
    await type('Namn på enhet', 'Röntgen');
    await submit(get('SAVE'));
    expect(message()).toContain('taken');
  });
});

describe('RegistrationInvoice', () => {
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  const open = async () => {
    app.scenes.push({ key: 'registrationInvoice' });
    await render(<RegistrationInvoice />, session.store);
    await screen.findByLabelText(get('NAME'));
  };
  const missing = () => screen.queryAllByText(get('STILL_MISSING')).length;

  test("marks missing fields, shows the server's errors, and registers the customer", async () => {
    await open();
    await type(get('NAME'), 'N');
    await type(get('COMPANY_NAME'), 'Nils AB');
    await type(get('DOB'), '556677-8899');
    await press(get('NEXT'));
    expect(missing()).toBe(2);
    await type(get('NAME'), 'Nils Berg');
    await fireEvent.changeText(field(get('ENTER_OR_SELECT_ADDRESS')), 'Storgatan 1');
    await press(get('NEXT'));

    await press(get('NEXT'));
    expect(missing()).toBe(5);
    await type(get('EMAIL'), 'karin@example');
    screen.getByText(get('INVALID_EMAIL_ADDRESS'));
    await type(get('EMAIL'), 'karin@example.com');
    await type(get('TELEPHONE'), '0701234567');
    await type(get('PASSWORD'), 'hemligt');
    await type(get('CONFIRM_PASSWORD'), 'hemligt ');
    await press(new RegExp(`^${get('CUSTOMER_TYPE')}`));
    await fireEvent.press(screen.getByRole('radio', { name: 'Skola' }));
    await press(get('DONE'));
    await press(get('NEXT'));
    screen.getByText(get('ERROR_PASSWORD_CONFIRMATION'));
    await type(get('CONFIRM_PASSWORD'), 'hemligt');
    await press(get('NEXT'));
    screen.getByText(get('ERROR_DIDNT_AGGREE_ON_TERMS'));
    expect(session.server.requests('customer/register')).toEqual([]);

    await fireEvent.press(screen.getByRole('checkbox', { name: get('VT_AGREE') }));
    await press(get('NEXT'));
    await screen.findByText('The email has already been taken.');
    // Both pages show the error until the next press.
    await back();
    screen.getByText('The email has already been taken.');
    await press(get('NEXT'));
    expect(screen.queryByText(/already been taken/)).toBeNull();
    session.server.fail('customer/register', 401, {}, 1);
    await press(get('NEXT'));
    await screen.findByText(get('SOMETHING_WENT_WRONG'));
    expect(screen.queryByText(/already been taken/)).toBeNull();

    // The customer is saved, but the response is lost.
    await type(get('EMAIL'), 'nils@example.com ');
    session.server.dropResponses('customer/register', 1);
    await press(get('NEXT'));
    await act(() => until(() => alert.mock.calls.length));
    const [, text, buttons] = alert.mock.lastCall!;
    expect(text).toBe(get('SUCCESS_REGISTRATION'));
    buttons![0].onPress!();
    expect(app.scenes).toEqual([{ key: 'login' }]);
    expect(session.server.requests('customer/register').at(-1)!.body).toEqual({
      name: 'Nils Berg',
      company_name: 'Nils AB',
      organization_number: '556677-8899',
      booking_address: 'Storgatan 1',
      phone: '0701234567',
      email: 'nils@example.com',
      password: 'hemligt',
      password_confirmation: 'hemligt',
      invoice_type: 'email',
      authorized: true,
      customer_type: 3,
      city: '',
      town: '',
    });
  });

  test("requires no customer type if the types can't be loaded", async () => {
    session.server.fail('customer-types', 500);
    await open();
    for (const key of ['NAME', 'COMPANY_NAME', 'DOB']) await type(get(key), 'Nils');
    await fireEvent.changeText(field(get('ENTER_OR_SELECT_ADDRESS')), 'Storgatan 1');
    await press(get('NEXT'));
    await press(get('NEXT'));
    expect(missing()).toBe(4);
  });
});

describe('TranslatorRegistration', () => {
  const open = async () => {
    app.scenes.push({ key: 'translatorRegistration' });
    await render(<TranslatorRegistration />, session.store);
  };
  const setQuestions = (...fields: object[]) =>
    session.server.respond('candidate-fields', {
      data: {
        candidate_fields: [
          null,
          { id: 99, field: null },
          ...fields.map((each, id) => ({
            id,
            is_required: false,
            field: { key: `k${id}`, label: `L${id}`, is_for_interpreter: true, ...each },
          })),
        ],
      },
    });

  test("shows the recruitment system's questions for interpreters", async () => {
    const languages = ['Arabiska', 'Dari', 'Polska'].map((name, id) => ({ id, name }));
    setQuestions(
      { type: 'unheard of' },
      { type: 'text', is_for_interpreter: false },
      { type: 'generic_layman_certificate' },
      { type: 'languages', choices: languages },
      { type: 'travel_mode', choices: { car: 'Bil' } },
    );
    await open();
    await screen.findByLabelText('L0');
    expect([screen.queryByText('L1'), screen.queryByText('L2')]).toEqual([null, null]);

    for (const [count, shown] of [
      [3, 'L3, Arabiska, 2+'],
      [2, 'L3, Arabiska, 1+'],
      [1, 'L3, Arabiska'],
      [0, 'L3'],
    ] as const) {
      await press(/^L3/);
      expect(app.scenes.at(-1)!.params).toMatchObject({ title: 'L3', pickerType: 'multiple' });
      await choose(...languages.slice(0, count).map(({ name }) => name));
      button(shown);
    }
    await press('L4');
    expect(app.scenes.at(-1)!.params).toMatchObject({
      choices: { car: 'Bil' },
      initialChoices: [],
      pickerType: 'single',
    });
  });

  test("offers a retry if the questions can't be loaded", async () => {
    session.server.fail('candidate-fields', 500, {}, 1);
    await open();
    await fireEvent.press(await screen.findByRole('button', { name: get('REFRESH') }));
    await screen.findByLabelText('E-post');
    await type('E-post', 'leyla@example');
    await press(get('SUBMIT'));
    screen.getByText(get('INVALID_EMAIL_ADDRESS'));
    expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(4);
  });

  test('empties the form if the application was saved, but the response was lost', async () => {
    await open();
    await screen.findByLabelText('E-post');
    await type('Namn', 'Leyla Demir');
    await type('E-post', 'leyla@example.com');
    await type('Lösenord', 'hemligt');
    await type('Bekräfta lösenordet', 'hemligt');
    await press(/^Språk/);
    await choose('Arabiska');
    const address = () => field(get('ENTER_OR_SELECT_ADDRESS'));
    await fireEvent.changeText(address(), 'Stora Nygatan');
    await fireEvent.press(await screen.findByText(/^Stora Nygatan 31/));
    await act(() => until(() => session.server.requests('geocode').length));
    await act(() => new Promise((next) => setTimeout(next, 100)));
    await fireEvent.changeText(address(), 'Storgatan 1');

    session.server.dropResponses('POST /recruitment', 1);
    session.server.fail('oauth/token', 0, {}, 1);
    await submit(get('SUBMIT'));
    expect(message()).toBe(get('NETWORK_ERROR'));
    await submit(get('SUBMIT'));
    expect(message()).toBe(get('SUCCESS_REGISTRATION'));
    // The city belonged to the previous address, so it isn't sent.
    const { body } = session.server.requests('POST /recruitment').at(-1)!;
    expect(body).toMatchObject({ address: { address: 'Storgatan 1', city: '' } });
    await screen.findByLabelText('E-post');
    expect(address()).toHaveDisplayValue('');
  });
});
