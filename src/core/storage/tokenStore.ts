import { secureStorage } from '@/platform/secureStorage';
import { hasFields } from '../hasFields';
import { AccountStore } from './accountStore';
import { KeyValueStore, errorAsValue, fireAndForget, withEntry } from './keyValueStore';
import { StorageKeys } from './storageKeys';

export type TokenRecord = {
  /** The id of the account to which the token belongs. */
  id: number | string;
  token_type?: string;
  access_token?: string;
  refresh_token?: string;
  [field: string]: any;
};

const secretsKeyOf = (id: TokenRecord['id']) => `USER_TOKEN.${String(id).replace(/[^\w.-]/g, '_')}`;

const hasPlainSecrets = (token: TokenRecord) =>
  secureStorage !== null && ('access_token' in token || 'refresh_token' in token);

/**
 * Moves the access and refresh tokens to the secure storage of the device, and returns the record
 * without them. In browsers, which have no such storage, the record keeps them.
 */
const storeSecrets = async (token: TokenRecord): Promise<TokenRecord> => {
  if (!secureStorage || !hasPlainSecrets(token)) return token;
  const { access_token, refresh_token, ...rest } = token;
  await secureStorage.setItem(
    secretsKeyOf(token.id),
    JSON.stringify({ access_token, refresh_token }),
  );
  return rest;
};

/** Unreadable secrets are treated as missing, so that the user can sign in again. */
const parseSecrets = (text: string | null | undefined): Partial<TokenRecord> => {
  try {
    return JSON.parse(text || '{}');
  } catch {
    return {};
  }
};

const withSecrets = async (token: TokenRecord): Promise<TokenRecord> => ({
  ...parseSecrets(await secureStorage?.getItem(secretsKeyOf(token.id))),
  ...token,
});

const removeSecrets = async (id: TokenRecord['id']) => secureStorage?.removeItem(secretsKeyOf(id));

const store = new KeyValueStore();

const storeAllSecrets = (tokens: TokenRecord[]) => Promise.all(tokens.map(storeSecrets));

const storedTokens = async () => {
  const tokens = await store.getList<TokenRecord>(StorageKeys.USER_TOKEN_KEY);
  // Earlier versions stored tokens without secure storage. If moving them fails now, use them as
  // they are and retry with the next read.
  if (tokens.some(hasPlainSecrets))
    await store.changeList(StorageKeys.USER_TOKEN_KEY, storeAllSecrets).catch(() => {});
  return tokens;
};

export const TokenStore = {
  setUserToken: (token: TokenRecord) =>
    store.changeList<TokenRecord>(StorageKeys.USER_TOKEN_KEY, async (tokens) =>
      withEntry(await storeAllSecrets(tokens), 'id', await storeSecrets(token)),
    ),

  /** The current account's token, or an empty object. */
  getUserToken: () =>
    errorAsValue<Partial<TokenRecord>>(async () => {
      const account = await AccountStore.getUserDetails();
      if (account instanceof Error) throw account;
      if (!hasFields(account)) return {};
      const token = (await storedTokens()).find(({ id }) => id === account.id);
      return token ? withSecrets(token) : {};
    }),

  getAllUserTokens: async () => Promise.all((await storedTokens()).map(withSecrets)),

  removeUserToken: (id: TokenRecord['id']) =>
    store.changeList<TokenRecord>(StorageKeys.USER_TOKEN_KEY, async (tokens) => {
      await removeSecrets(id);
      return tokens.filter((token) => token.id !== id);
    }),

  clearUserToken: () =>
    fireAndForget(
      store.changeList<TokenRecord>(StorageKeys.USER_TOKEN_KEY, async (tokens) => {
        await Promise.all(tokens.map(({ id }) => removeSecrets(id)));
        return [];
      }),
    ),
};
