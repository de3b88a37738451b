/*
 * Runs KeyValueStore against the mock device: JSON round trips, missing items, overlapping
 * operations, a full storage and broken lists. The tests create new stores freely, because both
 * the data and the queue of each key are shared between instances.
 */
import { mockDevice } from '@/platform/testing/mockDevice';
import { KeyValueStore } from './keyValueStore';
import { StorageKeys } from './storageKeys';

const { LANGUAGES_KEY, TRANSLATORS_KEY } = StorageKeys;

beforeEach(() => mockDevice.storage.clear());

test.each([[null], ['true'], [false], [12], [{ a: [1, 'b'] }]])(
  'stores and reads the JSON value %j',
  async (value) => {
    await new KeyValueStore().set(TRANSLATORS_KEY, value);
    // Checks the literal key, so that a changed prefix or key value, which would orphan the data
    // of installed apps, fails here.
    expect(mockDevice.storage.get('@VANTOREL:INTERPRETER')).toBe(JSON.stringify(value));
    expect(await new KeyValueStore().get(TRANSLATORS_KEY)).toEqual(value);
  },
);

test('reads a missing or removed item as an empty list', async () => {
  const store = new KeyValueStore();
  expect(await store.get(LANGUAGES_KEY)).toEqual([]);
  await store.set(LANGUAGES_KEY, 1);
  await store.remove(LANGUAGES_KEY);
  await store.remove(LANGUAGES_KEY);
  expect(await store.get(LANGUAGES_KEY)).toEqual([]);
});

test('stores a value as it was at the time of the call, even if it changes before the write', async () => {
  const list = ['sv'];
  // `set` serializes before its first await, so the text is already ["sv"] when "da" is added. The
  // `get` below waits in the queue behind this write.
  void new KeyValueStore().set(LANGUAGES_KEY, list);
  list.push('da');
  expect(await new KeyValueStore().get(LANGUAGES_KEY)).toEqual(['sv']);
});

test('applies overlapping changes to a stored item in order, even if one fails', async () => {
  const add = (id: number) =>
    new KeyValueStore().changeList<{ id: number }>(LANGUAGES_KEY, async (entries) => {
      // The delays are 4, 3 and 2 ms, so without the queue the last change would finish first, and
      // each would start from an empty list.
      await new Promise((resolve) => setTimeout(resolve, 5 - id));
      if (id === 2) throw new Error('full');
      return [...entries, { id }];
    });
  const ends = await Promise.allSettled([add(1), add(2), add(3)]);
  expect(ends.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled']);
  expect(await new KeyValueStore().get(LANGUAGES_KEY)).toEqual([{ id: 1 }, { id: 3 }]);
});

test('deletes cached lists if the storage is full, except when storing another cached list', async () => {
  const { storage } = mockDevice;
  const add = storage.set.bind(storage);
  jest.spyOn(storage, 'set').mockImplementation((key, text) => {
    // Simulates room for two items: a third key is refused, but an existing one can be
    // overwritten.
    if (storage.size === 2 && !storage.has(key)) throw new Error('The disk is full');
    return add(key, text);
  });
  const store = new KeyValueStore();
  const { MY_BOOKING_KEY, BOOKING_HISTORY_KEY, BOOKINGS_TO_REPORT, USER_KEY } = StorageKeys;
  await store.set(MY_BOOKING_KEY, [1]);
  await store.set(BOOKING_HISTORY_KEY, [2]);
  // This key is a cached list itself, so the write fails at once and the other two lists stay.
  await expect(store.set(BOOKINGS_TO_REPORT, [3])).rejects.toThrow('full');
  expect(storage.size).toBe(2);
  // The first attempt fails, the cached lists are removed, and the retry leaves USER as the only
  // item.
  await store.changeList(USER_KEY, () => [{ id: 1 }]);
  expect([...storage.keys()]).toEqual(['@VANTOREL:USER']);
  jest.restoreAllMocks();
});

// The first text isn't valid JSON, the next three are valid but not arrays, and the last is an
// array whose entries are all dropped because they aren't objects.
test.each(['{"id":', '"text"', '{"id":1}', 'null', '[null,3]'])(
  'reads the broken list %s as empty, and replaces it with the next change',
  async (text) => {
    mockDevice.storage.set('@VANTOREL:LANGUAGES', text);
    const store = new KeyValueStore();
    expect(await store.getList(LANGUAGES_KEY)).toEqual([]);
    await store.changeList(LANGUAGES_KEY, (entries) => [...entries, { id: 1 }]);
    expect(await store.get(LANGUAGES_KEY)).toEqual([{ id: 1 }]);
  },
);
