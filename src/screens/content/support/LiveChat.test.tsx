import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { setUpSession } from '@/store/testing/session';
import { LiveChat } from './LiveChat';

const [KARIN, SAMIRA] = [101, 201];
const session = setUpSession();

const openChat = async () => {
  await render(<LiveChat />, session.store);
  await waitUntil(() => screen.queryByTestId('webview'));
  return screen.getByTestId('webview').props.source;
};
const post = (data: string, url = Config.LIVECHAT_URL) =>
  fireEvent(screen.getByTestId('webview'), 'message', { nativeEvent: { data, url } });

test('clears the chat of another user of the device', async () => {
  const chat = { uri: Config.LIVECHAT_URL };
  for (const id of [KARIN, SAMIRA]) {
    await session.signIn(id);
    expect(await openChat()).toMatchObject({ baseUrl: Config.LIVECHAT_URL });
    await post('emptied');
    expect(screen.getByTestId('webview').props.source).toEqual(chat);
    await screen.unmount();
    expect(await openChat()).toEqual(chat);
    await screen.unmount();
  }
});

test('stores whether a chat is open, and plays its sounds only after the user has left the chat', async () => {
  const emitted: string[] = [];
  const [start, stop] = [() => void emitted.push('start'), () => void emitted.push('stop')];
  EventBus.on('startChatSoundNotification', start);
  EventBus.on('stopChatSoundNotification', stop);
  await openChat();
  await post('emptied');
  const postAndRead = async (...message: Parameters<typeof post>) => {
    await post(...message);
    return session.store.getState().user.isChatSessionOpen;
  };
  expect(await postAndRead('onChatStarted', 'https://elsewhere.example/')).toBe(false);
  expect(await postAndRead('toString')).toBe(false);
  expect(await postAndRead('chatOngoing')).toBe(true);
  expect(await postAndRead('visitorNotEngagedInChat')).toBe(false);
  expect(await postAndRead('visitorEngagedInChat')).toBe(true);
  await screen.unmount();
  expect(emitted).toEqual(['stop', 'start']);

  // A message that the page posts after the sign-out doesn't open a chat for the next user.
  await openChat();
  await act(() => session.store.dispatch({ type: 'USER_LOGOUT' }));
  expect(await postAndRead('chatOngoing')).toBe(false);
  EventBus.removeListener('startChatSoundNotification', start);
  EventBus.removeListener('stopChatSoundNotification', stop);
});
