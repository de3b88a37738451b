/*
 * Runs account switching on one phone against a real store built from the auth and user modules.
 * One session serves the whole file, while each test gets a reset session, a new store and account
 * 201 signed in. The tests then dispatch user actions, wait for their effects, and compare stored
 * accounts with the user state.
 */
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { phone } from '@/platform/testing/phone';
import { module as auth } from '../../auth';
import { openStore, startSession, until } from '../../testing/signedIn';
import { module as user } from '..';

const openApp = () => openStore(auth, user);

let session: Awaited<ReturnType<typeof startSession>>;
let store: ReturnType<typeof openApp>;
/**
 * Reads through `store` at call time, since `beforeEach` replaces it.
 */
const state = () => store.getState().user;
const accounts = async () =>
  (await AccountStore.getAllUsers()).map(({ id, isActive, isLogout }) => [id, isActive, isLogout]);

beforeAll(async () => {
  session = await startSession();
});
afterAll(() => session.agency.stop());

beforeEach(async () => {
  session.reset();
  store = openApp();
  await session.signIn(201);
  store.dispatch(auth.actions.onInit());
  await store.hears('BOOKING_GET_LAST_SESSION');
  // Empties the log after start-up, whose BOOKING_GET_LAST_SESSION is the same type the second
  // test waits for.
  store.heard.length = 0;
});

test('a mistyped password gives the phone back to the account that made room', async () => {
  store.dispatch(user.actions.addUser({ email: 'karin@example.com', password: 'interprt' }));
  // The failed sign-in ends in a modal, so its scene key marks when to assert; `?.` covers an
  // empty scene list.
  await until(() => app.scenes.at(-1)?.key === 'notificationModal');
  expect(await accounts()).toEqual([[201, true, false]]);
  expect(phone.push).toMatchObject({ userId: '201', enabled: true });
  expect(state()).toMatchObject({ isTranslator: true, userDetails: { id: 201 } });
  // Order and extra actions are ignored here.
  expect(store.types()).toEqual(
    expect.arrayContaining(['BOOKING_RESET', 'BOOKING_GET_MY_BOOKING', 'SOCKETIO_INIT']),
  );
});

test('two people share a phone, and each finds their own', async () => {
  store.dispatch(user.actions.addUser({ email: 'karin@example.com', password: 'interpret' }));
  await store.hears('BOOKING_GET_LAST_SESSION');
  expect(await accounts()).toEqual([
    [201, false, false],
    [101, true, false],
  ]);
  expect(state()).toMatchObject({ isCustomer: true, userDetails: { name: 'Karin Ekström' } });

  store.heard.length = 0;
  store.dispatch(user.actions.activateUser(201));
  await store.hears('BOOKING_GET_LAST_SESSION');
  // Order counts: 201 moves from first to last once activated, and 101 stays stored but inactive.
  expect(await accounts()).toEqual([
    [101, false, false],
    [201, true, false],
  ]);
  expect(state()).toMatchObject({ isTranslator: true, userDetails: { name: 'Samira Haddad' } });
  expect(app.scenes.at(-1)!.key).toBe('todaysDashboard');
});
