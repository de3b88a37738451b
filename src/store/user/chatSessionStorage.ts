import { keptItem, StorageKeys } from '@/core/storage';

const status = keptItem<unknown>(StorageKeys.LIVECHAT_SESSION_STATUS_KEY);

/** Whether a live chat goes on, as the chat screen reports it: "true" or "false". */
export const ChatSessionStorage = { setChatSession: status.set, getChatSession: status.get };
