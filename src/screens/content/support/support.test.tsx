/*
 * Runs the inquiry form and the live chat through longer scenarios against a rendered screen, the
 * session's store and its recorded requests. The inquiry tests follow a text from typing to the
 * posted body, including a failed attempt and a second one. The chat tests act as the web page by
 * firing `message` events. Steps within a test build on each other: `sent()` returns all the
 * inquiries posted so far, and a scene has to be popped before the next wait for one.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { Keyboard } from 'react-native';
import { hasUnsentInput } from '@/components';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { ContactForm } from './Contact';
import { LiveChat } from './LiveChat';

const [KARIN, SAMIRA] = [101, 201];
const session = setUpSession();
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
const type = (key: TextKey, text: string) =>
  fireEvent.changeText(screen.getByLabelText(get(key)), text);
/**
 * Includes requests that the server answered with an error, so a failed attempt and its repetition
 * give two entries.
 */
const sent = () => session.requests('POST /api/v3/core/contacts').map(({ body }) => body);

// One test below sets `CONTACT_FORM` to undefined on the shared `Config`, so the values are
// written again before each test.
beforeEach(() => {
  Object.assign(Config, {
    CONTACT_FORM: 'true',
    CUSTOMER_CONTACT: '031-1',
    TRANSLATOR_CONTACT: '031-2',
  });
});

test('sends an inquiry to the mailbox of its topic, and keeps the text after a failure', async () => {
  await render(<ContactForm />, session.store);
  const missing = () => screen.queryAllByText(get('STILL_MISSING')).length;
  await type('SUBJECT', 'My pay');
  // A text of spaces counts as missing. With the subject filled in, one mark is expected and no
  // request.
  await type('MESSAGE', '  ');
  await press('SEND');
  expect([missing(), sent()]).toEqual([1, []]);
  // The mark disappears as soon as the text is filled in, without another press of "Send".
  await type('MESSAGE', 'It is late');
  expect(missing()).toBe(0);

  const subject = get('CUSTOMER_INTERPRETER_MATTER');
  await fireEvent.press(screen.getByRole('button', { name: new RegExp(subject) }));
  // Popping the scene simulates its closing, and leaves the list empty for the waits on
  // `app.scenes.length` further down.
  const { choices, initialChoices, onFinish } = app.scenes.pop()!.params!;
  // The general topic comes first although its id is 2, and it is preselected. The choice at index
  // 2 has id 1, the finance topic.
  expect([choices.map(({ id }: { id: number }) => id), initialChoices]).toEqual([
    [2, 0, 1],
    [choices[0]],
  ]);
  await act(() => onFinish([choices[2]]));
  // Finishing without a choice must keep the finance topic, which the posted recipient confirms
  // later.
  await act(() => onFinish([]));

  // While the keyboard is open, the first press of "Send" only closes it.
  const keyboard = jest.spyOn(Keyboard, 'isVisible').mockReturnValueOnce(true);
  await press('SEND');
  expect(sent()).toEqual([]);
  keyboard.mockRestore();
  // Just one request fails, so the first press below ends in an error and the second succeeds with
  // the same text.
  session.server.fail('/core/contacts', 500, {}, 1);
  await press('SEND');
  await waitUntil(() => app.scenes.length);
  // The error scene is popped as well as checked. If it stayed, the next wait would end at once,
  // before the second answer.
  expect(app.scenes.pop()!.params!.label).toBe(get('SOMETHING_WENT_WRONG'));
  await press('SEND');
  await waitUntil(() => app.scenes.length);
  // Index 0 is the failed attempt, index 1 the repeated one. Its content shows that the failure
  // changed neither the text nor the topic.
  expect(sent()[1]).toEqual({
    name: 'Samira Haddad',
    email: 'samira@example.com',
    subject: 'My pay',
    message: 'It is late',
    recipients: expect.stringMatching(/^finance@/),
  });
  expect(screen.getByLabelText(get('SUBJECT')).props.value).toBe('');
  expect(hasUnsentInput()).toBe(false);
  // Success has emptied both fields, so this press marks two of them and the number of requests
  // stays at 2.
  await press('SEND');
  expect([missing(), sent().length]).toEqual([2, 2]);
  // The topic outlasts a successful sending; the change of language that follows is what brings
  // the general topic back.
  expect(screen.getByText(new RegExp(get('FINANCE_ISSUES')))).toBeTruthy();
  await act(() =>
    session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'some other' }),
  );
  expect(screen.getByText(new RegExp(subject))).toBeTruthy();
});

