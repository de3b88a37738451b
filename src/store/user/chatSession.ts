import { call } from '@redux-saga/core/effects';
import { EventBus } from '@/core/eventBus';
import { persistedItem, StorageKeys } from '@/core/storage';
import { ignoreErrors, put, surviveSignOut } from '../kit';

const storedStatus = persistedItem<unknown>(StorageKeys.LIVECHAT_SESSION_STATUS_KEY);

/** Stores whether a live chat is open, as "true" or "false". */
export const ChatSessionStorage = {
  setChatSession: storedStatus.set,
  getChatSession: storedStatus.get,
};

declare module '@/core/appStore' {
  interface ActionFields {
    USER_SET_CHAT_SESSION_STATUS: { payload: string | false };
  }
}

export const chatSagas = [
  ...surviveSignOut({
    *USER_SET_CHAT_SESSION_STATUS({ payload }) {
      yield call(ChatSessionStorage.setChatSession, payload);
    },
    // Forget the open chat: after a restart, the next user would see the bar that leads to it.
    *USER_LOGOUT() {
      yield call(ChatSessionStorage.setChatSession, false);
    },
  }),
  ...ignoreErrors({
    *USER_GET_CHAT_SESSION_STATUS() {
      const stored = yield call(ChatSessionStorage.getChatSession);
      const status = typeof stored === 'string' && stored;
      yield put({ type: 'USER_SET_CHAT_SESSION_STATUS', payload: status || false });
      if (!status) return;
      EventBus.emit(
        status === 'true' ? 'startChatSoundNotification' : 'stopChatSoundNotification',
        true,
      );
    },
  }),
];
