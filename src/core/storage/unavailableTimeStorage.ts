import { KeyValueStore, unwatched } from './keyValueStore';
import { StorageKeys } from './storageKeys';

const store = new KeyValueStore();

/** The times at which the interpreter can't work, as last loaded. */
export class UnavailableTimeStorage {
  setUnavailableTime(times: unknown[]) {
    unwatched(store.set(StorageKeys.UNAVAILABLE_TIME_KEY, times));
  }
  getUnavailableTime() {
    return store.get<any[]>(StorageKeys.UNAVAILABLE_TIME_KEY);
  }
  clearUnavailableTime() {
    unwatched(store.remove(StorageKeys.UNAVAILABLE_TIME_KEY));
  }
}
