import { browserStorage } from './browserStorage';

test('stores values in memory if the browser blocks the storage', async () => {
  const storage = browserStorage(() => {
    throw new Error('SecurityError');
  });
  expect(await storage.getItem('token')).toBeNull();
  await storage.setItem('token', 'secret');
  expect(await storage.getItem('token')).toBe('secret');
  await storage.removeItem('token');
  expect(await storage.getItem('token')).toBeNull();
});
