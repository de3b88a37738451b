import { onStorageChange } from '@/platform/storageEvents';
import * as device from '@/platform/storage';

/** The items that the app keeps on the device. Phones hold items under these texts: they stay. */
export const StorageKeys = {
  APP_SETTINGS_KEY: 'APP_SETTINGS',
  APP_WEEKNUM_KEY: 'APP_WEEKNUM',
  USER_TOKEN_KEY: 'USER_TOKEN',
  USER_KEY: 'USER',
  USER_LANGUAGE: 'USER_LANGUAGE',
  /** The language exactly as chosen; the item above can't hold Norwegian or German. */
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
  /** Whose talk the chat's page has stored. */
  LIVECHAT_VISITOR: 'LIVECHAT_VISITOR',
  // nothing is stored under these
  APP_TOKEN_KEY: 'APP_TOKEN',
  APP_CODE_KEY: 'APP_CODE',
  USER_META_KEY: 'USER_META',
  USER_PIVOT_KEY: 'USER_PIVOT',
  LIVECHAT_NUM_OF_NEW_MESSAGES_KEY: 'LIVECHAT_NUM_OF_NEW_MESSAGES_KEY',
} as const;

export type StorageKey = (typeof StorageKeys)[keyof typeof StorageKeys];

/** What stays for whoever uses the device next, or is kept there by account. */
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
  // With another tenant it goes on; the end of the account ends it.
  StorageKeys.LIVECHAT_SESSION_STATUS_KEY,
];

/** A list with one entry for that key, at its end. */
export const withEntry = <Entry extends Record<string, any>>(
  entries: Entry[],
  key: string,
  entry: Entry,
) => [...entries.filter((other) => other[key] !== entry[key]), entry];

/** Lookups never reject: what stopped one is its answer, and whoever asked has to tell it from a record. */
export const errorAsValue = async <Found>(lookup: () => Promise<Found>): Promise<Found | Error> => {
  try {
    return await lookup();
  } catch (cause) {
    return new Error('Nothing is stored', { cause });
  }
};

/** What an item reads as: an empty list when there is none. */
export type Stored<Value> = Value | never[];

const onDevice = (key: StorageKey) => `@VANTOREL:${key}`;

const lastTasks = new Map<StorageKey, Promise<unknown>>();

/** Work on one item waits for all earlier work on it, whoever asked for that and however it ended. */
const enqueue = <Result>(key: StorageKey, work: () => Promise<Result>): Promise<Result> => {
  const turn = (lastTasks.get(key) ?? Promise.resolve()).then(work, work);
  lastTasks.set(key, turn);
  return turn;
};

/** The large ones, which the back-end gives again. */
const cachedLists = [
  StorageKeys.MY_BOOKING_KEY,
  StorageKeys.POTENTIAL_BOOKING_KEY,
  StorageKeys.MISSED_BOOKING_KEY,
  StorageKeys.BOOKING_HISTORY_KEY,
  StorageKeys.PLANNED_BOOKINGS_KEY,
  StorageKeys.BOOKINGS_TO_REPORT,
] as StorageKey[];

/** On a full device, lists make room for what nobody could bring back, or nobody could sign in there. */
const write = async (key: StorageKey, text: string) => {
  try {
    await device.setItem(onDevice(key), text);
  } catch (failure) {
    if (cachedLists.includes(key)) throw failure;
    for (const list of cachedLists) await device.removeItem(onDevice(list));
    await device.setItem(onDevice(key), text);
  }
};

/** What can't be read as a list of records counts as none: it would stay broken for ever. */
const parseRecords = (text: string | null): any[] => {
  try {
    const value = JSON.parse(text ?? '[]');
    return Array.isArray(value) ? value.filter((entry) => entry && typeof entry === 'object') : [];
  } catch {
    return [];
  }
};

/** For writes that nobody waits for: when one is lost, the next read finds what was there before. */
export const fireAndForget = (write: Promise<unknown>): void => {
  write.catch(() => {});
};

/** The one way to the values on the device. */
export class KeyValueStore {
  async set(key: StorageKey, value: unknown): Promise<true> {
    // now, and not when its turn comes: the caller may change the value meanwhile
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

  /** A stored list of records; empty when there is none, or nothing that can be read as one. */
  async getList<Entry>(key: StorageKey): Promise<Entry[]> {
    return parseRecords(await enqueue(key, () => device.getItem(onDevice(key))));
  }

  /** Hears how another tab of the browser changes a stored list of records. */
  onChangedInOtherTab<Entry>(
    key: StorageKey,
    handler: (before: Entry[], after: Entry[]) => void,
  ): () => void {
    return onStorageChange(onDevice(key), (before, after) =>
      handler(parseRecords(before), parseRecords(after)),
    );
  }

  /** Changes a stored list of records in one turn. A change that answers nothing writes nothing. */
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

/** Removes all that belongs to the current account alone, and what it has of its tenant. */
export const forgetAccountItems = () => {
  for (const key of Object.values(StorageKeys))
    if (!keptAfterSignOut.includes(key)) fireAndForget(store.remove(key));
};

/** One item on the device. Nobody waits for it to be written or removed. */
export const persistedItem = <Value>(key: StorageKey) => ({
  set: (value: Value) => fireAndForget(store.set(key, value)),
  get: () => store.get<Value>(key),
  clear: () => fireAndForget(store.remove(key)),
});

/** A list of records, which reads as empty when there is nothing readable. */
export const persistedList = <Entry>(key: StorageKey) => ({
  ...persistedItem<Entry[]>(key),
  get: () => store.getList<Entry>(key),
});
