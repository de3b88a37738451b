import { mockDevice } from './mockDevice';

function checked(key: string): string {
  if (!/^[\w.-]+$/.test(key)) throw new Error(`The protected storage refuses the key "${key}"`);
  return key;
}

export const getItemAsync = async (key: string) =>
  mockDevice.secureStorage.get(checked(key)) ?? null;

export async function setItemAsync(key: string, text: string): Promise<void> {
  mockDevice.secureStorage.set(checked(key), text);
}

export async function deleteItemAsync(key: string): Promise<void> {
  mockDevice.secureStorage.delete(checked(key));
}
