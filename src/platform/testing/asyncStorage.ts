import { phone } from './phone';

const getItem = async (key: string) => phone.storage.get(key) ?? null;
const setItem = async (key: string, text: string) => void phone.storage.set(key, text);
const removeItem = async (key: string) => void phone.storage.delete(key);

export default {
  getItem,
  setItem,
  removeItem,
  multiSet: async (items: [string, string][]) => void items.map((item) => setItem(...item)),
  multiRemove: async (keys: string[]) => void keys.map(removeItem),
};
