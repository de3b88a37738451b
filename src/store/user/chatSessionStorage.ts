import { KeyValueStore, StorageKeys, unwatched } from '@/core/storage';

const store = new KeyValueStore();

/** Whether a live chat goes on, as the chat screen reports it: "true" or "false". */
export const ChatSessionStorage = {
  setChatSession: (status: unknown) =>
    unwatched(store.set(StorageKeys.LIVECHAT_SESSION_STATUS_KEY, status)),
  getChatSession: () => store.get<string | false>(StorageKeys.LIVECHAT_SESSION_STATUS_KEY),
};
