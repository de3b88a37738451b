/*
 * Tests the Android storage, which splits long texts, and the plain one, both on the map in
 * `mockDevice.storage`.
 */
import * as storage from './storage';
import { getItem, removeItem, setItem } from './storage.android';
import { mockDevice } from './testing/mockDevice';

const sizes = () => [...mockDevice.storage.values()].map((text) => Buffer.byteLength(text));

test("splits a text that exceeds Android's size limit into several stored parts", async () => {
  // 2,700,002 UTF-16 units, or about 5.4 MB. Unit 600,000 is the first half of an emoji, so the
  // first part ends one unit earlier.
  const long = `"${'å😀'.repeat(900_000)}"`;
  await setItem('list', long);
  expect(Math.max(...sizes())).toBeLessThan(2_000_000);
  expect(await getItem('list')).toBe(long);
  // Needs three parts instead of five, so the last two keys are removed.
  await setItem('list', long.slice(0, 1_300_000));
  expect(await getItem('list')).toBe(long.slice(0, 1_300_000));
  await setItem('list', '3');
  expect([...mockDevice.storage]).toEqual([['list', '3']]);

  await setItem('list', long);
  await removeItem('list');
  expect([await getItem('list'), mockDevice.storage.size]).toEqual([null, 0]);
});

test("overwrites a stored item that Android can't read", async () => {
  // Only the first read fails: the one in which `setItem` looks for old parts.
  jest.spyOn(mockDevice.storage, 'get').mockImplementationOnce(() => {
    throw new Error('Row too big to fit into CursorWindow');
  });
  await setItem('list', '[]');
  expect(await getItem('list')).toBe('[]');
});

test('stores, returns and removes texts on iOS', async () => {
  await storage.setItem('a', '1');
  expect(await storage.getItem('a')).toBe('1');
  await storage.removeItem('a');
  expect(await storage.getItem('a')).toBeNull();
});
