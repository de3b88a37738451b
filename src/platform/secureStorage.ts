import * as SecureStore from 'expo-secure-store';

export interface SecureStorage {
  /** Keys hold only letters, digits, ".", "-" and "_". */
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

// Readable after the first unlock, so that work in the background can use it behind a locked screen.
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK };

/** The device's protected storage; null where there is none. */
export const secureStorage: SecureStorage | null = {
  getItem: (key) => SecureStore.getItemAsync(key, options),
  setItem: (key, text) => SecureStore.setItemAsync(key, text, options),
  removeItem: (key) => SecureStore.deleteItemAsync(key, options),
};
