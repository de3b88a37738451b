import { mockDevice } from './mockDevice';

const getItem = async (key: string) => mockDevice.storage.get(key) ?? null;
const setItem = async (key: string, text: string) => void mockDevice.storage.set(key, text);
const removeItem = async (key: string) => void mockDevice.storage.delete(key);

export default {
  getItem,
  setItem,
  removeItem,
  multiSet: async (items: [string, string][]) => void items.map((item) => setItem(...item)),
  multiRemove: async (keys: string[]) => void keys.map(removeItem),
};