test('keeps the topic of an unsent inquiry, so that it reaches the same mailbox', async () => {
  await render(<ContactForm />, session.store);
  await type('SUBJECT', 'My pay');
  await type('MESSAGE', 'It is late');
  await press('CUSTOMER_INTERPRETER_MATTER');
  const { choices, onFinish } = app.scenes.pop()!.params!;
  await act(() => onFinish([choices[2]]));
  // Another `key` forces a new mount, so whatever is sent next must come from the draft and not
  // from the component's state.
  await screen.rerender(<ContactForm key="reopened" />);
  await press('SEND');
  await waitUntil(() => sent().length);
  expect(sent()).toMatchObject([{ recipients: expect.stringMatching(/^finance@/) }]);
});

test('keeps the form open while the inquiry is being sent', async () => {
  app.scenes.push({ key: 'dashboard' }, { key: 'contactForm' });
  await render(<ContactForm />, session.store);
  await type('SUBJECT', 'My pay');
  await type('MESSAGE', 'It is late');
  // The held answer keeps the inquiry in progress, and the failure is set up before sending so
  // that it applies to this request.
  const release = session.server.hold('/core/contacts');
  session.server.fail('/core/contacts', 500, {}, 1);
  await press('SEND');
  await press('BACK');
  // Still both scenes: "Back" has no effect during the sending. The third scene awaited below is
  // the one that opens after the failure.
  expect(app.scenes).toHaveLength(2);
  release();
  await waitUntil(() => app.scenes.length === 3);
  expect(screen.getByLabelText(get('MESSAGE')).props.value).toBe('It is late');
});

test.each([
  ['customers', KARIN, 'CUSTOMER_SUPPORT', '031-1'],
  ['interpreters', SAMIRA, 'TRANSLATOR_CONTACT', '031-2'],
])(
  'shows %s an address and a phone number if the brand has no contact form',
  async (_, id, label, number) => {
    // Hides the form's tab, which leaves two tabs and makes the address the first one shown.
    Config.CONTACT_FORM = undefined;
    await session.signIn(id);
    await render(<ContactForm />, session.store);
    expect(screen.getAllByRole('tab')).toHaveLength(2);
    expect(screen.getByText(`${get(label)}:`)).toBeTruthy();
    expect(screen.getByText(number)).toBeTruthy();
  },
);

/** Opens the chat, and returns the source of its first page. */
const openChat = async () => {
  // The web view appears only after the last visitor has been read from storage, so the source
  // can't be read right after rendering.
  await render(<LiveChat />, session.store);
  await waitUntil(() => screen.queryByTestId('webview'));
  return screen.getByTestId('webview').props.source;
};
/**
 * `url` is the page that the message claims to come from. It defaults to the chat's own address,
 * and a test passes another one to check that foreign messages are ignored.
 */
const post = (data: string, url = Config.LIVECHAT_URL) =>
  fireEvent(screen.getByTestId('webview'), 'message', { nativeEvent: { data, url } });

// In the second round the stored visitor is the first user, so the storage is cleared again.
// Opening the chat twice per user shows that the same user's chat isn't cleared a second time.
test('clears the chat of the previous user of the device', async () => {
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

test('follows the state that the chat page reports, and turns the sound on when the user leaves the chat', async () => {
  const emitted: string[] = [];
  // `void` drops the new length that `push` returns, so the listeners return nothing.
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
  // `toString` is inherited by plain objects, so this checks that just the listed messages are
  // accepted.
  expect(await postAndRead('toString')).toBe(false);
  expect(await postAndRead('chatOngoing')).toBe(true);
  expect(await postAndRead('visitorNotEngagedInChat')).toBe(false);
  expect(await postAndRead('visitorEngagedInChat')).toBe(true);
  await screen.unmount();
  // 'stop' comes from opening the chat and 'start' from leaving it while a chat is open. The
  // messages in between emit nothing.
  expect(emitted).toEqual(['stop', 'start']);

  // A message that the page posts after the sign-out doesn't open a chat for the next user.
  await openChat();
  // No 'emptied' was needed this time, because the same user chatted last and the chat page loads
  // directly.
  await act(() => session.store.dispatch({ type: 'USER_LOGOUT' }));
  expect(await postAndRead('chatOngoing')).toBe(false);
  // The event bus is shared, so listeners that stayed would go on recording events after this
  // test.
  EventBus.removeListener('startChatSoundNotification', start);
  EventBus.removeListener('stopChatSoundNotification', stop);
});
