import { onStorageChange } from '@/platform/storageEvents';
import * as device from '@/platform/storage';

/** Names of all stored items. Don't change the values: installed apps have data under them. */
export const StorageKeys = {
  APP_SETTINGS_KEY: 'APP_SETTINGS',
  APP_WEEKNUM_KEY: 'APP_WEEKNUM',
  USER_TOKEN_KEY: 'USER_TOKEN',
  USER_KEY: 'USER',
  USER_LANGUAGE: 'USER_LANGUAGE',
  /** The language as chosen by the user. USER_LANGUAGE can't store Norwegian and German. */
  USER_LANGUAGE_CHOICE: 'USER_LANGUAGE_CHOICE',
  USER_BOOKINGUSERVIEW_PREFERENCE: 'USER_BOOKINGUSERVIEW_PREFERENCE',
  USER_PREVIOUS_URGENT_INFO: 'USER_PREVIOUS_URGENT_INFO',
  USER_IS_URGENT_INFO_CLOSED: 'USER_IS_URGENT_INFO_CLOSED',
  USER_TENANTS: 'USER_TENANTS',
  USER_TENANT: 'USER_TENANT',
  MY_BOOKING_KEY: 'MY_BOOKING',
  POTENTIAL_BOOKING_KEY: 'POTENTIAL_BOOKING',
  MISSED_BOOKING_KEY: 'MISSED_BOOKING_KEY',
  BOOKING_HISTORY_KEY: 'BOOKING_HISTORY',
  PLANNED_BOOKINGS_KEY: 'PLANNED_BOOKINGS_KEY',
  BOOKINGS_TO_REPORT: 'BOOKINGS_TO_REPORT',
  BOOKING_EMAILS_CONFIRMATION: 'BOOKING_EMAILS_CONFIRMATION',
  CALENDER_SYNC: 'CALENDER_SYNC',
  CALENDER_COPIES: 'CALENDER_COPIES',
  UNAVAILABLE_TIME_KEY: 'UNAVAILABLE_TIME',
  AVAILABLE_TIME_KEY: 'AVAILABLE_TIME',
  TEMP_LOCATION_KEY: 'TEMP_LOCATION',
  LANGUAGES_KEY: 'LANGUAGES',
  TRANSLATORS_KEY: 'INTERPRETER',
  TRANSLATOR_LEVELS_KEY: 'INTERPRETER_LEVELS',
  LIVECHAT_SESSION_STATUS_KEY: 'LIVECHAT_SESSION_STATUS_KEY',
  /** The user whose conversation the chat's web page has stored. */
  LIVECHAT_VISITOR: 'LIVECHAT_VISITOR',
  // No longer used. Listed because the sign-out must delete what earlier versions have stored.
  APP_TOKEN_KEY: 'APP_TOKEN',
  APP_CODE_KEY: 'APP_CODE',
  USER_META_KEY: 'USER_META',
  USER_PIVOT_KEY: 'USER_PIVOT',
  LIVECHAT_NUM_OF_NEW_MESSAGES_KEY: 'LIVECHAT_NUM_OF_NEW_MESSAGES_KEY',
} as const;

export type StorageKey = (typeof StorageKeys)[keyof typeof StorageKeys];

/** Items that a sign-out doesn't delete: settings of the device, and data stored by account. */
const keptAfterSignOut: StorageKey[] = [
  StorageKeys.APP_SETTINGS_KEY,
  StorageKeys.APP_WEEKNUM_KEY,
  StorageKeys.USER_TOKEN_KEY,
  StorageKeys.USER_KEY,
  StorageKeys.USER_LANGUAGE,
  StorageKeys.USER_LANGUAGE_CHOICE,
  StorageKeys.USER_TENANTS,
  StorageKeys.USER_TENANT,
  StorageKeys.CALENDER_SYNC,
  StorageKeys.CALENDER_COPIES,
  StorageKeys.LANGUAGES_KEY,
  StorageKeys.LIVECHAT_VISITOR,
  // The chat continues after a change of tenant. The sign-out ends it separately.
  StorageKeys.LIVECHAT_SESSION_STATUS_KEY,
];

