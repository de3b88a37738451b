import { throwIfError } from '@/core/http/serviceError';
import { AccountStore, BookingCache, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { user as userModule } from '.';
import type { Tenant } from './records';
import { message, run, session, user } from './testing/userSession';

const { actions } = userModule;

const currentId = async () => throwIfError(await AccountStore.getUserDetails())?.id;
const flagsOf = async (id: number) => {
  const { isActive, isLogout } = throwIfError(await AccountStore.getUserById(id));
  return { isActive, isLogout };
};

const INACTIVE = { isActive: false, isLogout: false };
/** Mikkel (102) has an account on the device, but Samira (201) is the current user. */
const addInactiveMikkel = async () => {
  await session.storeAccount(102);
  await AccountStore.deactivate(102);
  await AccountStore.login(201);
};

const sweden = { id: 1, name: 'Vantorel Sweden', locale: 'sv', default_to_language_id: 72 };
const denmark = { ...sweden, id: 2, name: 'Vantorel Denmark', locale: 'da' };
const CLEARED = ['BOOKING_RESET', 'CALENDAR_RESET', 'BLOG_RESET'];

test('switches to another account without showing data of the previous account', async () => {
  await addInactiveMikkel();
  new BookingCache().setMyBooking({ id: 201, data: '[]' });
  session.store.dispatch({
    type: 'USER_SET_PAYROLL',
    payload: { data: { payrolls: [{ id: 1 }] } },
  });
  session.store.dispatch({ type: 'USER_SET_INBOX', payload: [{ id: 1 }] });
  session.store.dispatched.length = 0;

  await run(actions.activateUser(102));
  expect([await currentId(), await flagsOf(201)]).toEqual([102, INACTIVE]);
  expect(await new BookingCache().getMyBooking()).toEqual([]);
  expect(mockDevice.push).toMatchObject({ userId: '102', enabled: true });
  expect(user()).toMatchObject({ userDetails: { id: 102 }, payrolls: {}, inbox: [] });
  const otherTypes = session.store.types().filter((type) => !type.startsWith('USER_'));
  expect(otherTypes).toEqual([
    'ACCOUNT_LEFT',
    'BOOKING_RESET',
    'CALENDAR_RESET',
    'BLOG_RESET',
    'GET_FEEDBACKS',
    'AUTH_ON_INIT',
    'GET_NOTIFICATIONS',
  ]);
});

test('makes only the last account current when the user switches accounts twice', async () => {
  await addInactiveMikkel();
  await session.storeAccount(202);
  await AccountStore.deactivate(202);
  session.store.dispatch(actions.activateUser(102));
  await session.store.waitForAction('AUTH_ON_INIT');
  await run(actions.activateUser(202));
  expect(await currentId()).toBe(202);
  expect([await flagsOf(102), await flagsOf(201)]).toEqual([INACTIVE, INACTIVE]);
});

test("clears the previous account's data when a switch is interrupted and repeated", async () => {
  await addInactiveMikkel();
  const { deactivate } = AccountStore;
  jest.spyOn(AccountStore, 'deactivate').mockImplementationOnce(async (id) => {
    await deactivate(id);
    session.store.dispatch(actions.activateUser(102));
  });
  session.store.dispatched.length = 0;
  session.store.dispatch(actions.activateUser(102));
  await session.store.waitForAction('AUTH_ON_INIT');
  expect(session.store.types()).toEqual(expect.arrayContaining(['BOOKING_RESET', 'USER_LOGOUT']));
  expect(await currentId()).toBe(102);
});

test('asks for the password of an account that was signed out', async () => {
  await AccountStore.setUserDetails({ id: 7, username: '', email: 'karin@example.com' });
  await AccountStore.logout(7);
  await run(actions.activateUser(7));
  await run(actions.activateUser(8));
  expect(app.scenes).toEqual([{ key: 'addAccount', params: { email: 'karin@example.com' } }]);
  expect(await currentId()).toBe(201);
});

test('deletes the token of a removed account, after signing out if it is the current one', async () => {
  await addInactiveMikkel();
  session.store.dispatch(actions.removeUser(102));
  await session.store.waitForAction('USER_SET_ALL_USERS');
  expect(user().users.map(({ id }) => id)).toEqual([201]);
  expect(session.store.types()).not.toContain('AUTH_ON_LOGOUT');
  session.store.dispatch(actions.removeUser(201));
  await session.store.waitForAction('AUTH_ON_LOGOUT');
  expect(await currentId()).toBe(201);
  session.store.dispatched.length = 0;
  session.store.dispatch(actions.logout());
  await session.store.waitForAction('USER_SET_ALL_USERS');
  expect(await TokenStore.getAllUserTokens()).toEqual([]);
  expect(message()).toBeUndefined();
});

test.each<[string, string, Tenant | undefined, Tenant, { cleared: boolean; loaded: boolean }]>([
  ['keeps', 'signs in to the only tenant', undefined, denmark, { cleared: false, loaded: false }],
  [
    'keeps',
    'restarts the app in the stored tenant',
    denmark,
    denmark,
    { cleared: false, loaded: false },
  ],
  [
    'keeps',
    'chooses the same tenant again',
    denmark,
    { ...denmark, userSelected: true },
    { cleared: false, loaded: false },
  ],
  [
    'keeps',
    'chooses the same tenant, stored with its id as text',
    { ...denmark, id: '2' as never },
    { ...denmark, userSelected: true },
    { cleared: false, loaded: false },
  ],
  [
    'reloads',
    'chooses another tenant',
    sweden,
    { ...denmark, userSelected: true },
    { cleared: true, loaded: true },
  ],
  [
    'reloads',
    'chooses a tenant for the first time',
    undefined,
    { ...denmark, userSelected: true },
    { cleared: true, loaded: true },
  ],
])(
  '%s the lists of bookings when the user %s',
  async (_what, _which, storedTenant, tenant, { cleared, loaded }) => {
    if (storedTenant) await AccountStore.setUserTenant(storedTenant, 201);
    session.store.dispatched.length = 0;
    // The device may have stored the tenant's id as text: the app must convert it to a number.
    const payload = Object.freeze({ ...tenant, id: String(tenant.id) });
    session.store.dispatch({ type: 'USER_ON_SELECT_TENANT', payload });
    await session.store.waitForAction(loaded ? 'SOCKETIO_INIT' : 'USER_SET_PREFERRED_LANGUAGE');

    expect(user().tenant).toMatchObject({ id: 2, name: 'Vantorel Denmark' });
    expect(await AccountStore.getUserTenant()).toMatchObject({ id: 2, user_id: 201 });
    const types = session.store.types();
    expect(types.slice(1, 4).join() === CLEARED.join()).toBe(cleared);
    expect(types.includes('BOOKING_GET_MY_BOOKING')).toBe(loaded);
  },
);

test("selects a tenant even if the stored language can't be read", async () => {
  mockDevice.storage.set('@VANTOREL:USER_LANGUAGE', '"da"');
  mockDevice.storage.set('@VANTOREL:USER_LANGUAGE_CHOICE', '{');
  session.store.dispatch({ type: 'USER_ON_SELECT_TENANT', payload: denmark });
  await session.store.waitForAction('USER_SET_PREFERRED_LANGUAGE');
  expect(user()).toMatchObject({ tenant: { id: 2 }, language: 'da' });
});
