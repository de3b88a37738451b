import * as SecureStore from 'expo-secure-store';

export interface SecureStorage {
  /** Keys can only contain letters, digits, ".", "-" and "_". */
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

// After a restart of the device, values are readable from the first unlock on, so that background
// work can use them while the screen is locked.
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK };

/** The encrypted storage of the device. Null on the web. */
export const secureStorage: SecureStorage | null = {
  getItem: (key) => SecureStore.getItemAsync(key, options),
  setItem: (key, text) => SecureStore.setItemAsync(key, text, options),
  removeItem: (key) => SecureStore.deleteItemAsync(key, options),
};
