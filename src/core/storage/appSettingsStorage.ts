import { KeyValueStore, unwatched } from './keyValueStore';
import { StorageKeys } from './storageKeys';

/** Each write replaces the whole record, so that it holds one of the two. */
export type AppSettings = { fontClass?: number; sizeFactor?: number };

const store = new KeyValueStore();

export class AppSettingsStorage {
  setAppSettings(settings: AppSettings) {
    unwatched(store.set(StorageKeys.APP_SETTINGS_KEY, settings));
  }

  getAppSettings() {
    return store.get<AppSettings>(StorageKeys.APP_SETTINGS_KEY);
  }

  clearAppSettings() {
    unwatched(store.remove(StorageKeys.APP_SETTINGS_KEY));
  }

  /** The week in which the last optional update prompt was shown. */
  setWeekNum(week: number) {
    unwatched(store.set(StorageKeys.APP_WEEKNUM_KEY, week));
  }

  getWeekNum() {
    return store.get<number>(StorageKeys.APP_WEEKNUM_KEY);
  }
}
