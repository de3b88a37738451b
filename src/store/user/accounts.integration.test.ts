import { AccountStore, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { auth } from '../auth';
import { setUpSession, until } from '../testing/session';
import { user } from '.';

const session = setUpSession({ modules: [auth], user: null });
const state = () => session.store.getState().user;
const accounts = async () =>
  (await AccountStore.getAllUsers()).map(({ id, isActive, isLogout }) => [id, isActive, isLogout]);

beforeEach(async () => {
  await session.storeAccount(201);
  session.store.dispatch(auth.actions.onInit());
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  session.store.dispatched.length = 0;
});

const karin = { email: 'karin@example.com', password: 'interpret' };
const waitForMessage = () => until(() => app.scenes.at(-1)?.key === 'notificationModal');

test('keeps the current account when signing in to another one fails', async () => {
  app.scenes.push({ key: 'addAccount' });
  session.store.dispatch(user.actions.addUser({ ...karin, password: 'interprt' }));
  await waitForMessage();
  expect(app.scenes.at(-2)!.key).toBe('addAccount');
  expect(await accounts()).toEqual([[201, true, false]]);
  expect(mockDevice.push).toMatchObject({ userId: '201', enabled: true });
  expect(state()).toMatchObject({ isTranslator: true, userDetails: { id: 201 } });
  expect(session.store.types()).not.toContain('BOOKING_RESET');
});

test("doesn't add an account when its sign-in form is closed before the response arrives", async () => {
  const tokens = async () => (await TokenStore.getAllUserTokens()).map(({ id }) => id);
  const release = session.server.hold(/profile\?include/);
  session.store.dispatch(user.actions.addUser(karin));
  while ((await tokens()).length < 2) await new Promise((resolve) => setTimeout(resolve, 5));
  session.store.dispatch(auth.actions.reset());
  expect(session.store.getState().auth.loading).toBe(false);
  release();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(await tokens()).toEqual([201]);
  expect(await accounts()).toEqual([[201, true, false]]);
  expect(state().userDetails).toMatchObject({ id: 201 });
});

test('returns to the previous account when the device cannot store the new one', async () => {
  jest.spyOn(AccountStore, 'setUserDetails').mockRejectedValueOnce(new Error('The disk is full'));
  session.store.dispatch(user.actions.addUser(karin));
  await waitForMessage();
  expect(await accounts()).toEqual([[201, true, false]]);
  expect(state()).toMatchObject({ isTranslator: true, userDetails: { id: 201 } });
  expect(session.store.types()).toContain('BOOKING_GET_MY_BOOKING');
});

test('stays signed out if the user signs out during an account switch', async () => {
  await session.storeAccount(101);
  await AccountStore.deactivate(101);
  const { login } = AccountStore;
  jest.spyOn(AccountStore, 'login').mockImplementationOnce(async (id) => {
    await login(id);
    session.store.dispatch(auth.actions.onLogout());
  });
  session.store.dispatch(user.actions.activateUser(101));
  await until(() => app.scenes.at(-1)?.key === 'login');
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(await accounts()).toEqual([
    [201, false, false],
    [101, false, true],
  ]);
  expect(session.store.types()).not.toContain('AUTH_ON_INIT');
});

test('shows each of two accounts its own data', async () => {
  app.scenes.push({ key: 'profile' }, { key: 'addAccount' });
  session.store.dispatch(user.actions.addUser(karin));
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  expect(app.scenes.map(({ key }) => key)).toEqual(['todaysDashboard']);
  expect(await accounts()).toEqual([
    [201, false, false],
    [101, true, false],
  ]);
  expect(state()).toMatchObject({ isCustomer: true, userDetails: { name: 'Karin Ekström' } });

  session.store.dispatched.length = 0;
  app.scenes.push({ key: 'thread' });
  session.store.dispatch(user.actions.activateUser(201));
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  expect(await accounts()).toEqual([
    [101, false, false],
    [201, true, false],
  ]);
  expect(state()).toMatchObject({ isTranslator: true, userDetails: { name: 'Samira Haddad' } });
  expect(app.scenes.map(({ key }) => key)).toEqual(['todaysDashboard']);
});

test('asks for the password when the user switches to an account with an expired session', async () => {
  session.store.dispatch(user.actions.addUser(karin));
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  session.server.data.tokens.delete('token-201');
  session.store.dispatch(user.actions.activateUser(201));
  await until(() => app.scenes.at(-1)!.key !== 'todaysDashboard');
  expect(app.scenes.at(-1)).toEqual({ key: 'addAccount', params: { email: 'samira' } });
  expect(await accounts()).toEqual([
    [201, false, false],
    [101, true, false],
  ]);
  expect(state()).toMatchObject({ isSignedIn: true, userDetails: { id: 101 }, loading: false });
});
