/*
 * Tests the stored accounts through the public methods: who is current, what a sign-out keeps, and
 * whose tenants are returned. An account becomes current by `setUserDetails` or `login`, and the
 * getters for type and tenants depend on it. The tests write to the same mock storage, so it is
 * emptied before each one.
 */
import { mockDevice } from '@/platform/testing/mockDevice';
import { Config } from '../config';
import { hasFields } from '../hasFields';
import { AccountStore } from './accountStore';

const anna = { id: 1, type: '2', name: 'Anna' };
const bo = { id: 2, type: 3, name: 'Bo' };

/**
 * Reduces each account to its id, `isActive` and `isLogout`, in stored order.
 */
const states = async () =>
  (await AccountStore.getAllUsers()).map(({ id, isActive, isLogout }) => [id, isActive, isLogout]);

beforeEach(() => {
  mockDevice.storage.clear();
  // A 'false' left over from another test would make `logout` remove all accounts.
  delete Config.MULTI_USER;
});

test('stores which accounts are signed in, and which one is active', async () => {
  await AccountStore.setUserDetails(anna);
  await AccountStore.deactivate(1);
  await AccountStore.setUserDetails(bo);
  expect(await states()).toEqual([
    [1, false, false],
    [2, true, false],
  ]);
  expect(await AccountStore.getUserDetails()).toMatchObject(bo);
  expect(await AccountStore.getUserType()).toBe(3);

  await AccountStore.deactivate(2);
  await AccountStore.login(1);
  expect(await AccountStore.getUserDetails()).toMatchObject(anna);
  // The type was stored as '2' and is returned as a number.
  expect(await AccountStore.getUserType()).toBe(2);

  await AccountStore.logout(1);
  // No account has the id 3, so this changes nothing.
  await AccountStore.login(3);
  // A changed entry moves to the end of the list: `login(1)` put account 1 behind account 2.
  expect(await states()).toEqual([
    [2, false, false],
    [1, false, true],
  ]);
  expect(await AccountStore.getUserDetails()).toBeNull();
  expect(await AccountStore.getUserType()).toBe(false);

  await AccountStore.removeUser(2);
  expect(await states()).toEqual([[1, false, true]]);
});

test('keeps only the name and login of a signed-out account', async () => {
  const login = { ...anna, username: 'anna', email: 'anna@example.com' };
  await AccountStore.setUserDetails({ ...login, dob: '1988-02-03', translator_data: { id: 1 } });
  await AccountStore.logout(1);
  expect(await AccountStore.getAllUsers()).toEqual([{ ...login, isActive: false, isLogout: true }]);
});

test('removes all accounts on sign-out if the brand allows only one', async () => {
  Config.MULTI_USER = 'false';
  await AccountStore.setUserDetails(anna);
  await AccountStore.setUserTenants([{ id: 7 }], 1);
  await AccountStore.logout(1);
  expect(await AccountStore.getAllUsers()).toEqual([]);
  await AccountStore.setUserDetails(anna);
  // The list of tenants is stored under its own key and by user id, so it outlives the account.
  expect(await AccountStore.getUserTenants()).toEqual([{ id: 7 }]);
});

test('ignores a profile that arrives after the sign-out', async () => {
  await AccountStore.setUserDetails(anna);
  await AccountStore.refreshUserDetails({ ...anna, name: 'Anna Ek' });
  expect(await AccountStore.getUserDetails()).toMatchObject({ name: 'Anna Ek', isActive: true });

  // The user signs out while the profile is being stored.
  await Promise.all([AccountStore.logout(1), AccountStore.refreshUserDetails(anna)]);
  // Nobody is current after the sign-out, so this profile isn't added either.
  await AccountStore.refreshUserDetails(bo);
  expect(await states()).toEqual([[1, false, true]]);
});

test('stores the tenants of each account separately', async () => {
  expect(await AccountStore.getUserTenant()).toBeNull();
  await Promise.all([
    AccountStore.setUserTenants([], 1),
    AccountStore.setUserTenants([{ id: 8 }], 2),
    AccountStore.setUserTenant({ id: 7, name: 'Region' }, 1),
  ]);
  // A tenant is stored, but no account is current to pick it by.
  expect(hasFields(await AccountStore.getUserTenant())).toBe(false);
  await AccountStore.setUserDetails(anna);
  expect(await AccountStore.getUserTenants()).toEqual([]);
  expect(await AccountStore.getUserTenant()).toEqual({ id: 7, name: 'Region', user_id: 1 });
  await AccountStore.logout(1);
  await AccountStore.setUserDetails(bo);
  expect(await AccountStore.getUserTenants()).toEqual([{ id: 8 }]);
  // Tenant 7 belongs to account 1, and account 2 has stored only a list of tenants.
  expect(await AccountStore.getUserTenant()).toBeNull();
  await AccountStore.setUserTenants(null as never, 2);
  expect(await AccountStore.getUserTenants()).toBeNull();
});

test('returns empty values for unknown users and missing settings', async () => {
  await AccountStore.setUserDetails(anna);
  // The id is stored as a number, and the string '1' doesn't match it.
  expect(await AccountStore.getUserById('1')).toEqual({});
  expect(hasFields(await AccountStore.getUserTenants())).toBe(false);
  expect(await AccountStore.getUserLanguage()).toEqual([]);
  await AccountStore.setUserLanguage('nor');
  expect(await AccountStore.getUserLanguage()).toBe('nor');
});

test("throws an error when the device's storage can't save the account", async () => {
  // `setUserDetails` has to pass a failed write on; otherwise a sign-in would seem to be stored.
  const write = jest.spyOn(mockDevice.storage, 'set').mockImplementation(() => {
    throw new Error('disk full');
  });
  await expect(AccountStore.setUserDetails(anna)).rejects.toThrow('disk full');
  write.mockRestore();
  expect(await AccountStore.getUserDetails()).toBeNull();
});
