/**
 * An asynchronous version of a browser storage. If the browser blocks it, values are only kept in
 * memory, so that users can still sign in.
 */
export function browserStorage(getStorage: () => Storage) {
  const memory = new Map<string, string>();
  const inMemory = {
    getItem: (key: string) => memory.get(key) ?? null,
    setItem: (key: string, text: string) => void memory.set(key, text),
    removeItem: (key: string) => void memory.delete(key),
  };
  const findStorage = () => {
    try {
      return getStorage() ?? inMemory;
    } catch {
      return inMemory;
    }
  };
  const storage = findStorage();
  return {
    getItem: async (key: string): Promise<string | null> => storage.getItem(key),
    setItem: async (key: string, text: string): Promise<void> => storage.setItem(key, text),
    removeItem: async (key: string): Promise<void> => storage.removeItem(key),
  };
}
