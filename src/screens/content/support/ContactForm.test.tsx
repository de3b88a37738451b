/*
 * Drives the contact form as a user would and checks the texts shown, the bodies posted to the
 * server and the scenes opened. The helpers find buttons and inputs by translation key, so the
 * tests don't depend on the wording of a language. Choosing a topic happens in another scene,
 * which is simulated by popping that scene and calling its `onFinish`. Afterwards `app.scenes` is
 * empty again, and a later wait on its length sees just the scene that sending opens.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { Keyboard } from 'react-native';
import { hasUnsentInput } from '@/components';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { ContactForm } from './ContactForm';

/**
 * Ids for `session.signIn`: the last test uses the first as a customer and the second as an
 * interpreter.
 */
const [KARIN, SAMIRA] = [101, 201];
const session = setUpSession();
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
const type = (key: TextKey, text: string) =>
  fireEvent.changeText(screen.getByLabelText(get(key)), text);
const sent = () => session.requests('POST /api/v3/core/contacts').map(({ body }) => body);

// `Config` is one shared object, and the last test sets its `CONTACT_FORM` to undefined, so the
// values are written again before each test.
beforeEach(() => {
  Object.assign(Config, {
    CONTACT_FORM: 'true',
    CUSTOMER_CONTACT: '031-1',
    TRANSLATOR_CONTACT: '031-2',
  });
});

const missingFields = () => screen.queryAllByText(get('STILL_MISSING')).length;

/**
 * Works while the general topic is selected, because the button is found by that topic's name. The
 * general topic is first in the list and preselected; finance is at index 2.
 */
const chooseFinance = async () => {
  await press('CUSTOMER_INTERPRETER_MATTER');
  const { choices, initialChoices, onFinish } = app.scenes.pop()!.params!;
  expect(initialChoices).toEqual([choices[0]]);
  await act(() => onFinish([choices[2]]));
};
const writeAboutPay = async () => {
  await type('SUBJECT', 'My pay');
  await type('MESSAGE', 'It is late');
};

test('marks missing fields instead of sending the inquiry', async () => {
  await render(<ContactForm />, session.store);
  await type('SUBJECT', 'My pay');
  // Spaces count as missing because the form trims the text. The subject is filled in, so exactly
  // one field is marked and nothing is posted.
  await type('MESSAGE', '  ');
  await press('SEND');
  expect([missingFields(), sent()]).toEqual([1, []]);
  await type('MESSAGE', 'It is late');
  expect(missingFields()).toBe(0);
});

test('sends the inquiry to the mailbox of its topic, and empties the form', async () => {
  await render(<ContactForm />, session.store);
  await chooseFinance();
  await writeAboutPay();
  await press('SEND');
  await waitUntil(() => app.scenes.length);
  expect(sent()).toEqual([
    {
      name: 'Samira Haddad',
      email: 'samira@example.com',
      subject: 'My pay',
      message: 'It is late',
      recipients: expect.stringMatching(/^finance@/),
    },
  ]);
  expect(screen.getByLabelText(get('SUBJECT')).props.value).toBe('');
  expect(hasUnsentInput()).toBe(false);
});

test('closes the open keyboard instead of sending when the user presses "Send"', async () => {
  await render(<ContactForm />, session.store);
  await writeAboutPay();
  // Just the next call of `isVisible` reports an open keyboard, which is the one that `submit`
  // makes first.
  const isVisible = jest.spyOn(Keyboard, 'isVisible').mockReturnValueOnce(true);
  const dismiss = jest.spyOn(Keyboard, 'dismiss');
  await press('SEND');
  isVisible.mockRestore();
  expect(dismiss).toHaveBeenCalled();
  expect(session.store.types()).not.toContain('CONTACTS_SEND_INQUIRY');
});

test('resets the topic of an inquiry when the language changes', async () => {
  await render(<ContactForm />, session.store);
  await chooseFinance();
  // `getByText` throws if nothing matches, so this line is a check without `expect`.
  screen.getByText(new RegExp(get('FINANCE_ISSUES')));
  await act(() =>
    session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'some other' }),
  );
  screen.getByText(new RegExp(get('CUSTOMER_INTERPRETER_MATTER')));
});

test('keeps the topic of an unsent inquiry when the form is opened again', async () => {
  await render(<ContactForm />, session.store);
  await writeAboutPay();
  await chooseFinance();
  // The new `key` makes React discard the form and mount a fresh one, so the text and topic can
  // only come from the kept draft.
  await screen.rerender(<ContactForm key="reopened" />);
  await press('SEND');
  await waitUntil(() => sent().length);
  expect(sent()).toMatchObject([{ recipients: expect.stringMatching(/^finance@/) }]);
});

test('keeps the contact form open with its text until the inquiry has been sent', async () => {
  app.scenes.push({ key: 'dashboard' }, { key: 'contactForm' });
  await render(<ContactForm />, session.store);
  await writeAboutPay();
  // Holding the answer leaves the inquiry in progress while "Back" is pressed. The two scenes must
  // still be there; after `release()`, the failure adds a third.
  const release = session.server.hold('/core/contacts');
  session.server.fail('/core/contacts', 500, {}, 1);
  await press('SEND');
  await press('BACK');
  expect(app.scenes).toHaveLength(2);
  release();
  await waitUntil(() => app.scenes.length === 3);
  expect(screen.getByLabelText(get('MESSAGE')).props.value).toBe('It is late');
});

test.each([
  ['customers', KARIN, 'CUSTOMER_SUPPORT', '031-1'],
  ['interpreters', SAMIRA, 'TRANSLATOR_CONTACT', '031-2'],
])(
  'shows %s an address and a phone number if the brand has no contact form',
  async (_, id, label, number) => {
    // Without the form, the address tab comes first and two of the three tabs remain.
    Config.CONTACT_FORM = undefined;
    await session.signIn(id);
    await render(<ContactForm />, session.store);
    expect(screen.getAllByRole('tab')).toHaveLength(2);
    expect(screen.getByText(`${get(label)}:`)).toBeTruthy();
    expect(screen.getByText(number)).toBeTruthy();
  },
);
