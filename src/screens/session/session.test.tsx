import { act, fireEvent, screen } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { render } from '@/components/testing/render';
import type { Action } from '@/core/appStore';
import { Config } from '@/core/config';
import { isEmailAddress } from '@/core/emailAddress';
import { AccountStore } from '@/core/storage';
import { get } from '@/i18n';
import { loginTexts } from '@/i18n/loginTexts';
import { texts } from '@/i18n/texts';
import { store } from '@/store';
import * as browser from '@/platform/browser';
import * as links from '@/platform/links';
import { AddAccount } from './AddAccount';
import { ForgotPassword, ResetPassword } from './passwords';
import { Login, openRecruitment } from './Login';
import { checkStoredSession } from './storedSession';
import { Tenants } from './Tenants';

const dispatch = store.dispatch;
/** The actions that the screens dispatched. Only those that set state directly are carried out. */
let dispatched: Action[];
const types = () => dispatched.map(({ type }) => type);

const email = () => screen.getByLabelText('Username / Email');
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

/** Waits until the list no longer ignores a double tap. */
const openAccounts = async () => {
  await press('Username / Email');
  await press(/Karin/);
  await doubleTapEnds();
};
const doubleTapEnds = () => act(() => jest.advanceTimersByTime(400));

const accounts = [
  { id: 1, name: 'Karin', type: '2', username: '', email: 'karin@example.com' },
  { id: 2, name: 'Samira', type: '3', username: 'samira', email: 'samira@example.com' },
];

