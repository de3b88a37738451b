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
  persistedItem,
  persistedList,
  KeyValueStore,
  errorAsValue,
  type Stored,
  type StorageKey,
  StorageKeys,
  fireAndForget,
} from './keyValueStore';
export { TokenStore, type TokenRecord } from './tokenStore';
