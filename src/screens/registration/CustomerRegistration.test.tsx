import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '@/store/testing/session';
import { CustomerRegistration } from './CustomerRegistration';
import { reopenForm } from './persistedForm';
import {
  choose,
  field,
  nextMessage,
  press,
  pressBack,
  setUpRegistration,
  submit,
  type,
} from './testing/registrationSession';

const session = setUpRegistration();
const scene = 'customerRegistration' as const;
const COMPANY = 'Namn på förvaltning/organisation';
const DEPARTMENT = 'Namn på enhet';

const open = async (token: string) => {
  session.server.data.links.set(token, `${token}@example.com`);
  app.scenes.push({ key: scene });
  await render(<CustomerRegistration token={token} />, session.store);
};
const chooseMunicipality = async () => {
  await fireEvent.press(await screen.findByRole('button', { name: /^Din e-post/ }));
  await choose('Göteborg');
  await press(get('NEXT'));
};
const skipMunicipality = async () =>
  fireEvent.press(await screen.findByRole('button', { name: get('NEXT') }));
const fillInPerson = async () => {
  await type('Namn', 'Nils Berg');
  await type('Lösenord', 'hemligt');
  await type('Bekräfta lösenordet', 'hemligt');
  await press(get('NEXT'));
};
const fillInWorkplace = async () => {
  await type(COMPANY, 'Nils AB');
  await type(DEPARTMENT, 'Akuten');
};
const fillInAll = async () => {
  await open('nils');
  await skipMunicipality();
  await fillInPerson();
  await fillInWorkplace();
};
const sent = () => session.server.requests('create-from-qm').at(-1)!.body;

test.each([
  ['Namn', 'no municipalities', {}],
  ['Namn', '`null` for its municipalities', { municipality_ids: null }],
  ['Namn', 'an empty list of municipalities', { municipality_ids: [] }],
  [
    'Din e-postadress matchar',
    'a municipality',
    { municipality_ids: '[{"id":1480,"name":"Göteborg"}]' },
  ],
])(
  'begins the registration with the field "%s" if the link has %s',
  async (first, _what, verify_customer) => {
    session.server.respond('/core/verify/', { data: { verify_customer } });
    await open('nils');
    await screen.findByLabelText(new RegExp(`^${first}`));
    expect(screen.getAllByRole('button', { name: get('BACK') })).toHaveLength(1);
  },
);

test("shows an error instead of the registration form if the link's data is damaged", async () => {
  const damaged = { data: { verify_customer: { municipality_ids: '[' } } };
  session.server.respond('/core/verify/', damaged, 1);
  await open('nils');
  expect(await nextMessage()).toBe(get('SOMETHING_WENT_WRONG'));
  await press(get('REFRESH'));
  await screen.findByLabelText(/^Din e-postadress matchar/);
});

test('offers a new registration link and the login if the link was rejected', async () => {
  await render(<CustomerRegistration token="expired" />, session.store);
  expect(await nextMessage()).toBe('The link is no longer valid.');
  await type('Vänligen skriv in din e-postadress', 'karin@example.com');
  expect(await submit(get('NEXT'))).toBe('The email has already been taken.');
  await press(get('LOGIN'));
  expect(app.scenes.at(-1)?.key).toBe('login');
});

test('registers a customer with an organisation and a department that they have typed', async () => {
  await open('nils');
  await chooseMunicipality();
  await fillInPerson();
  await fillInWorkplace();
  expect(await submit(get('SAVE'))).toBe(get('SUCCESS'));
  expect(app.scenes).toEqual([{ key: 'login' }]);
  expect(sent()).toMatchObject({
    company_name: 'Nils AB',
    department_name: 'Akuten',
    municipality_id: 1480,
    customer_data: { company_id: null, department_id: null, country_iso: 'SE' },
  });
  expect(session.server.data.people.at(-1)).toMatchObject({
    email: 'nils@example.com',
    name: 'Nils Berg',
    password: 'hemligt',
  });
  // The scene stays mounted after the registration: it must begin with the first step again.
  await screen.findByLabelText('Vänligen skriv in din e-postadress');
});

