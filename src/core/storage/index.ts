export { AccountStore, type StoredAccount, type UserRecord } from './accountStore';
export {
  type AppSettings,
  AppSettingsStorage,
  BookingCache,
  type CacheRecord,
  UnavailableTimeStorage,
} from './caches';
export {
  forgetAccountItems,
  keptItem,
  keptList,
  KeyValueStore,
  orFailure,
  type Stored,
  type StorageKey,
  StorageKeys,
  fireAndForget,
} from './keyValueStore';
export { TokenStore, type TokenRecord } from './tokenStore';
