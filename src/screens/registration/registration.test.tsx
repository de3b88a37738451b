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
import { forgetOpenForm, reopenForm } from './form';
import { RegistrationInvoice } from './RegistrationInvoice';
import { TranslatorRegistration } from './TranslatorRegistration';

const session = setUpSession();

const field = (name: string) => screen.getByLabelText(name);
const write = (name: string, text: string) => fireEvent.changeText(field(name), text);
const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => fireEvent.press(button(name));
/** The frame has one, too. */
const back = () => fireEvent.press(screen.getAllByRole('button', { name: get('BACK') }).at(-1)!);
/** The answer of the list that is open. */
const choose = (...names: string[]) =>
  act(() => {
    const { choices, onFinish } = app.scenes.pop()!.params!;
    onFinish(choices.filter((choice: { name: string }) => names.includes(choice.name)));
  });
const told = () => act(() => until(() => app.scenes.at(-1)?.key === 'notificationModal'));
const send = (name: string) =>
  act(async () => {
    await press(name);
    await until(() => app.scenes.at(-1)?.key === 'notificationModal');
  });
const message = () => app.scenes.pop()!.params!.label;

beforeEach(async () => {
  startGoogleServices({ key: 'key', standIn: appSettingsFor(session.server.url).GOOGLE_API_PATH });
  await AccountStore.logout(201);
  session.store.dispatch({ type: 'USER_LOGOUT' });
  forgetOpenForm();
  app.reset();
});