beforeEach(async () => {
  // Screens load notifications after a second, when the tests are already over.
  jest.useFakeTimers();
  dispatched = [];
  jest.spyOn(store, 'dispatch').mockImplementation(((action: Action) => {
    dispatched.push(action);
    return action.type.startsWith('USER_SET') ? dispatch(action) : action;
  }) as never);
  await act(() => {
    dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
    dispatch({ type: 'USER_SET_ALL_USERS', payload: [] });
  });
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

test('Login starts the app, and submits only if both fields are filled in', async () => {
  await render(<Login />);
  expect(types()).toEqual([
    'USER_GET_ALL_USERS',
    'USER_GET_PREFERRED_LANGUAGE',
    'APP_ON_INIT',
    'AUTH_ON_INIT',
  ]);
  dispatched = [];

  await fireEvent.changeText(email(), 'karin ');
  await press('Log in');
  expect(types()).toEqual([]);
  // Old accounts can have passwords of any length.
  await fireEvent.changeText(screen.getByLabelText('Password'), '1');
  await fireEvent(screen.getByLabelText('Password'), 'submitEditing');
  expect(dispatched[0]).toEqual({
    type: 'AUTH_ON_LOGIN',
    payload: { email: 'karin', password: '1', user_agent: 'iOS Device' },
  });
  expect(types()).toEqual(['AUTH_ON_LOGIN', 'USER_SET_PREFERRED_LANGUAGE']);
  // The form keeps the password, so that the user can correct it after a failure.
  expect(screen.getByLabelText('Password')).toHaveDisplayValue('1');
});

test('Login hides the form while a stored session is restored, for at most two seconds', async () => {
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

test('Login fills in the user name of a chosen account', async () => {
  await act(() => dispatch({ type: 'USER_SET_ALL_USERS', payload: accounts }));
  await render(<Login />);
  await openAccounts();
  await press('Samira, Interpreter');
  expect(email()).toHaveDisplayValue('samira');
  expect(screen.queryByText('Karin')).toBeNull();

  // Accounts without a user name sign in with their e-mail address.
  await fireEvent.changeText(email(), '');
  await doubleTapEnds();
  await press('Karin, Customer');
  expect(email()).toHaveDisplayValue('karin@example.com');
});

test('the first web bundle contains all texts of the login screen, in every language', async () => {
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

test('Login removes an account from the device only after a confirmation', async () => {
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

test('AddAccount signs in as the requested user', async () => {
  await act(() => dispatch({ type: 'USER_SET_ALL_USERS', payload: accounts }));
  await render(<AddAccount email="samira" />);
  await fireEvent.changeText(screen.getByLabelText('Password'), 'interpret');
  await press('Log in');
  expect(dispatched).toContainEqual({
    type: 'USER_ADD_USER',
    payload: { email: 'samira', password: 'interpret' },
  });
  expect(types()).not.toContain('AUTH_ON_INIT');
  await screen.unmount();
  expect(types().at(-1)).toBe('AUTH_RESET_STATES');
});

test.each([
  ['karin@example.com', true],
  ['k.e+x@mail.example.co', true],
  ['karin@example', false],
  ['karin@example.', false],
  ['karin@.com', false],
  ['karin example.com', false],
  ['a@b@example.com', false],
])('isEmailAddress(%s) is %s', (text, isValid) => expect(isEmailAddress(text)).toBe(isValid));

test('ForgotPassword submits only a valid e-mail address', async () => {
  await render(<ForgotPassword />);
  await fireEvent.changeText(screen.getByLabelText('Email'), 'karin@example');
  await press(get('SUBMIT_FORGOT_PASSWORD'));
  expect(types()).toEqual([]);
  await fireEvent.changeText(screen.getByLabelText('Email'), 'karin@example.com ');
  await press(get('SUBMIT_FORGOT_PASSWORD'));
  expect(dispatched).toEqual([{ type: 'AUTH_FORGOT_PASSWORD', email: 'karin@example.com' }]);
});

test('ResetPassword rejects two different passwords, and keeps them in the form', async () => {
  const { callParams } = mockNavigator('resetpassword');
  await render(<ResetPassword token="abc" />);
  await fireEvent.changeText(screen.getByLabelText('Email'), 'karin@example.com ');
  await fireEvent.changeText(screen.getByLabelText('Password'), 'Secret');
  await fireEvent.changeText(screen.getByLabelText('Confirm password'), 'secret');
  await press('Reset password');
  expect(callParams).toEqual([
    expect.objectContaining({
      notificationType: 'warning',
      label: get('ERROR_PASSWORD_CONFIRMATION'),
    }),
  ]);
  expect(types()).toEqual([]);

  await fireEvent.changeText(screen.getByLabelText('Confirm password'), 'Secret');
  await press('Reset password');
  const payload = {
    email: 'karin@example.com',
    token: 'abc',
    password: 'Secret',
    password_confirmation: 'Secret',
  };
  expect(dispatched).toEqual([{ type: 'AUTH_RESET_PASSWORD', payload }]);

  // A link works only once: a second request would fail, although the password was set.
  await act(() => dispatch({ type: 'AUTH_SET_LOADING', value: true }));
  await fireEvent(screen.getByLabelText('Confirm password'), 'submitEditing');
  await act(() => dispatch({ type: 'AUTH_RESET_STATES' }));
  expect(dispatched).toHaveLength(1);
});

test('openRecruitment shows the error if no browser can be opened', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  jest.spyOn(browser, 'openBrowser').mockRejectedValue(new Error('No view'));
  jest.spyOn(links, 'openLink').mockRejectedValue(new Error('No browser'));
  await openRecruitment();
  expect(alert.mock.lastCall![1]).toBe('No browser');
});

test("Tenants marks the chosen tenant as the user's choice", async () => {
  const { calls: scenes } = mockNavigator('tenants');
  const tenants = ['Sverige', 'Norge', 'Danmark'].map((name, index) => ({ id: index + 1, name }));
  await act(() => {
    dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id: 1 } });
    dispatch({ type: 'USER_SET_TENANTS', payload: tenants });
  });
  await render(<Tenants />);
  // Rows need a fixed height, or native ScrollViews can't scroll to the third.
  const row = screen.getByRole('button', { name: 'Norge' }).parent!;
  const list = row.parent!.parent!;
  await fireEvent(list, 'layout', { nativeEvent: { layout: { height: 400 } } });
  expect(row).toHaveStyle({ minHeight: 160 });
  await press('Norge');
  expect(dispatched).toContainEqual({
    type: 'USER_ON_SELECT_TENANT',
    payload: { id: 2, name: 'Norge', userSelected: true },
  });
  expect(scenes).toEqual(['reset todaysDashboard']);
});
