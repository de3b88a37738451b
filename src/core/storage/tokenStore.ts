import { secureStorage } from '@/platform/secureStorage';
import { hasFields } from '../hasFields';
import { AccountStore } from './accountStore';
import {
  KeyValueStore,
  errorAsValue,
  StorageKeys,
  fireAndForget,
  withEntry,
} from './keyValueStore';

const itemOf = (id: TokenRecord['id']) => `USER_TOKEN.${String(id).replace(/[^\w.-]/g, '_')}`;

const hasPlainSecrets = (token: TokenRecord) =>
  secureStorage !== null && ('access_token' in token || 'refresh_token' in token);

/** Moves the secrets of a token to secure storage, if the device has one. */
const hideSecrets = async (token: TokenRecord): Promise<TokenRecord> => {
  if (!secureStorage || !hasPlainSecrets(token)) return token;
  const { access_token, refresh_token, ...rest } = token;
  await secureStorage.setItem(itemOf(token.id), JSON.stringify({ access_token, refresh_token }));
  return rest;
};

/** Unreadable secrets are treated as missing, so that the user can sign in again. */
const secretsIn = (text: string | null | undefined): Partial<TokenRecord> => {
  try {
    return JSON.parse(text || '{}');
  } catch {
    return {};
  }
};

const revealSecrets = async (token: TokenRecord): Promise<TokenRecord> => ({
  ...secretsIn(await secureStorage?.getItem(itemOf(token.id))),
  ...token,
});

const forgetSecrets = async (id: TokenRecord['id']) => secureStorage?.removeItem(itemOf(id));

export type TokenRecord = {
  /** The id of the account. */
  id: number | string;
  token_type?: string;
  access_token?: string;
  refresh_token?: string;
  [field: string]: any;
};

const store = new KeyValueStore();

const hideAll = (tokens: TokenRecord[]) => Promise.all(tokens.map(hideSecrets));

const storedTokens = async () => {
  const tokens = await store.getList<TokenRecord>(StorageKeys.USER_TOKEN_KEY);
  // Earlier versions stored tokens without secure storage. If moving them fails now, use them as
  // they are and retry with the next read.
  if (tokens.some(hasPlainSecrets))
    await store.changeList(StorageKeys.USER_TOKEN_KEY, hideAll).catch(() => {});
  return tokens;
};

/** The access tokens of all accounts. Their secrets are in the device's secure storage. */
export const TokenStore = {
  setUserToken: (token: TokenRecord) =>
    store.changeList<TokenRecord>(StorageKeys.USER_TOKEN_KEY, async (tokens) =>
      withEntry(await hideAll(tokens), 'id', await hideSecrets(token)),
    ),

  /** The current account's token, or an empty object. */
  getUserToken: () =>
    errorAsValue<Partial<TokenRecord>>(async () => {
      const account = await AccountStore.getUserDetails();
      if (account instanceof Error) throw account;
      if (!hasFields(account)) return {};
      const token = (await storedTokens()).find(({ id }) => id === account.id);
      return token ? revealSecrets(token) : {};
    }),

  getAllUserTokens: async () => Promise.all((await storedTokens()).map(revealSecrets)),

  removeUserToken: (id: TokenRecord['id']) =>
    store.changeList<TokenRecord>(StorageKeys.USER_TOKEN_KEY, async (tokens) => {
      await forgetSecrets(id);
      return tokens.filter((token) => token.id !== id);
    }),

  clearUserToken: () =>
    fireAndForget(
      store.changeList<TokenRecord>(StorageKeys.USER_TOKEN_KEY, async (tokens) => {
        await Promise.all(tokens.map(({ id }) => forgetSecrets(id)));
        return [];
      }),
    ),
};
