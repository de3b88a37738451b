/*
 * Checks TokenStore together with AccountStore, which determines whose token `getUserToken`
 * returns. The list of records is in the plain storage, and the access and refresh tokens are in
 * the secure storage under a key for each id. Both are emptied before each test.
 */
import { mockDevice } from '@/platform/testing/mockDevice';
import { AccountStore } from './accountStore';
import { TokenStore } from './tokenStore';

const token = (id: number) => ({
  id,
  token_type: 'Bearer',
  access_token: `access-${id}`,
  refresh_token: `refresh-${id}`,
});
/**
 * Joins the values of all plain items, so a secret is found whichever key it ended up under.
 */
const plainText = () => [...mockDevice.storage.values()].join();

beforeEach(() => {
  mockDevice.storage.clear();
  mockDevice.secureStorage.clear();
});

test('stores a token for each account, with the secrets in secure storage', async () => {
  expect(await TokenStore.getUserToken()).toEqual({});
  // The two calls overlap. Each changes the whole list, so the queue must run them in turn or one
  // token would be lost.
  await Promise.all([1, 2].map((id) => TokenStore.setUserToken(token(id))));
  await AccountStore.setUserDetails({ id: 2 });
  expect(await TokenStore.getUserToken()).toEqual(token(2));
  expect(await TokenStore.getAllUserTokens()).toEqual([token(1), token(2)]);
  expect(plainText()).toContain('Bearer');
  expect(plainText()).not.toMatch(/access-|refresh-/);

  await TokenStore.removeUserToken(2);
  expect(await TokenStore.getUserToken()).toEqual({});
  // Both secrets of account 2 end in "-2".
  expect([...mockDevice.secureStorage.values()].join()).not.toContain('-2');
});

test('treats unreadable tokens in the secure storage as missing until new ones are saved', async () => {
  await TokenStore.setUserToken(token(1));
  await AccountStore.setUserDetails({ id: 1 });
  // A lone brace can't be parsed, so only the fields of the plain record, `id` and `token_type`,
  // remain.
  for (const key of mockDevice.secureStorage.keys()) mockDevice.secureStorage.set(key, '{');
  expect(await TokenStore.getUserToken()).toEqual({ id: 1, token_type: 'Bearer' });
  await TokenStore.setUserToken(token(1));
  expect(await TokenStore.getUserToken()).toEqual(token(1));
});

describe('tokens that earlier versions stored in plain text', () => {
  beforeEach(async () => {
    // Written directly to the device, as `setUserToken` would move the secrets at once.
    mockDevice.storage.set('@VANTOREL:USER_TOKEN', JSON.stringify([token(1), token(2)]));
    await AccountStore.setUserDetails({ id: 1 });
  });

  test('moves plain-text tokens to secure storage when they are first read', async () => {
    expect(await TokenStore.getUserToken()).toEqual(token(1));
    expect(plainText()).not.toMatch(/access-|refresh-/);
    expect(await TokenStore.getAllUserTokens()).toEqual([token(1), token(2)]);
  });

  test("uses plain-text tokens even if they can't be moved to secure storage", async () => {
    const write = jest.spyOn(mockDevice.secureStorage, 'set').mockImplementation(() => {
      throw new Error('locked');
    });
    expect(await TokenStore.getUserToken()).toEqual(token(1));
    // A read ignores the failed move, but a save reports it. The error comes before the list is
    // written, so the old records stay intact.
    await expect(TokenStore.setUserToken(token(1))).rejects.toThrow('locked');
    write.mockRestore();
    // The secure storage works again, so this read repeats the move and clears the plain text.
    expect(await TokenStore.getUserToken()).toEqual(token(1));
    expect(plainText()).not.toMatch(/access-/);
  });
});