describe('suggestions for organisations and departments', () => {
  const chooseSuggestions = async () => {
    session.server.respond('companies-get', {
      data: {
        companies: [
          { id: 20, name: null },
          { id: 21, name: 'Västra vårdgruppen' },
        ],
      },
    });
    await open('nils');
    await chooseMunicipality();
    await fillInPerson();
    await act(() => until(() => session.server.requests('companies-get').length));
    await type(COMPANY, 'VÅRD');
    await fireEvent.press(await screen.findByRole('button', { name: 'Västra vårdgruppen' }));
    await act(() => until(() => session.server.requests('departments-get').length));
    await type(DEPARTMENT, 'major');
    await fireEvent.press(await screen.findByRole('button', { name: 'Vårdcentralen Majorna' }));
  };

  test('keeps the chosen organisation if the user shortens its name or changes capital letters', async () => {
    await chooseSuggestions();
    await type(COMPANY, 'Västra vård');
    expect(field(DEPARTMENT)).toHaveDisplayValue('Vårdcentralen Majorna');
    await type(COMPANY, 'västra VÅRDGRUPPEN ');
    session.server.fail('create-from-qm', 422, { data: { reasons: ['Not today.'] } }, 1);
    expect(await submit(get('SAVE'))).toBe('Not today.');
    expect(sent()).toMatchObject({
      company_name: 'Västra vårdgruppen',
      customer_data: { company_id: 21 },
    });
  });

  test('clears the department when the user types the name of another organisation', async () => {
    await chooseSuggestions();
    await type(COMPANY, 'Västra vårdgruppen i stan');
    expect(field(DEPARTMENT)).toHaveDisplayValue('');
  });
});

test("doesn't open the customer types if the user has gone back while they were loading", async () => {
  await open('nils');
  await chooseMunicipality();
  const release = session.server.hold('customer-types');
  await fillInPerson();
  await press(/^Verksamhetstyp/);
  await pressBack();
  await act(async () => release());
  await press(get('NEXT'));
  await act(() => until(() => session.server.requests('companies-get').length > 1));
  expect(app.scenes).toEqual([{ key: scene }]);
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
  await pressBack();
  await press(get('NEXT'));
  await screen.findByDisplayValue('Stora Nygatan 31, 2 tr');
  await act(() => new Promise((next) => setTimeout(next, 100)));
  expect(field('Stad')).toHaveDisplayValue('Limhamn');
});

describe('after a restart', () => {
  const restart = async () => {
    await screen.unmount();
    app.reset();
    await reopenForm();
    return app.scenes.splice(0);
  };

  test('restores the registration form after a restart, but not its passwords', async () => {
    await open('token-of-nils');
    await chooseMunicipality();
    await fillInPerson();
    await type('Kostnadsställe', '4711');
    const stored = [...mockDevice.storage.values()].join();
    expect(stored).toContain('4711');
    expect(stored).not.toMatch(/hemligt|token-of-nils/);

    expect(await restart()).toEqual([{ key: scene, params: { token: 'token-of-nils' } }]);
    await open('token-of-nils');
    await screen.findByDisplayValue('Nils Berg');
    expect(field('Lösenord')).toHaveDisplayValue('');
    await fillInPerson();
    expect(field('Kostnadsställe')).toHaveDisplayValue('4711');
  });

  test("doesn't reopen the registration after a restart if the user has left it", async () => {
    await open('token-of-nils');
    await chooseMunicipality();
    await fillInPerson();
    for (const _step of [3, 2, 1])
      await fireEvent.press(screen.getAllByRole('button', { name: get('BACK') })[0]);
    await act(() => until(() => !app.scenes.length));
    expect(await restart()).toEqual([]);
  });

  test('reopens only the registration form of the last opened link after a restart', async () => {
    await open('token-of-olle');
    await skipMunicipality();
    await type('Namn', 'Olle');
    await screen.unmount();
    await open('token-of-ida');
    await skipMunicipality();
    expect(field('Namn')).toHaveDisplayValue('');
    expect(await restart()).toEqual([{ key: scene, params: { token: 'token-of-ida' } }]);
  });
});

test("reports a customer's registration as successful when only its response was lost", async () => {
  await fillInAll();
  session.server.dropResponses('create-from-qm', 1);
  expect(await submit(get('SAVE'))).toBe(get('SUCCESS'));
});

test('shows that the registration link has expired, even if the first attempt had no connection', async () => {
  await fillInAll();
  session.server.fail(/./, 0);
  expect(await submit(get('SAVE'))).toBe(get('NETWORK_ERROR'));
  session.server.clearFaults();
  session.server.data.links.delete('nils');
  expect(await submit(get('SAVE'))).toBe('The link is no longer valid.');
});

test('offers the login if an earlier attempt may have created the account, and rejects a changed one', async () => {
  await fillInAll();
  await act(() => session.sendWithLostResponse(/create-from-qm/, () => press(get('SAVE'))));
  await nextMessage();
  session.server.clearFaults();
  screen.getByRole('button', { name: get('LOGIN') });
  await type(DEPARTMENT, 'Röntgen');
  expect(await submit(get('SAVE'))).toContain('taken');
  await press(get('LOGIN'));
  expect(app.scenes.at(-1)?.key).toBe('login');
});

test('opens the sign-in for another account after registration if a colleague is signed in', async () => {
  await session.signIn(101);
  await fillInAll();
  await press(get('SAVE'));
  await act(() => until(() => app.scenes.some(({ key }) => key === 'addAccount')));
});
