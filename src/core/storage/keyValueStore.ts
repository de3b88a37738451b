import { onStorageChange } from '@/platform/storageEvents';
import * as device from '@/platform/storage';
import { cachedLists, keptAfterSignOut, type StorageKey, StorageKeys } from './storageKeys';

/**
 * Adds an entry to the end of a list, and removes older entries with the same value in the field
 * `key`.
 */
export const withEntry = <Entry extends Record<string, any>>(
  entries: Entry[],
  key: string,
  entry: Entry,
) => [...entries.filter((other) => other[key] !== entry[key]), entry];

/** Returns an error instead of rejecting. Callers have to check for it. */
export const errorAsValue = async <Found>(lookup: () => Promise<Found>): Promise<Found | Error> => {
  try {
    return await lookup();
  } catch (cause) {
    return new Error('Reading from the device failed', { cause });
  }
};

/** The type of a stored item. An item that was never saved is read as an empty list. */
export type Stored<Value> = Value | never[];

const deviceKey = (key: StorageKey) => `@VANTOREL:${key}`;

const lastTasks = new Map<StorageKey, Promise<unknown>>();

/** Runs the operations on an item one after the other, even if one fails. */
const enqueue = <Result>(key: StorageKey, work: () => Promise<Result>): Promise<Result> => {
  const result = (lastTasks.get(key) ?? Promise.resolve()).then(work, work);
  lastTasks.set(key, result);
  return result;
};

/** If the storage is full, deletes the cached lists and retries. */
const write = async (key: StorageKey, text: string) => {
  try {
    await device.setItem(deviceKey(key), text);
  } catch (failure) {
    if (cachedLists.includes(key)) throw failure;
    for (const list of cachedLists) await device.removeItem(deviceKey(list));
    await device.setItem(deviceKey(key), text);
  }
};

/** Treats unreadable data as an empty list, so that the next write repairs it. */
const parseRecords = (text: string | null): any[] => {
  try {
    const value = JSON.parse(text ?? '[]');
    return Array.isArray(value) ? value.filter((entry) => entry && typeof entry === 'object') : [];
  } catch {
    return [];
  }
};

/** Doesn't wait for a write. If it fails, the old value stays stored. */
export const fireAndForget = (pendingWrite: Promise<unknown>): void => {
  pendingWrite.catch(() => {});
};

export class KeyValueStore {
  async set(key: StorageKey, value: unknown): Promise<true> {
    // Serialize now: the caller may change the value before it is written.
    const text = JSON.stringify(value) ?? 'null';
    await enqueue(key, () => write(key, text));
    return true;
  }

  async get<Value = any>(key: StorageKey): Promise<Stored<Value>> {
    const text = await enqueue(key, () => device.getItem(deviceKey(key)));
    return text === null ? [] : JSON.parse(text);
  }

  remove(key: StorageKey): Promise<void> {
    return enqueue(key, () => device.removeItem(deviceKey(key)));
  }

  /** Reads a list of objects. Returns an empty list if it is missing or unreadable. */
  async getList<Entry>(key: StorageKey): Promise<Entry[]> {
    return parseRecords(await enqueue(key, () => device.getItem(deviceKey(key))));
  }

  onChangedInOtherTab<Entry>(
    key: StorageKey,
    handler: (before: Entry[], after: Entry[]) => void,
  ): () => void {
    return onStorageChange(deviceKey(key), (before, after) =>
      handler(parseRecords(before), parseRecords(after)),
    );
  }

  /**
   * Reads, changes and writes a list without other operations in between. Nothing is written if
   * `change` returns undefined.
   */
  changeList<Entry>(
    key: StorageKey,
    change: (entries: Entry[]) => Entry[] | undefined | Promise<Entry[] | undefined>,
  ): Promise<void> {
    return enqueue(key, async () => {
      const changed = await change(parseRecords(await device.getItem(deviceKey(key))));
      if (changed) await write(key, JSON.stringify(changed));
    });
  }
}

const store = new KeyValueStore();

export const forgetAccountItems = () => {
  for (const key of Object.values(StorageKeys))
    if (!keptAfterSignOut.includes(key)) fireAndForget(store.remove(key));
};

/** Accessors for one stored item. Writes aren't awaited, and their failures are ignored. */
export const persistedItem = <Value>(key: StorageKey) => ({
  set: (value: Value) => fireAndForget(store.set(key, value)),
  get: () => store.get<Value>(key),
  clear: () => fireAndForget(store.remove(key)),
});

export const persistedList = <Entry>(key: StorageKey) => ({
  ...persistedItem<Entry[]>(key),
  get: () => store.getList<Entry>(key),
});
