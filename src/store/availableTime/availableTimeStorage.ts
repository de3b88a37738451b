import type { AvailabilityRecord } from '@/core/sharedHelpers/availability';
import { keptList, StorageKeys } from '@/core/storage';

const schedules = keptList<AvailabilityRecord>(StorageKeys.AVAILABLE_TIME_KEY);

/** The interpreter's weekly schedules, as last loaded. */
export const AvailableTimeStorage = {
  setAvailableTime: schedules.set,
  getAvailableTime: schedules.get,
  clearAvailableTime: schedules.clear,
};
