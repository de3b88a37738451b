import { onWrittenElsewhere } from '@/platform/otherTabs';
import * as device from '@/platform/storage';
import type { StorageKey } from './storageKeys';

/** What an item reads as: an empty list when there is none. */
export type Stored<Value> = Value | never[];

const onDevice = (key: StorageKey) => `@VANTOREL:${key}`;

const latest = new Map<StorageKey, Promise<unknown>>();

/** Work on one item waits for all earlier work on it, whoever asked for that and however it ended. */
const inTurn = <Result>(key: StorageKey, work: () => Promise<Result>): Promise<Result> => {
  const turn = (latest.get(key) ?? Promise.resolve()).then(work, work);
  latest.set(key, turn);
  return turn;
};

/** What can't be read as a list of records counts as none: it would stay broken for ever. */
const recordsIn = (text: string | null): any[] => {
  try {
    const value = JSON.parse(text ?? '[]');
    return Array.isArray(value) ? value.filter((entry) => entry && typeof entry === 'object') : [];
  } catch {
    return [];
  }
};

/** For writes that nobody waits for: when one is lost, the next read finds what was there before. */
export const unwatched = (write: Promise<unknown>): void => {
  write.catch(() => {});
};

/** The one way to the values on the device. */
export class KeyValueStore {
  async set(key: StorageKey, value: unknown): Promise<true> {
    // now, and not when its turn comes: the caller may change the value meanwhile
    const text = JSON.stringify(value) ?? 'null';
    await inTurn(key, () => device.setItem(onDevice(key), text));
    return true;
  }

  async get<Value = any>(key: StorageKey): Promise<Stored<Value>> {
    const text = await inTurn(key, () => device.getItem(onDevice(key)));
    return text === null ? [] : JSON.parse(text);
  }

  remove(key: StorageKey): Promise<void> {
    return inTurn(key, () => device.removeItem(onDevice(key)));
  }

  /** A stored list of records; empty when there is none, or nothing that can be read as one. */
  async getList<Entry>(key: StorageKey): Promise<Entry[]> {
    return recordsIn(await inTurn(key, () => device.getItem(onDevice(key))));
  }

  /** Hears how another tab of the browser changes a stored list of records. */
  onChangedElsewhere<Entry>(
    key: StorageKey,
    handler: (before: Entry[], after: Entry[]) => void,
  ): () => void {
    return onWrittenElsewhere(onDevice(key), (before, after) =>
      handler(recordsIn(before), recordsIn(after)),
    );
  }

  /** Changes a stored list of records in one turn. A change that answers nothing writes nothing. */
  changeList<Entry>(
    key: StorageKey,
    change: (entries: Entry[]) => Entry[] | undefined | Promise<Entry[] | undefined>,
  ): Promise<void> {
    return inTurn(key, async () => {
      const changed = await change(recordsIn(await device.getItem(onDevice(key))));
      if (changed) await device.setItem(onDevice(key), JSON.stringify(changed));
    });
  }
}
