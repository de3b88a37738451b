export { AccountStore, type StoredAccount, type UserRecord } from './accountStore';
export {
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
  fireAndForget,
} from './keyValueStore';
export { StorageKeys } from './storageKeys';
export { TokenStore, type TokenRecord } from './tokenStore';
