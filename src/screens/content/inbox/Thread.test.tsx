import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { MediaPicker } from '@/core/mediaPicker';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import * as appState from '@/platform/appState';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import type { Ticket } from '@/store/user/records';
import { UserService } from '@/store/user/service';
import { formatDateTime, daysFromToday, minutesFromNow } from '../../../../dev-server/clock';
import * as deadline from './deadline';
import { Inbox } from './Inbox';
import { ticket } from './testing/ticket';
import { Thread } from './Thread';

const SAMIRA = 201;
const session = setUpSession();
afterEach(() => jest.restoreAllMocks());

const button = (name: string | RegExp) => screen.queryByRole('button', { name });
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
const messageField = () => screen.queryByLabelText('Type a message');
const type = (text: string) => fireEvent.changeText(messageField()!, text);

const open = async (thread: Ticket) => {
  app.scenes.push({ key: 'thread', params: { thread } });
  await render(<Thread thread={thread} />, session.store);
  await waitUntil(
    () => session.requestLines('/inbox?').length && !session.store.getState().user.loading,
  );
};

test('shows the messages of a conversation from oldest to newest, and adds new ones', async () => {
  const id = session.server.sendInboxMessage(SAMIRA, 'Which garage?');
  const created_at = formatDateTime(daysFromToday(-1));
  Object.assign(session.server.data.tickets[0], { created_at });
  session.server.sendInboxMessage(SAMIRA, 'Hello?', { ticket: id });
  await open(await UserService.getInboxById(id));
  const texts = screen.getAllByText(/\?$/).map(({ props }) => [props.children].flat(3).join(''));
  expect(texts).toEqual(['Which garage?', 'Hello?']);
  screen.getByText(created_at);
  expect(session.server.data.tickets[0].unread_reply).toBe(0);

  session.server.sendInboxMessage(SAMIRA, 'Are you there?', { ticket: id });
  session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
  await waitUntil(() => screen.queryByText('Are you there?'));
});

test('marks inbox messages as read only while the user can see them', async () => {
  const id = session.server.sendInboxMessage(SAMIRA, 'Which garage?');
  const thread = await UserService.getInboxById(id);
  const ticketOnServer = session.server.data.tickets[0];
  let isFocused = true;
  const listeners: (() => void)[] = [];
  const returning = jest.spyOn(appState, 'onForeground');
  const navigation = {
    isFocused: () => isFocused,
    getState: () => ({ type: 'stack' }),
    getParent: () => undefined,
    addListener: (_event: string, listener: () => void) => void listeners.push(listener),
  };
  app.scenes.push({ key: 'thread', params: { thread } });
  await render(
    <NavigationContext value={navigation as any}>
      <Inbox />
      <Thread thread={thread} />
    </NavigationContext>,
    session.store,
  );
  const isRead = () => ticketOnServer.unread_reply === 0 && !session.store.getState().user.loading;
  await waitUntil(isRead);

  const receiveMessage = async (text: string) => {
    session.server.sendInboxMessage(SAMIRA, text, { ticket: id });
    const before = session.requestLines('/inbox?').length;
    session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
    await act(() => session.store.waitForAction('SET_NOTIFICATIONS'));
    return () => session.requestLines('/inbox?').length - before;
  };
  const countLoads = await receiveMessage('Hello?');
  await waitUntil(() => countLoads() && isRead());
  expect(countLoads()).toBe(1);

  isFocused = false;
  app.scenes.push({ key: 'dashboard' });
  await receiveMessage('Are you there?');
  expect(ticketOnServer.unread_reply).toBe(1);
  isFocused = true;
  await act(() => listeners.forEach((listener) => listener()));
  await waitUntil(isRead);

  AppState.currentState = 'background';
  await receiveMessage('The day after?');
  expect(ticketOnServer.unread_reply).toBe(1);
  AppState.currentState = 'active';
  await act(() => returning.mock.calls.forEach(([look]) => look()));
  await waitUntil(isRead);
});

test.each([
  [
    'half a minute after a failure',
    () => {
      const timers = jest.spyOn(globalThis, 'setTimeout');
      return () => timers.mock.calls.find(([, delay]) => delay === 30_000)![0]();
    },
  ],
  [
    'after a failure when the user returns to the app',
    () => {
      const returning = jest.spyOn(appState, 'onForeground');
      return () => returning.mock.calls.forEach(([onReturn]) => onReturn());
    },
  ],
])('retries loading new messages %s', async (_when, prepareRetry) => {
  const retry = prepareRetry();
  const id = session.server.sendInboxMessage(SAMIRA, 'Which garage?');
  await open(await UserService.getInboxById(id));
  session.server.fail('GET /inbox/api/inbox', 500, {}, 1);
  session.server.sendInboxMessage(SAMIRA, 'Come at two instead', { ticket: id });
  session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
  await act(() => session.store.waitForAction('LOAD_FAILED'));
  await act(retry);
  await waitUntil(() => screen.queryByText('Come at two instead'));
});

