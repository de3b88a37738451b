export { AccountStore, type StoredAccount, type UserRecord } from './accountStore';
export { AppSettingsStorage, type AppSettings } from './appSettingsStorage';
export { BookingCache, type CacheRecord } from './bookingCache';
export { orFailure } from './entries';
export { keptItem, keptList } from './keptItem';
export { KeyValueStore, unwatched, type Stored } from './keyValueStore';
export { StorageKeys, type StorageKey } from './storageKeys';
export { TokenStore, type TokenRecord } from './tokenStore';
export { UnavailableTimeStorage } from './unavailableTimeStorage';