/** Adds an entry at the end, and removes older ones with the same `key`. */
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

/** Missing items are read as an empty list. */
export type Stored<Value> = Value | never[];

const onDevice = (key: StorageKey) => `@VANTOREL:${key}`;

const lastTasks = new Map<StorageKey, Promise<unknown>>();

/** Runs the operations on an item one after the other, even if one fails. */
const enqueue = <Result>(key: StorageKey, work: () => Promise<Result>): Promise<Result> => {
  const turn = (lastTasks.get(key) ?? Promise.resolve()).then(work, work);
  lastTasks.set(key, turn);
  return turn;
};

/** Large lists that can be deleted if the storage is full, as the server can send them again. */
const cachedLists = [
  StorageKeys.MY_BOOKING_KEY,
  StorageKeys.POTENTIAL_BOOKING_KEY,
  StorageKeys.MISSED_BOOKING_KEY,
  StorageKeys.BOOKING_HISTORY_KEY,
  StorageKeys.PLANNED_BOOKINGS_KEY,
  StorageKeys.BOOKINGS_TO_REPORT,
] as StorageKey[];

/**
 * If the storage is full, deletes the cached lists and retries. Lists can be loaded again, tokens
 * and settings can't.
 */
const write = async (key: StorageKey, text: string) => {
  try {
    await device.setItem(onDevice(key), text);
  } catch (failure) {
    if (cachedLists.includes(key)) throw failure;
    for (const list of cachedLists) await device.removeItem(onDevice(list));
    await device.setItem(onDevice(key), text);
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

/** Starts a write without waiting for it, and ignores its failure: the old value stays stored. */
export const fireAndForget = (write: Promise<unknown>): void => {
  write.catch(() => {});
};

/** Reads and writes JSON values in the device's storage. */
export class KeyValueStore {
  async set(key: StorageKey, value: unknown): Promise<true> {
    // Serialize now: the caller may change the value before it is written.
    const text = JSON.stringify(value) ?? 'null';
    await enqueue(key, () => write(key, text));
    return true;
  }

  async get<Value = any>(key: StorageKey): Promise<Stored<Value>> {
    const text = await enqueue(key, () => device.getItem(onDevice(key)));
    return text === null ? [] : JSON.parse(text);
  }

  remove(key: StorageKey): Promise<void> {
    return enqueue(key, () => device.removeItem(onDevice(key)));
  }

  /** Reads a list of objects. Returns an empty list if it is missing or unreadable. */
  async getList<Entry>(key: StorageKey): Promise<Entry[]> {
    return parseRecords(await enqueue(key, () => device.getItem(onDevice(key))));
  }

  /** Runs the handler when another tab of the browser changes a list. */
  onChangedInOtherTab<Entry>(
    key: StorageKey,
    handler: (before: Entry[], after: Entry[]) => void,
  ): () => void {
    return onStorageChange(onDevice(key), (before, after) =>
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
      const changed = await change(parseRecords(await device.getItem(onDevice(key))));
      if (changed) await write(key, JSON.stringify(changed));
    });
  }
}

const store = new KeyValueStore();

/** Deletes everything that belongs to the current account. */
export const forgetAccountItems = () => {
  for (const key of Object.values(StorageKeys))
    if (!keptAfterSignOut.includes(key)) fireAndForget(store.remove(key));
};

/** Accessors for one item. Writes don't wait and may fail silently. */
export const persistedItem = <Value>(key: StorageKey) => ({
  set: (value: Value) => fireAndForget(store.set(key, value)),
  get: () => store.get<Value>(key),
  clear: () => fireAndForget(store.remove(key)),
});

/** Accessors for one item that is a list of objects. */
export const persistedList = <Entry>(key: StorageKey) => ({
  ...persistedItem<Entry[]>(key),
  get: () => store.getList<Entry>(key),
});
