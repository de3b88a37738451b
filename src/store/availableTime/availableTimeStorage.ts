import type { AvailabilityRecord } from '@/core/sharedHelpers/availability';
import { KeyValueStore, StorageKeys, unwatched } from '@/core/storage';

const store = new KeyValueStore();

/** The interpreter's weekly schedules, as last loaded. */
export const AvailableTimeStorage = {
  setAvailableTime: (schedules: AvailabilityRecord[]) =>
    unwatched(store.set(StorageKeys.AVAILABLE_TIME_KEY, schedules)),
  getAvailableTime: () => store.getList<AvailabilityRecord>(StorageKeys.AVAILABLE_TIME_KEY),
  clearAvailableTime: () => unwatched(store.remove(StorageKeys.AVAILABLE_TIME_KEY)),
};