describe('by a mailed link', () => {
  const scene = 'customerRegistration' as const;
  const open = async (token: string) => {
    session.server.data.links.set(token, `${token}@example.com`);
    app.scenes.push({ key: scene });
    await render(<CustomerRegistration token={token} />, session.store);
  };
  const introduce = async () => {
    await write('Namn', 'Nils Berg');
    await write('Lösenord', 'hemligt');
    await write('Bekräfta lösenordet', 'hemligt');
    await press(get('NEXT'));
  };
  const sent = () => session.server.requests('create-from-qm').at(-1)!.body as Record<string, any>;

  test.each([
    [{}, 'Namn'],
    [{ municipality_ids: null }, 'Namn'],
    [{ municipality_ids: [] }, 'Namn'],
    [{ municipality_ids: '[{"id":1480,"name":"Göteborg"}]' }, /^Din e-postadress matchar/],
  ])('that answers %j, somebody begins with %s', async (verify_customer, first) => {
    session.server.fail('/core/verify/', 200, { data: { verify_customer } });
    await open('nils');
    await screen.findByLabelText(first);
    expect(screen.getAllByRole('button', { name: get('BACK') })).toHaveLength(1);
  });

  test('that can not be checked, nobody goes on before it could', async () => {
    session.server.fail(
      '/core/verify/',
      200,
      { data: { verify_customer: { municipality_ids: '[' } } },
      1,
    );
    await open('nils');
    await told();
    expect(message()).toBe(get('SOMETHING_WENT_WRONG'));
    await press(get('REFRESH'));
    await screen.findByLabelText(/^Din e-postadress matchar/);
  });

  test('a customer is registered where they say they work', async () => {
    const { companies, departments } = {
      companies: 'Namn på förvaltning/organisation',
      departments: 'Namn på enhet',
    };
    // One without a name hides none of the others.
    const found = [
      { id: 20, name: null },
      { id: 21, name: 'Västra vårdgruppen' },
    ];
    session.server.fail('companies-get', 200, { data: { companies: found } });
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: /^Din e-post/ }));
    await choose('Göteborg');
    await press(get('NEXT'));
    // Who has gone back meanwhile isn't called into a list that comes late.
    const answer = session.server.hold('customer-types');
    await introduce();
    await press(/^Verksamhetstyp/);
    await back();
    await act(async () => answer());
    await press(get('NEXT'));
    await act(() => until(() => session.server.requests('companies-get').length > 1));
    expect(app.scenes).toEqual([{ key: scene }]);
    await write(companies, 'VÅRD');
    await fireEvent.press(await screen.findByRole('button', { name: 'Västra vårdgruppen' }));
    await act(() => until(() => session.server.requests('departments-get').length));
    await write(departments, 'major');
    await fireEvent.press(await screen.findByRole('button', { name: 'Vårdcentralen Majorna' }));

    // Its name in short still means the one that was chosen.
    await write(companies, 'Västra vård');
    expect(field(departments)).toHaveDisplayValue('Vårdcentralen Majorna');
    await write(companies, 'västra VÅRDGRUPPEN ');
    session.server.fail('create-from-qm', 422, {}, 1);
    await send(get('SAVE'));
    message();
    expect(sent()).toMatchObject({
      company_name: 'Västra vårdgruppen',
      customer_data: { company_id: 21 },
    });

    // Another organisation hasn't that unit, and isn't the one that was chosen.
    await write(companies, 'Västra vårdgruppen i stan');
    expect(field(departments)).toHaveDisplayValue('');
    await write(departments, 'Akuten');
    session.server.fail('create-from-qm', 422, { data: { reasons: ['Not today.'] } }, 1);
    await send(get('SAVE'));
    expect(message()).toBe('Not today.');

    await send(get('SAVE'));
    expect(message()).toBe(get('SUCCESS'));
    expect(app.scenes).toEqual([]);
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

  test('the city follows the address, and never undoes what was typed', async () => {
    session.server.fail('/core/verify/', 200, { data: { verify_customer: {} } });
    await open('nils');
    await screen.findByLabelText('Namn');
    await introduce();
    const [address] = screen.getAllByLabelText(get('ENTER_OR_SELECT_ADDRESS'));
    await write('Stad', 'Mölndal');
    await fireEvent.changeText(address, 'Stora Nygatan');
    expect(field('Stad')).toHaveDisplayValue('Mölndal');
    await fireEvent.press(await screen.findByText(/^Stora Nygatan 31/));
    await screen.findByDisplayValue('Malmö');
    await write('Stad', 'Limhamn');
    await fireEvent.changeText(address, 'Stora Nygatan 31, 2 tr');
    expect(field('Stad')).toHaveDisplayValue('Limhamn');

    // The field looks up what it starts with.
    await back();
    await press(get('NEXT'));
    await screen.findByDisplayValue('Stora Nygatan 31, 2 tr');
    await act(() => new Promise((next) => setTimeout(next, 100)));
    expect(field('Stad')).toHaveDisplayValue('Limhamn');
  });

  test('a form waits on the device for its owner, without the passwords', async () => {
    await open('token-of-nils');
    await fireEvent.press(await screen.findByRole('button', { name: /^Din e-post/ }));
    await choose('Göteborg');
    await press(get('NEXT'));
    await introduce();
    await write('Kostnadsställe', '4711');
    const stored = [...mockDevice.storage.values()].join();
    expect(stored).toContain('4711');
    expect(stored).not.toMatch(/hemligt|token-of-nils/);

    // The system has closed the app.
    await screen.unmount();
    app.reset();
    await reopenForm();
    expect(app.scenes.splice(0)).toEqual([{ key: scene, params: { token: 'token-of-nils' } }]);
    await open('token-of-nils');
    await screen.findByDisplayValue('Nils Berg');
    expect(field('Lösenord')).toHaveDisplayValue('');
    await introduce();
    expect(field('Kostnadsställe')).toHaveDisplayValue('4711');

    // From the organisation to the municipality, and out.
    for (const _step of [3, 2, 1])
      await fireEvent.press(screen.getAllByRole('button', { name: get('BACK') })[0]);
    await act(() => until(() => !app.scenes.length));
    await reopenForm();
    expect(app.scenes).toEqual([]);

    // The latest link is the one that counts.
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

  test('who was registered is told so, though the answer was lost', async () => {
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
    await introduce();
    await write('Namn på förvaltning/organisation', 'Nils AB');
    await write('Namn på enhet', 'Akuten');
    session.server.dropResponses('create-from-qm', 1);
    await send(get('SAVE'));
    expect(message()).toBe(get('SUCCESS'));
  });

  test('nobody is called registered whose link couldn’t be looked at', async () => {
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
    await introduce();
    await write('Namn på förvaltning/organisation', 'Nils AB');
    await write('Namn på enhet', 'Akuten');
    session.server.fail('create-from-qm', 503, {}, 1);
    session.server.fail('/core/verify/', 429);
    await send(get('SAVE'));
    expect(message()).not.toBe(get('SUCCESS'));
  });

  test('who corrects what may have come isn’t told that this stands', async () => {
    await open('nils');
    await fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
    await introduce();
    await write('Namn på förvaltning/organisation', 'Nils AB');
    await write('Namn på enhet', 'Akuten');
    await act(() => session.sendWithLostResponse(/create-from-qm/, () => press(get('SAVE'))));
    await told();
    message();
    session.server.clearFaults();
    await write('Namn på enhet', 'Röntgen');
    await send(get('SAVE'));
    expect(message()).toContain('taken');
  });
});

describe('to pay by invoice', () => {
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  const open = async () => {
    app.scenes.push({ key: 'registrationInvoice' });
    await render(<RegistrationInvoice />, session.store);
    await screen.findByLabelText(get('NAME'));
  };
  const missing = () => screen.queryAllByText(get('STILL_MISSING')).length;

  test('a form says what it lacks, and then what the back-end has against it', async () => {
    await open();
    await write(get('NAME'), 'N');
    await write(get('COMPANY_NAME'), 'Nils AB');
    await write(get('DOB'), '556677-8899');
    await press(get('NEXT'));
    expect(missing()).toBe(2);
    await write(get('NAME'), 'Nils Berg');
    await fireEvent.changeText(field(get('ENTER_OR_SELECT_ADDRESS')), 'Storgatan 1');
    await press(get('NEXT'));

    await press(get('NEXT'));
    expect(missing()).toBe(5);
    await write(get('EMAIL'), 'karin@example');
    screen.getByText(get('INVALID_EMAIL_ADDRESS'));
    await write(get('EMAIL'), 'karin@example.com');
    await write(get('TELEPHONE'), '0701234567');
    await write(get('PASSWORD'), 'hemligt');
    await write(get('CONFIRM_PASSWORD'), 'hemligt ');
    await press(new RegExp(`^${get('CUSTOMER_TYPE')}`));
    await fireEvent.press(screen.getByRole('radio', { name: 'Skola' }));
    await press(get('DONE'));
    await press(get('NEXT'));
    screen.getByText(get('ERROR_PASSWORD_CONFIRMATION'));
    await write(get('CONFIRM_PASSWORD'), 'hemligt');
    await press(get('NEXT'));
    screen.getByText(get('ERROR_DIDNT_AGGREE_ON_TERMS'));
    expect(session.server.requests('customer/register')).toEqual([]);

    await fireEvent.press(screen.getByRole('checkbox', { name: get('VT_AGREE') }));
    await press(get('NEXT'));
    await screen.findByText('The email has already been taken.');
    // It may be about the other page, and is over once that was looked at.
    await back();
    screen.getByText('The email has already been taken.');
    await press(get('NEXT'));
    expect(screen.queryByText(/already been taken/)).toBeNull();
    session.server.fail('customer/register', 401, {}, 1);
    await press(get('NEXT'));
    await screen.findByText(get('SOMETHING_WENT_WRONG'));
    expect(screen.queryByText(/already been taken/)).toBeNull();

    // An answer that is lost undoes nothing.
    await write(get('EMAIL'), 'nils@example.com ');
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

  test('types that can not be loaded keep nobody out', async () => {
    session.server.fail('customer-types', 500);
    await open();
    for (const key of ['NAME', 'COMPANY_NAME', 'DOB']) await write(get(key), 'Nils');
    await fireEvent.changeText(field(get('ENTER_OR_SELECT_ADDRESS')), 'Storgatan 1');
    await press(get('NEXT'));
    await press(get('NEXT'));
    expect(missing()).toBe(4);
  });
});

describe('as an interpreter', () => {
  const open = async () => {
    app.scenes.push({ key: 'translatorRegistration' });
    await render(<TranslatorRegistration />, session.store);
  };
  const form = (...fields: object[]) =>
    session.server.fail('candidate-fields', 200, {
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

  test('somebody is asked what recruitment wants to know of interpreters', async () => {
    const named = ['Arabiska', 'Dari', 'Polska'].map((name, id) => ({ id, name }));
    form(
      { type: 'unheard of' },
      { type: 'text', is_for_interpreter: false },
      { type: 'generic_layman_certificate' },
      { type: 'languages', choices: named },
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
      await choose(...named.slice(0, count).map(({ name }) => name));
      button(shown);
    }
    await press('L4');
    expect(app.scenes.at(-1)!.params).toMatchObject({
      choices: { car: 'Bil' },
      initialChoices: [],
      pickerType: 'single',
    });
  });

  test('nobody sees an empty form where the questions did not come', async () => {
    session.server.fail('candidate-fields', 500, {}, 1);
    await open();
    await fireEvent.press(await screen.findByRole('button', { name: get('REFRESH') }));
    await screen.findByLabelText('E-post');
    await write('E-post', 'leyla@example');
    await press(get('SUBMIT'));
    screen.getByText(get('INVALID_EMAIL_ADDRESS'));
    expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(4);
  });

  test('who has applied is told so at the next try at the latest, and leaves an empty form', async () => {
    await open();
    await screen.findByLabelText('E-post');
    await write('Namn', 'Leyla Demir');
    await write('E-post', 'leyla@example.com');
    await write('Lösenord', 'hemligt');
    await write('Bekräfta lösenordet', 'hemligt');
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
    await send(get('SUBMIT'));
    expect(message()).toBe(get('NETWORK_ERROR'));
    await send(get('SUBMIT'));
    expect(message()).toBe(get('SUCCESS_REGISTRATION'));
    // Not in the city of the address that was typed over.
    const { body } = session.server.requests('POST /recruitment').at(-1)!;
    expect(body).toMatchObject({ address: { address: 'Storgatan 1', city: '' } });
    await screen.findByLabelText('E-post');
    expect(address()).toHaveDisplayValue('');
  });
});