test("shows new messages when the device's clock is ahead and the inbox failed to reload", async () => {
  await open(ticket());
  session.server.fail('GET /inbox/api/inbox?', 500, {}, 1);
  await type('In the garage');
  await press('SEND');
  await waitUntil(() => messageField()!.props.value === '' && screen.queryByText('In the garage'));
  await screen.rerender(<Thread thread={app.scenes.at(-1)!.params!.thread} />);

  session.server.sendInboxMessage(SAMIRA, 'Thank you', { ticket: 9002 });
  const stored = session.server.data.tickets.find(({ id }) => id === 9002)!;
  stored.updated_at = formatDateTime(minutesFromNow(-10));
  session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
  await waitUntil(() => screen.queryByText('Thank you'));
});

const openWith = async (changes: object) => {
  Object.assign(
    session.server.data.tickets.find(({ id }) => id === 9002)!,
    changes,
  );
  await open(ticket());
  return messageField();
};

test.each([
  ['ISSUE_RESOLVED', { booking_issue: { status: 2 }, deadline_date: '2024-03-05 14:30:00' }],
  ['DEADLINE_PASSED_MESSAGE', { deadline_date: formatDateTime(minutesFromNow(-1)) }],
])('shows the text %s instead of the reply field', async (reason, changes) => {
  expect(await openWith(changes)).toBeNull();
  screen.getByText(get(reason));
});

test.each([
  [
    'before the deadline',
    { deadline_date: formatDateTime(minutesFromNow(5)), booking_issue: { status: 1 } },
  ],
  [
    'until the end of the day if the deadline has no time',
    { deadline_date: formatDateTime(daysFromToday(0)).slice(0, 10) },
  ],
  ['despite a damaged comment', { comments: [null] }],
])('shows the reply field %s', async (_when, changes) => {
  expect(await openWith(changes)).not.toBeNull();
});

test('keeps an unsent reply when the user leaves, and sends it even after the deadline', async () => {
  await open(ticket());
  await type('Take <the red door>\nthen up');
  await screen.unmount();
  jest.spyOn(deadline, 'isOver').mockReturnValue(true);
  await open(ticket());
  expect(messageField()!.props.value).toMatch(/^Take/);

  await press('SEND');
  const unchanged = { normalizer: (text: string) => text };
  await waitUntil(() => screen.queryByText('Take <the red door>\nthen up', unchanged));
  screen.getByText(get('DEADLINE_PASSED_MESSAGE'));
});

test('keeps a reply that is being written when staff resolve the issue, and can send it', async () => {
  await open(ticket());
  await type('The bus was late');
  session.server.sendInboxMessage(SAMIRA, 'Never mind', { ticket: 9002 });
  const stored = session.server.data.tickets.find(({ id }) => id === 9002)!;
  stored.booking_issue = { id: 1, status: 2 };
  session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
  await waitUntil(() => screen.queryByText(get('ISSUE_RESOLVED')));
  expect(messageField()!.props.value).toBe('The bus was late');
  await press('SEND');
  await waitUntil(() => screen.queryByText('The bus was late') && !messageField());
});

test('keeps a reply with photos after a failure, so that it can be sent again', async () => {
  const pick = jest.spyOn(MediaPicker, 'onOpenGallery');
  for (const name of ['a.png', 'b.png'])
    pick.mockImplementationOnce(async (onPicked) =>
      onPicked({ uri: mockDevice.addFile(name), type: 'image/png' }, 'gallery'),
    );
  pick.mockImplementationOnce(async (onPicked) => onPicked({}, 'gallery'));
  await open(ticket());
  for (let picks = 0; picks < 3; picks++) await press('GALLERY');
  const attachment = (number: number) => `${get('ATTACHMENT')} ${number}`;
  await fireEvent.press(button(`${get('DELETE')}, ${attachment(1)}`)!);
  expect([1, 2].map((number) => !!screen.queryByText(attachment(number)))).toEqual([true, false]);
  await type('  ');
  expect(button(get('SEND'))).toBeNull();

  session.server.fail('/comments', 500, {}, 1);
  await type('In the garage\nunder the house');
  await press('SEND');
  await waitUntil(() => button(get('SEND')) && app.scenes.at(-1)?.key === 'notificationModal');
  app.scenes.pop();
  expect(screen.getByText(attachment(1))).toBeTruthy();

  const release = session.server.hold('/comments');
  await press('SEND');
  await waitUntil(() => session.requestLines('/comments').length === 2);
  expect(button(get('SEND'))).toBeNull();
  // While a message is being sent, Back doesn't close the conversation: sending can still fail.
  await press('BACK');
  await type('In the garage\nunder the house. And');
  release();
  await waitUntil(() => screen.queryByText(/^In the garage/));
  expect(app.scenes.at(-1)?.key).toBe('thread');
  expect(messageField()!.props.value).toBe('. And');
  expect(screen.queryByText(attachment(1))).toBeNull();

  const [comment] = session.server.data.tickets.find(({ id }) => id === 9002)!.comments;
  expect(comment.attachments).toHaveLength(1);
  await fireEvent.press(screen.getByRole('link', { name: comment.attachments[0].path }));
  await waitUntil(() => mockDevice.viewed.length);
  expect(mockDevice.viewed.at(-1)).toMatch(/\.png$/);
});
