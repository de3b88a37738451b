import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { formatDateTime, daysFromToday, minutesFromNow } from '../../../../dev-server/clock';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { MediaPicker } from '@/core/mediaPicker';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import * as appInFront from '@/platform/appState';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import { UserService } from '@/store/user/service';
import type { BookingIssueComment, Ticket } from '@/store/user/records';
import * as deadline from './deadline';
import { Inbox } from './Inbox';
import { ActionsList, ReplyToIssue } from './Issues';
import { Thread } from './Thread';

const SAMIRA = 201;
const session = setUpSession();
afterEach(() => jest.restoreAllMocks());
const button = (name: string | RegExp) => screen.queryByRole('button', { name });
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
const type = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);

const photo = (name: string) => {
  const uri = `${mockDevice.documents}/${name}`;
  writeFileSync(fileURLToPath(uri), name);
  return { uri, type: 'image/png' };
};

const ticket = (changes: Partial<Ticket> = {}): Ticket => ({
  id: 9002,
  title: '<p>Parkering vid <b>tingsrätten</b></p>',
  body: '<p>Var kan jag parkera?</p>',
  updated_at: '2026-05-04 10:15:00',
  requester: { name: 'samira', email: 'samira@example.com' },
  ...changes,
});

test('lists conversations with their deadlines, and marks unread ones', async () => {
  const show = (payload: Ticket[]) =>
    act(() => session.store.dispatch({ type: 'USER_SET_INBOX', payload }));
  session.server.fail('/api/inbox', 500, {}, 1);
  await render(<Inbox />, session.store);
  await screen.findByRole('alert');
  expect(screen.queryByText(get('NO_DATA'))).toBeNull();

  const comment = { id: 1, body: '', updated_at: '', author: null };
  const deadline_date = '2024-03-05 14:30:00';
  await show([
    ticket({ unread_reply: 1, comments: [comment, { ...comment, id: 2 }], deadline_date }),
    ticket({ id: 2, title: 'Faktura', unread_reply: 0 }),
  ]);
  expect(screen.getAllByTestId('unread')).toHaveLength(1);
  expect(screen.getByText('3')).toBeTruthy();
  expect(screen.getByText(/^Please reply before 05 mar 2024 14:30$/i)).toBeTruthy();
  expect(screen.getAllByText('s')).toHaveLength(2);
  await fireEvent.press(
    screen.getByRole('button', { name: /^samira, Unread, #9 0 0 2, Parkering vid tingsrätten/ }),
  );
  expect(app.scenes.at(-1)).toMatchObject({ key: 'thread', params: { thread: { id: 9002 } } });
});

test('reloads the inbox for a new message, but not while another tab is open', async () => {
  app.scenes.push({ key: 'subInbox' });
  await render(<Inbox />, session.store);
  await session.store.waitForAction('USER_SET_INBOX');
  session.server.sendInboxMessage(SAMIRA, 'Which garage?');
  session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
  await screen.findByRole('button', { name: /Meddelande från Vantorel/ });

  // Wait for the spinner to close before switching to another tab.
  await waitUntil(() => !session.store.getState().user.loading);
  const countLoads = () => session.requestLines('/inbox?').length;
  const before = countLoads();
  app.scenes.push({ key: 'subPotentialbooking' });
  const newest = () => session.store.getState().notifications.notifications[0].id;
  const known = newest();
  session.server.sendInboxMessage(SAMIRA, 'Hello?');
  session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
  await waitUntil(() => newest() !== known);
  expect(session.store.getState().user.loading).toBe(false);
  expect(countLoads()).toBe(before);
});

describe('Thread', () => {
  const open = async (thread: Ticket) => {
    app.scenes.push({ key: 'thread', params: { thread } });
    await render(<Thread thread={thread} />, session.store);
    await waitUntil(
      () => session.requestLines('/inbox?').length && !session.store.getState().user.loading,
    );
  };

  test('shows the messages from oldest to newest, and adds new ones', async () => {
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

  test('marks messages as read only while the user can see them, and loads the inbox once for each', async () => {
    const id = session.server.sendInboxMessage(SAMIRA, 'Which garage?');
    const thread = await UserService.getInboxById(id);
    const ticketOnServer = session.server.data.tickets[0];
    let isFocused = true;
    const listeners: (() => void)[] = [];
    const returning = jest.spyOn(appInFront, 'onForeground');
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
    const isRead = () =>
      ticketOnServer.unread_reply === 0 && !session.store.getState().user.loading;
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
      'half a minute later',
      () => {
        const timers = jest.spyOn(globalThis, 'setTimeout');
        return () => timers.mock.calls.find(([, delay]) => delay === 30_000)![0]();
      },
    ],
    [
      'when the user returns to the app',
      () => {
        const returning = jest.spyOn(appInFront, 'onForeground');
        return () => returning.mock.calls.forEach(([onReturn]) => onReturn());
      },
    ],
  ])('retries after new messages failed to load: %s', async (_when, prepareRetry) => {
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

  const openWith = async (changes: object) => {
    Object.assign(
      session.server.data.tickets.find(({ id }) => id === 9002)!,
      changes,
    );
    await open(ticket());
    return screen.queryByLabelText('Type a message');
  };

  test.each([
    ['ISSUE_RESOLVED', { booking_issue: { status: 2 }, deadline_date: '2024-03-05 14:30:00' }],
    ['DEADLINE_PASSED_MESSAGE', { deadline_date: formatDateTime(minutesFromNow(-1)) }],
  ])('shows %s instead of the reply field', async (reason, changes) => {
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

  test('keeps unsent text when the user leaves, and lets them send it after the deadline', async () => {
    await open(ticket());
    await type('Type a message', 'Take <the red door>\nthen up');
    await screen.unmount();
    jest.spyOn(deadline, 'isOver').mockReturnValue(true);
    await open(ticket());
    expect(screen.getByLabelText('Type a message').props.value).toMatch(/^Take/);

    await press('SEND');
    const unchanged = { normalizer: (text: string) => text };
    await waitUntil(() => screen.queryByText('Take <the red door>\nthen up', unchanged));
    screen.getByText(get('DEADLINE_PASSED_MESSAGE'));
  });

  test('sends a reply with photos, and keeps it after a failure', async () => {
    const pick = jest.spyOn(MediaPicker, 'onOpenGallery');
    for (const name of ['a.png', 'b.png'])
      pick.mockImplementationOnce(async (onPicked) => onPicked(photo(name), 'gallery'));
    pick.mockImplementationOnce(async (onPicked) => onPicked({}, 'gallery'));
    await open(ticket());
    for (let picks = 0; picks < 3; picks++) await press('GALLERY');
    const attachment = (number: number) => `${get('ATTACHMENT')} ${number}`;
    await fireEvent.press(button(`${get('DELETE')}, ${attachment(1)}`)!);
    expect([1, 2].map((number) => !!screen.queryByText(attachment(number)))).toEqual([true, false]);
    await type('Type a message', '  ');
    expect(button(get('SEND'))).toBeNull();

    session.server.fail('/comments', 500, {}, 1);
    await type('Type a message', 'In the garage\nunder the house');
    await press('SEND');
    await waitUntil(() => button(get('SEND')) && app.scenes.at(-1)?.key === 'notificationModal');
    app.scenes.pop();
    expect(screen.getByText(attachment(1))).toBeTruthy();

    const release = session.server.hold('/comments');
    await press('SEND');
    await waitUntil(() => session.requestLines('/comments').length === 2);
    expect(button(get('SEND'))).toBeNull();
    // The conversation can't be closed while sending, because the request can still fail.
    await press('BACK');
    await type('Type a message', 'In the garage\nunder the house. And');
    release();
    await waitUntil(() => screen.queryByText(/^In the garage/));
    expect(app.scenes.at(-1)?.key).toBe('thread');
    expect(screen.getByLabelText('Type a message').props.value).toBe('. And');
    expect(screen.queryByText(attachment(1))).toBeNull();

    const [comment] = session.server.data.tickets.find(({ id }) => id === 9002)!.comments;
    expect(comment.attachments).toHaveLength(1);
    await fireEvent.press(screen.getByRole('link', { name: comment.attachments[0].path }));
    await waitUntil(() => mockDevice.viewed.length);
    expect(mockDevice.viewed.at(-1)).toMatch(/\.png$/);
  });
});

describe('questions about bookings', () => {
  const firstIssue = async () => (await UserService.myIssues())[0];
  const deadlineAt16 = '2030-03-04 16:00:00';
  const withDeadline = (
    issue: BookingIssueComment,
    deadline_date: string,
    actions = 'reply,UPLOAD',
  ) => ({
    ...issue,
    assigned_users: [{ pivot: { actions, deadline_date } }],
  });

  test('lists a question until it is answered', async () => {
    session.store.dispatch({ type: 'USER_GET_MY_ISSUES' });
    await session.store.waitForAction('USER_SET_MY_ISSUES');
    const issue = await firstIssue();
    await render(<ActionsList issueKey="low_feedback" />, session.store);
    await fireEvent.press(button(new RegExp(`^${get('BOOKING_ID')}`))!);
    expect(app.scenes.at(-1)).toMatchObject({ key: 'replyToIssue', params: { issue } });
    await act(() => session.store.dispatch({ type: 'USER_SET_MY_ISSUES', payload: {} }));
    expect(screen.getByText(get('NO_DATA'))).toBeTruthy();
  });

  test('sends the answer with a document to the server and to the inbox', async () => {
    const issue = withDeadline(await firstIssue(), deadlineAt16);
    app.scenes.push({ key: 'replyToIssue', params: { issue } });
    await render(<ReplyToIssue issue={issue} />, session.store);
    expect(screen.getByText('Your Action Required (Deviant feedback)')).toBeTruthy();
    expect(screen.getByText(/^Please reply by: 4 mar 2030 at 16.00$/i)).toBeTruthy();
    await press('SUBMIT');
    expect(screen.getByText(get('STILL_MISSING'))).toBeTruthy();
    await fireEvent.press(screen.getByRole('button', { name: get('TAP_HERE_TO_UPLOAD') }));
    const { callback } = app.scenes.pop()!.params!;
    await act(() => callback(photo('ticket.png'), 'gallery'));
    await type(`${get('LOW_FEEDBACK')} ${get('EXPLANATION')}`, 'The bus was late');
    await press('SUBMIT');
    await waitUntil(() => !app.scenes.some(({ key }) => key === 'replyToIssue'));

    const { id, booking_issue_id, booking_issue } = issue;
    const [reply] = session.requests(`/booking-issues/${booking_issue_id}/comment`);
    expect(reply.body).toMatchObject({
      comment: 'The bus was late',
      comment_files: [{ extension: 'png', file_name: 'attachment' }],
      comment_id: id,
      sent_to_user_id: SAMIRA,
      recent_comment_id: id,
    });
    const [ticket] = session.requests('POST /inbox/api/tickets');
    expect(ticket.body).toMatchObject({
      requester: { name: 'Samira Haddad', email: 'samira@example.com' },
      title: `RE: Viktigt: Vi behöver din återkoppling rörande en bokning (bokn.nr #${booking_issue!.booking_id})`,
      body: 'The bus was late',
      vt_user_id: SAMIRA,
      booking_issue_id: id,
      attachments: [{ extension: 'png', filename: 'attachment' }],
    });
  });

  test('accepts no answer after the deadline, and documents only if the question asks for them', async () => {
    const issue = await firstIssue();
    const fields = () => [button(get('SUBMIT')), button(get('TAP_HERE_TO_UPLOAD'))].map(Boolean);
    const show = async (shown: BookingIssueComment) => {
      await render(<ReplyToIssue issue={shown} />, session.store);
      return fields();
    };
    expect(await show(withDeadline(issue, '2024-03-05'))).toEqual([false, false]);
    expect(screen.getByText(/^Please reply by: 5 mar 2024$/i)).toBeTruthy();
    expect(await show(withDeadline(issue, deadlineAt16, 'reply'))).toEqual([true, false]);
    expect(await show({ ...issue, assigned_users: [], comment: '<b>What</b> happened?' })).toEqual([
      true,
      false,
    ]);
    expect(screen.getByText('What happened?')).toBeTruthy();
  });

  test('lets the user finish an answer that they began before the deadline', async () => {
    const issue = await firstIssue();
    await render(<ReplyToIssue issue={issue} />, session.store);
    const field = `${get('LOW_FEEDBACK')} ${get('EXPLANATION')}`;
    await type(field, 'The bus was');
    jest.spyOn(deadline, 'isOver').mockReturnValue(true);
    await type(field, 'The bus was late');
    expect(screen.getByLabelText(field).props.value).toBe('The bus was late');
    expect(button(get('SUBMIT'))).not.toBeNull();
  });
});
