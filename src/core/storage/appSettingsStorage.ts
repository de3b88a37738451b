import { keptItem } from './keptItem';
import { StorageKeys } from './storageKeys';

/** Each write replaces the whole record, so that it holds one of the two. */
export type AppSettings = { fontClass?: number; sizeFactor?: number };

const settings = keptItem<AppSettings>(StorageKeys.APP_SETTINGS_KEY);
const week = keptItem<number>(StorageKeys.APP_WEEKNUM_KEY);

export class AppSettingsStorage {
  setAppSettings = settings.set;
  getAppSettings = settings.get;
  clearAppSettings = settings.clear;

  /** The week in which the last optional update prompt was shown. */
  setWeekNum = week.set;
  getWeekNum = week.get;
}
