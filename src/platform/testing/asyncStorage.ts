import { phone } from './phone';

export default {
  getItem: async (key: string) => phone.storage.get(key) ?? null,
  setItem: async (key: string, text: string) => void phone.storage.set(key, text),
  removeItem: async (key: string) => void phone.storage.delete(key),
};
