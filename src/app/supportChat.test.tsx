import { act, fireEvent, screen } from '@testing-library/react-native';
import { Config } from '@/core/config';
import { Router } from '@/core/router';
import { get, type TextKey } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { closeApp, openApp, settle } from './testing/openApp';

const session = setUpSession();
afterEach(closeApp);

const press = async (key: TextKey) => {
  await fireEvent.press(screen.getAllByText(get(key)).at(-1)!);
  await settle(session);
};
const open = async (key: 'contactForm' | 'translatorMyBooking') => {
  await act(async () => Router.open(key));
  await settle(session);
};
/** The visible web page of the chat. Only this very instance contains the text that was typed. */
const chatPage = () => screen.getByTestId('webview');
const startChat = async () => {
  for (const data of ['emptied', 'onChatStarted'])
    await fireEvent(chatPage(), 'message', { nativeEvent: { data, url: Config.LIVECHAT_URL } });
  return chatPage();
};

test.each<[string, () => Promise<void>]>([
  [
    'by the bar on another screen',
    async () => {
      await open('translatorMyBooking');
      await press('OPEN_CHAT_SESSION');
    },
  ],
  [
    'by the bar after another tab of the contact form',
    async () => {
      await press('ADDRESS');
      await open('translatorMyBooking');
      await press('OPEN_CHAT_SESSION');
    },
  ],
  [
    'by the tabs of the contact form',
    async () => {
      await press('ADDRESS');
      await press('LIVECHAT');
    },
  ],
])('keeps the text that is being typed in the chat when the user returns %s', async (_, leave) => {
  await openApp(session, ['contactForm']);
  await press('LIVECHAT');
  const page = await startChat();
  await leave();
  expect(chatPage() === page).toBe(true);
});

test("returns from the contact form to the chat that is open on the chat's own screen", async () => {
  await openApp(session, ['livechat']);
  const page = await startChat();
  await open('contactForm');
  await press('LIVECHAT');
  expect(chatPage() === page).toBe(true);
});
