import { mockDevice } from './mockDevice';

function checkKey(key: string): string {
  if (!/^[\w.-]+$/.test(key)) throw new Error(`The protected storage rejects the key "${key}"`);
  return key;
}

export const getItemAsync = async (key: string) =>
  mockDevice.secureStorage.get(checkKey(key)) ?? null;

export async function setItemAsync(key: string, text: string): Promise<void> {
  mockDevice.secureStorage.set(checkKey(key), text);
}

export async function deleteItemAsync(key: string): Promise<void> {
  mockDevice.secureStorage.delete(checkKey(key));
}
