import { getItem, removeItem, setItem } from './storage.android';
import { mockDevice } from './testing/mockDevice';

const sizes = () => [...mockDevice.storage.values()].map((text) => Buffer.byteLength(text));

test('Android, which reads 2 MB at once, keeps longer lists too, and removes all of them', async () => {
  const long = `"${'å😀'.repeat(900_000)}"`;
  await setItem('list', long);
  expect(Math.max(...sizes())).toBeLessThan(2_000_000);
  expect(await getItem('list')).toBe(long);
  await setItem('list', long.slice(0, 1_300_000));
  expect(await getItem('list')).toBe(long.slice(0, 1_300_000));
  await setItem('list', '3');
  expect([...mockDevice.storage]).toEqual([['list', '3']]);

  await setItem('list', long);
  await removeItem('list');
  expect([await getItem('list'), mockDevice.storage.size]).toEqual([null, 0]);
});

test('an item that Android can’t read any more is replaced', async () => {
  jest.spyOn(mockDevice.storage, 'get').mockImplementationOnce(() => {
    throw new Error('Row too big to fit into CursorWindow');
  });
  await setItem('list', '[]');
  expect(await getItem('list')).toBe('[]');
});
