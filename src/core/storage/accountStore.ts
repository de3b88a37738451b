import { Config } from '../config';
import {
  KeyValueStore,
  errorAsValue,
  StorageKeys,
  fireAndForget,
  withEntry,
} from './keyValueStore';

export type UserRecord = {
  id: number | string;
  /** The role. */
  type?: number | string;
  email?: string | null;
  name?: string | null;
  username?: string | null;
  [field: string]: any;
};

/** Active and not signed out: the current account. Neither: switched away from, its token still good. */
export type StoredAccount = UserRecord & { isActive: boolean; isLogout: boolean };

type AccountId = UserRecord['id'];
type Tenant = { [field: string]: any };
type TenantsEntry = { user_id: AccountId; tenants: Tenant[] };
type TenantEntry = Tenant & { user_id: AccountId };

const store = new KeyValueStore();

const currentIn = (accounts: StoredAccount[]) =>
  accounts.find(({ isActive, isLogout }) => isActive === true && isLogout === false);

const asCurrent = (user: UserRecord): StoredAccount => ({
  ...user,
  isActive: true,
  isLogout: false,
});

const asParked = (user: UserRecord): StoredAccount => ({
  ...user,
  isActive: false,
  isLogout: false,
});

/** Only what the account is chosen by: whoever uses the device next needs no birthday and no address. */
const asSignedOut = ({ id, type, name, username, email }: UserRecord): StoredAccount => ({
  id,
  type,
  name,
  username,
  email,
  isActive: false,
  isLogout: true,
});

const change = (id: AccountId, changed: (user: UserRecord) => StoredAccount) =>
  store.changeList<StoredAccount>(StorageKeys.USER_KEY, (accounts) => {
    const account = accounts.find((stored) => stored.id === id);
    return account && withEntry(accounts, 'id', changed(account));
  });

const currentAccount = async () =>
  currentIn(await store.getList<StoredAccount>(StorageKeys.USER_KEY));

/** The people who have signed in on this device. At most one of them is the current account. */
export const AccountStore = {
  /** Makes the user the current account. */
  setUserDetails: (user: UserRecord) =>
    store.changeList<StoredAccount>(StorageKeys.USER_KEY, (accounts) =>
      withEntry(accounts, 'id', asCurrent(user)),
    ),

  /** Brings the current account up to date. A late answer about anybody else changes nothing. */
  refreshUserDetails: (user: UserRecord) =>
    store.changeList<StoredAccount>(StorageKeys.USER_KEY, (accounts) =>
      currentIn(accounts)?.id === user.id ? withEntry(accounts, 'id', asCurrent(user)) : undefined,
    ),

  getAllUsers: () => store.getList<StoredAccount>(StorageKeys.USER_KEY),

  getUserDetails: () =>
    errorAsValue<Partial<StoredAccount> | null>(async () => (await currentAccount()) ?? null),

  /** Hears when another tab of the browser makes somebody else the current account, or nobody. */
  onChangedInOtherTab: (handler: () => void) =>
    store.onChangedInOtherTab<StoredAccount>(StorageKeys.USER_KEY, (before, after) => {
      if (currentIn(before)?.id !== currentIn(after)?.id) handler();
    }),

  getUserById: (id: AccountId) =>
    errorAsValue<Partial<StoredAccount>>(
      async () => (await AccountStore.getAllUsers()).find((account) => account.id === id) ?? {},
    ),

  /** The current account's role; false without one. */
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

  /** A sign-out keeps the tenants: they are there again when the account comes back. */
  clearTenants: async () => {},

  /** Makes a stored account current again. */
  login: (id: AccountId) => change(id, asCurrent),

  /** Switches away from an account without signing it out. */
  deactivate: (id: AccountId) => change(id, asParked),

  logout: (id: AccountId) =>
    Config.MULTI_USER === 'false'
      ? store.changeList(StorageKeys.USER_KEY, () => [])
      : change(id, asSignedOut),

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
