import { hasFields } from '@/core/hasFields';
import type { CacheRecord, Stored } from '@/core/storage';
import type { Booking } from './records';

/** The list in what the device keeps of it; nothing when none was kept. */
export const cachedList = <List = Booking[]>(record: Stored<CacheRecord>): List | undefined =>
  hasFields(record) ? JSON.parse(record.data) : undefined;
