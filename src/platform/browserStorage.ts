/** What a page may keep; only for as long as it lives where the browser blocks that, so that people can sign in. */
export function browserStorage(find: () => Storage) {
  const memory = new Map<string, string>();
  const inMemory = {
    getItem: (key: string) => memory.get(key) ?? null,
    setItem: (key: string, text: string) => void memory.set(key, text),
    removeItem: (key: string) => void memory.delete(key),
  };
  const allowed = () => {
    try {
      return find() ?? inMemory;
    } catch {
      return inMemory;
    }
  };
  const storage = allowed();
  return {
    getItem: async (key: string): Promise<string | null> => storage.getItem(key),
    setItem: async (key: string, text: string): Promise<void> => storage.setItem(key, text),
    removeItem: async (key: string): Promise<void> => storage.removeItem(key),
  };
}
