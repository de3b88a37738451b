import { keptList } from './keptItem';
import { StorageKeys } from './storageKeys';

const times = keptList<any>(StorageKeys.UNAVAILABLE_TIME_KEY);

/** The times at which the interpreter can't work, as last loaded. */
export class UnavailableTimeStorage {
  setUnavailableTime = times.set;
  getUnavailableTime = times.get;
  clearUnavailableTime = times.clear;
}
