import { call } from 'redux-saga/effects';
import { EventBus } from '@/core/eventBus';
import { ChatSessionStorage } from '../chatSessionStorage';
import { put } from '../../kit';
import { quiet } from '../../kit/endings';

export const chatSagas = quiet({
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
});
