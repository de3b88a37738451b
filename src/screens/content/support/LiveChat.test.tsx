/*
 * Renders the live chat and plays the part of its web page by firing `message` events at the web
 * view. The tests then check the loaded source, the chat state in the store and the sound events.
 * For a user who wasn't the last visitor, a page that clears the storage comes first, so a test
 * has to answer it with a message before the chat page can receive any.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { setUpSession } from '@/store/testing/session';
import { LiveChat } from './LiveChat';

const [KARIN, SAMIRA] = [101, 201];
const session = setUpSession();

/**
 * The last visitor is read from storage asynchronously and a spinner shows until then, hence the
 * wait for the web view.
 */
const openChat = async () => {
  await render(<LiveChat />, session.store);
  await waitUntil(() => screen.queryByTestId('webview'));
  return screen.getByTestId('webview').props.source;
};
const post = (data: string, url = Config.LIVECHAT_URL) =>
  fireEvent(screen.getByTestId('webview'), 'message', { nativeEvent: { data, url } });

// For each user, the first opening loads the clearing page, recognizable by its `baseUrl`. The
// message stores the user as the last visitor, so the second opening goes straight to the chat.
test("clears the previous user's chat when another user opens the chat", async () => {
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

/** Posts a message from the chat page, and returns whether a chat is open afterwards. */
const postAndRead = async (...message: Parameters<typeof post>) => {
  await post(...message);
  return session.store.getState().user.isChatSessionOpen;
};

test('stores whether a support chat is open', async () => {
  await openChat();
  await post('emptied');
  // A known message from another site must not change the state.
  expect(await postAndRead('onChatStarted', 'https://elsewhere.example/')).toBe(false);
  // Every plain object inherits `toString`, so a lookup without `Object.hasOwn` would accept this
  // text as a message.
  expect(await postAndRead('toString')).toBe(false);
  expect(await postAndRead('chatOngoing')).toBe(true);
  expect(await postAndRead('visitorNotEngagedInChat')).toBe(false);
  expect(await postAndRead('visitorEngagedInChat')).toBe(true);
});

test('plays the sounds of an open chat only after the user has left its screen', async () => {
  const emitted: string[] = [];
  const [start, stop] = [() => void emitted.push('start'), () => void emitted.push('stop')];
  EventBus.on('startChatSoundNotification', start);
  EventBus.on('stopChatSoundNotification', stop);
  await openChat();
  await post('emptied');
  await post('chatOngoing');
  // Mounting the chat emits 'stop'. Unmounting emits 'start', but just because 'chatOngoing' has
  // marked the chat as open.
  expect(emitted).toEqual(['stop']);
  await screen.unmount();
  expect(emitted).toEqual(['stop', 'start']);
  EventBus.removeListener('startChatSoundNotification', start);
  EventBus.removeListener('stopChatSoundNotification', stop);
});

test("ignores messages from the support chat's page after a sign-out", async () => {
  await openChat();
  await post('emptied');
  // The web view is still rendered after the sign-out and can post, but the state must stay false.
  await act(() => session.store.dispatch({ type: 'USER_LOGOUT' }));
  expect(await postAndRead('chatOngoing')).toBe(false);
});
