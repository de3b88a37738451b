import { act, fireEvent, screen } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { AccountStore } from '@/core/storage';
import { loginTexts } from '@/i18n/loginTexts';
import { texts } from '@/i18n/texts';
import * as browser from '@/platform/browser';
import * as links from '@/platform/links';
import { Login, openRecruitment } from './Login';
import { checkStoredSession } from './storedSession';
import { dispatch, recordActions } from './testing/recordActions';

const dispatched = recordActions();
const types = () => dispatched.map(({ type }) => type);

const email = () => screen.getByLabelText('Username / Email');
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

/**
 * Opens the list of accounts. The first press on "Karin" has no effect: a new list ignores presses
 * for a moment, as they may belong to a double tap.
 */
const openAccounts = async () => {
  await press('Switch user');
  await press(/Karin/);
  await doubleTapEnds();
};
const doubleTapEnds = () => act(() => jest.advanceTimersByTime(400));

const accounts = [
  { id: 1, name: 'Karin', type: '2', username: '', email: 'karin@example.com' },
  { id: 2, name: 'Samira', type: '3', username: 'samira', email: 'samira@example.com' },
];

test('loads the accounts, the language and the app settings when the login opens', async () => {
  await render(<Login />);
  expect(types()).toEqual([
    'USER_GET_ALL_USERS',
    'USER_GET_PREFERRED_LANGUAGE',
    'APP_ON_INIT',
    'AUTH_ON_INIT',
  ]);
});

test('signs in only if both fields of the login are filled in', async () => {
  await render(<Login />);
  dispatched.length = 0;
  await fireEvent.changeText(email(), 'karin ');
  await press('Log in');
  expect(types()).toEqual([]);
  // Accept a very short password: old accounts can have one.
  await fireEvent.changeText(screen.getByLabelText('Password'), '1');
  await fireEvent(screen.getByLabelText('Password'), 'submitEditing');
  expect(dispatched[0]).toEqual({
    type: 'AUTH_ON_LOGIN',
    payload: { email: 'karin', password: '1', user_agent: 'iOS Device' },
  });
  expect(types()).toEqual(['AUTH_ON_LOGIN', 'USER_SET_PREFERRED_LANGUAGE']);
  expect(screen.getByLabelText('Password')).toHaveDisplayValue('1');
});

test('hides the login form for at most two seconds while a stored session is restored', async () => {
  await AccountStore.setUserDetails(accounts[0]);
  await checkStoredSession();
  await AccountStore.clearUser();
  const form = () => screen.queryByLabelText('Password');

  await render(<Login />);
  expect(types()).toContain('AUTH_ON_INIT');
  expect(form()).toBeNull();
  await act(() => jest.advanceTimersByTime(2000));
  expect(form()).toBeTruthy();

  await screen.unmount();
  await render(<Login />);
  expect(form()).toBeTruthy();
});

test('fills the login form with the user name of a chosen account, or its e-mail address', async () => {
  await act(() => dispatch({ type: 'USER_SET_ALL_USERS', payload: accounts }));
  await render(<Login />);
  await openAccounts();
  await press('Samira, Interpreter');
  expect(email()).toHaveDisplayValue('samira');
  expect(screen.queryByText('Karin')).toBeNull();

  await fireEvent.changeText(email(), '');
  await doubleTapEnds();
  await press('Karin, Customer');
  expect(email()).toHaveDisplayValue('karin@example.com');
});

test('shows the login with texts of the first web bundle only, in every language', async () => {
  const lookUp = jest.spyOn(texts, 'lookUp');
  await act(() => dispatch({ type: 'USER_SET_ALL_USERS', payload: accounts }));
  await render(<Login />);
  await openAccounts();
  await press(/^Select language/);
  const keys = new Set(lookUp.mock.calls.map(([key]) => key));
  expect(keys.size).toBeGreaterThan(10);
  for (const table of Object.values(loginTexts(Config)))
    expect(Object.keys(table)).toEqual(expect.arrayContaining([...keys]));
});

test('removes an account from the device only after a confirmation', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const answerAlert = (text: string) =>
    act(() => alert.mock.lastCall![2]!.find((button) => button.text === text)!.onPress?.());
  await act(() => dispatch({ type: 'USER_SET_ALL_USERS', payload: accounts }));
  await render(<Login />);
  await openAccounts();
  await press('Remove account');
  await press(/^Remove account, Samira/);
  await answerAlert('No');
  expect(types()).not.toContain('USER_REMOVE_USER');

  await press(/^Remove account, Samira/);
  await answerAlert('Yes');
  expect(dispatched).toContainEqual({ type: 'USER_REMOVE_USER', payload: 2 });
  await press('Samira, Interpreter');
  expect(email()).toHaveDisplayValue('samira');
});

test('shows the error if no browser can open the recruitment page', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  jest.spyOn(browser, 'openBrowser').mockRejectedValue(new Error('No view'));
  jest.spyOn(links, 'openLink').mockRejectedValue(new Error('No browser'));
  await openRecruitment();
  expect(alert.mock.lastCall![1]).toBe('No browser');
});
