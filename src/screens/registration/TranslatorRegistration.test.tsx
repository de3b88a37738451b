import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '@/store/testing/session';
import {
  addressField,
  choose,
  press,
  setUpRegistration,
  submit,
  type,
} from './testing/registrationSession';
import { TranslatorRegistration } from './TranslatorRegistration';

const session = setUpRegistration();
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
    screen.getByRole('button', { name: shown });
  }
  await press('L4');
  expect(app.scenes.at(-1)!.params).toMatchObject({
    choices: { car: 'Bil' },
    initialChoices: [],
    pickerType: 'single',
  });
});

test("offers a retry if the questions of the registration form can't be loaded", async () => {
  session.server.fail('candidate-fields', 500, {}, 1);
  await open();
  await fireEvent.press(await screen.findByRole('button', { name: get('REFRESH') }));
  await screen.findByLabelText('E-post');
  await type('E-post', 'leyla@example');
  await press(get('SUBMIT'));
  screen.getByText(get('INVALID_EMAIL_ADDRESS'));
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(4);
});

test('empties the registration form if only the response to the application was lost', async () => {
  await open();
  await screen.findByLabelText('E-post');
  await type('Namn', 'Leyla Demir');
  await type('E-post', 'leyla@example.com');
  await type('Lösenord', 'hemligt');
  await type('Bekräfta lösenordet', 'hemligt');
  await press(/^Språk/);
  await choose('Arabiska');
  await fireEvent.changeText(addressField(), 'Stora Nygatan');
  await fireEvent.press(await screen.findByText(/^Stora Nygatan 31/));
  await act(() => until(() => session.server.requests('geocode').length));
  await act(() => new Promise((next) => setTimeout(next, 100)));
  const address = 'Storgatan 1, 211 37 Malmö';
  await fireEvent.changeText(addressField(), address);

  session.server.dropResponses('POST /recruitment', 1);
  session.server.fail('oauth/token', 0, {}, 1);
  expect(await submit(get('SUBMIT'))).toBe(get('NETWORK_ERROR'));
  expect(await submit(get('SUBMIT'))).toBe(get('SUCCESS_REGISTRATION'));
  // The coordinates belonged to the previous address: they must not be sent.
  const { body } = session.server.requests('POST /recruitment').at(-1)!;
  expect(body).toHaveProperty('address', { address, city: '' });
  await screen.findByLabelText('E-post');
  expect(addressField()).toHaveDisplayValue('');
});
