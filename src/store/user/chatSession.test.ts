import { EventBus } from '@/core/eventBus';
import { KeyValueStore, StorageKeys } from '@/core/storage';
import { user as userModule } from '.';
import { ChatSessionStorage } from './chatSession';
import { session, user } from './testing/userSession';

test.each([
  ['an open live chat', 'true', true, ['start']],
  ['a closed live chat', 'false', false, ['stop']],
  ['a live chat without a stored status as closed', undefined, false, []],
])('restores %s', async (_what, status, isOpen, sounds) => {
  const emitted: string[] = [];
  EventBus.on('startChatSoundNotification', () => emitted.push('start'));
  EventBus.on('stopChatSoundNotification', () => emitted.push('stop'));
  if (status) {
    session.store.dispatch(userModule.actions.setChatSessionStatus(status));
    expect(await ChatSessionStorage.getChatSession()).toBe(status);
    session.store.dispatched.length = 0;
  }
  session.store.dispatch({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  await session.store.waitForAction('USER_SET_CHAT_SESSION_STATUS');
  expect([user().isChatSessionOpen, emitted]).toEqual([isOpen, sounds]);
});

test('marks the live chat as closed when no status is stored', async () => {
  session.store.dispatch({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  await session.store.waitForAction('USER_SET_CHAT_SESSION_STATUS');
  expect(await new KeyValueStore().get(StorageKeys.LIVECHAT_SESSION_STATUS_KEY)).toBe(false);
});
