import { KeyValueStore, StorageKeys, unwatched } from '@/core/storage';
import type { TempLocation } from './service';

const store = new KeyValueStore();

/** The user's temporary locations, as last loaded. */
export const TempLocationStorage = {
  setTempLocation: (locations: TempLocation[]) =>
    unwatched(store.set(StorageKeys.TEMP_LOCATION_KEY, locations)),
  getTempLocation: () => store.getList<TempLocation>(StorageKeys.TEMP_LOCATION_KEY),
};
