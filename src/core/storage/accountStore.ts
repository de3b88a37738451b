import { Config } from '../config';
import { KeyValueStore, errorAsValue, fireAndForget, withEntry } from './keyValueStore';
import { StorageKeys } from './storageKeys';

export type UserRecord = {
  id: number | string;
  /** The id of the user's role. */
  type?: number | string;
  email?: string | null;
  name?: string | null;
  username?: string | null;
  [field: string]: any;
};

/**
 * `isActive`: this is the current account. `isLogout`: the user needs the password to return to it.
 */
export type StoredAccount = UserRecord & { isActive: boolean; isLogout: boolean };

type AccountId = UserRecord['id'];
type Tenant = { [field: string]: any };
type TenantsEntry = { user_id: AccountId; tenants: Tenant[] };
type TenantEntry = Tenant & { user_id: AccountId };

const store = new KeyValueStore();

const currentIn = (accounts: StoredAccount[]) =>
  accounts.find(({ isActive, isLogout }) => isActive === true && isLogout === false);

const toCurrent = (user: UserRecord): StoredAccount => ({
  ...user,
  isActive: true,
  isLogout: false,
});

const toInactive = (user: UserRecord): StoredAccount => ({
  ...user,
  isActive: false,
  isLogout: false,
});

/** Keeps only the fields that the list of accounts shows, as other people may use this device. */
const toSignedOut = ({ id, type, name, username, email }: UserRecord): StoredAccount => ({
  id,
  type,
  name,
  username,
  email,
  isActive: false,
  isLogout: true,
});

const updateAccount = (id: AccountId, update: (user: UserRecord) => StoredAccount) =>
  store.changeList<StoredAccount>(StorageKeys.USER_KEY, (accounts) => {
    const account = accounts.find((stored) => stored.id === id);
    return account && withEntry(accounts, 'id', update(account));
  });

const currentAccount = async () =>
  currentIn(await store.getList<StoredAccount>(StorageKeys.USER_KEY));

/** The accounts that have signed in on this device. At most one of them is current. */
export const AccountStore = {
  /** Makes the user the current account. */
  setUserDetails: (user: UserRecord) =>
    store.changeList<StoredAccount>(StorageKeys.USER_KEY, (accounts) =>
      withEntry(accounts, 'id', toCurrent(user)),
    ),

  /** Updates the current account. Ignores a late response about another one. */
  refreshUserDetails: (user: UserRecord) =>
    store.changeList<StoredAccount>(StorageKeys.USER_KEY, (accounts) =>
      currentIn(accounts)?.id === user.id ? withEntry(accounts, 'id', toCurrent(user)) : undefined,
    ),

  getAllUsers: () => store.getList<StoredAccount>(StorageKeys.USER_KEY),

  getUserDetails: () =>
    errorAsValue<Partial<StoredAccount> | null>(async () => (await currentAccount()) ?? null),

  onChangedInOtherTab: (handler: () => void) =>
    store.onChangedInOtherTab<StoredAccount>(StorageKeys.USER_KEY, (before, after) => {
      if (currentIn(before)?.id !== currentIn(after)?.id) handler();
    }),

  getUserById: (id: AccountId) =>
    errorAsValue<Partial<StoredAccount>>(
      async () => (await AccountStore.getAllUsers()).find((account) => account.id === id) ?? {},
    ),

  /** Returns the id of the current account's role, or false if no account is current. */
  getUserType: () =>
    errorAsValue<number | false>(async () => {
      const type = (await currentAccount())?.type;
      return type ? Number.parseInt(String(type), 10) : false;
    }),

  setUserTenants: (tenants: Tenant[], id: AccountId) =>
    store.changeList<TenantsEntry>(StorageKeys.USER_TENANTS, (entries) =>
      withEntry(entries, 'user_id', { tenants, user_id: id }),
    ),

  getUserTenants: () =>
    errorAsValue<Tenant[] | null>(async () => {
      const { id } = (await currentAccount())!;
      const entries = await store.getList<TenantsEntry>(StorageKeys.USER_TENANTS);
      return entries.find((entry) => entry.user_id === id)!.tenants ?? null;
    }),

  setUserTenant: (tenant: Tenant, id: AccountId) =>
    store.changeList<TenantEntry>(StorageKeys.USER_TENANT, (entries) =>
      withEntry(entries, 'user_id', { ...tenant, user_id: id }),
    ),

  getUserTenant: () =>
    errorAsValue<TenantEntry | null>(async () => {
      const account = await currentAccount();
      const entries = await store.getList<TenantEntry>(StorageKeys.USER_TENANT);
      return entries.find((entry) => entry.user_id === account!.id) ?? null;
    }),

  /** Does nothing: the tenants stay for the next sign-in. */
  clearTenants: async () => {},

  /** Makes a stored account current again. */
  login: (id: AccountId) => updateAccount(id, toCurrent),

  /** Makes an account inactive, but keeps it signed in. */
  deactivate: (id: AccountId) => updateAccount(id, toInactive),

  logout: (id: AccountId) =>
    Config.MULTI_USER === 'false'
      ? store.changeList(StorageKeys.USER_KEY, () => [])
      : updateAccount(id, toSignedOut),

  removeUser: (id: AccountId) =>
    store.changeList<StoredAccount>(StorageKeys.USER_KEY, (accounts) =>
      accounts.filter((account) => account.id !== id),
    ),

  setUserLanguage: async (language: string) =>
    fireAndForget(store.set(StorageKeys.USER_LANGUAGE, language)),

  getUserLanguage: () =>
    errorAsValue(async () => (await store.get<string>(StorageKeys.USER_LANGUAGE)) || ''),

  setBookingUserViewPreference: (preference: unknown) =>
    store.set(StorageKeys.USER_BOOKINGUSERVIEW_PREFERENCE, preference),

  getBookingUserViewPreference: () => store.get(StorageKeys.USER_BOOKINGUSERVIEW_PREFERENCE),

  setPreviousUrgentInfo: (info: unknown) =>
    fireAndForget(store.set(StorageKeys.USER_PREVIOUS_URGENT_INFO, info)),

  getPreviousUrgentInfo: () => store.get(StorageKeys.USER_PREVIOUS_URGENT_INFO),

  setIsUrgentInfoClosed: (isClosed: unknown) =>
    fireAndForget(store.set(StorageKeys.USER_IS_URGENT_INFO_CLOSED, isClosed)),

  getIsUrgentInfoClosed: () => store.get(StorageKeys.USER_IS_URGENT_INFO_CLOSED),

  clearUrgentMessage: () => {
    fireAndForget(store.remove(StorageKeys.USER_PREVIOUS_URGENT_INFO));
    fireAndForget(store.remove(StorageKeys.USER_IS_URGENT_INFO_CLOSED));
  },

  clearUser: () => store.remove(StorageKeys.USER_KEY),
};
