import { keptList, StorageKeys } from '@/core/storage';
import type { TempLocation } from './service';

const locations = keptList<TempLocation>(StorageKeys.TEMP_LOCATION_KEY);

/** The user's temporary locations, as last loaded. */
export const TempLocationStorage = {
  setTempLocation: locations.set,
  getTempLocation: locations.get,
};
