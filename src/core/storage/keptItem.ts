import { KeyValueStore, unwatched } from './keyValueStore';
import type { StorageKey } from './storageKeys';

const store = new KeyValueStore();

/** One item on the device. Nobody waits for it to be written or removed. */
export const keptItem = <Value>(key: StorageKey) => ({
  set: (value: Value) => unwatched(store.set(key, value)),
  get: () => store.get<Value>(key),
  clear: () => unwatched(store.remove(key)),
});

/** A list of records, which reads as empty when there is nothing readable. */
export const keptList = <Entry>(key: StorageKey) => ({
  ...keptItem<Entry[]>(key),
  get: () => store.getList<Entry>(key),
});
