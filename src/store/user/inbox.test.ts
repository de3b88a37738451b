import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { message, run, session, user } from './testing/userSession';
import { user as userModule } from '.';
import { attachmentEntries, ChatSessionStorage, groupIssues, inbox } from './inbox';
import type { BookingIssueComment, Survey } from './records';

const { actions } = userModule;

const picked = (name: string, type: string) => {
  const uri = `${mockDevice.documents}/${name}`;
  writeFileSync(fileURLToPath(uri), name);
  return { uri, type, name };
};

const ownIssue = () => session.server.data.issues.find(({ user_id }) => user_id === 201)!;
const ownTicket = () => session.server.data.tickets.find(({ vt_user_id }) => vt_user_id === 201)!;
/** The servers to which files were uploaded. */
const uploadServers = () =>
  session.requestLines().flatMap((request) => /(.*)\/signed-storage-url$/.exec(request)?.[1] ?? []);
const bodyOf = (path: string) =>
  session.requests().find((request) => request.path.endsWith(path))!.body;

test('loads the surveys and questions to answer, and then runs the callback', async () => {
  const callback = jest.fn(() => user().myIssues);
  session.store.dispatch(actions.getMyIssues(callback));
  await until(() => callback.mock.calls.length);
  const { type, type_name } = ownIssue().booking_issue.type;
  const issues = [expect.objectContaining({ id: ownIssue().id })];
  expect(callback.mock.results[0].value).toMatchObject({
    surveys: { issueTypeName: 'Surveys' },
    [type]: { issueTypeName: type_name, issues },
  });
  await until(() => session.store.types().at(-1) === 'NOTIFICATIONS_SET_LOADING');
  expect(session.store.dispatched.at(-1)!.payload).toBe(false);
});

test('sends the answer to a question and its files to both servers', async () => {
  const { id, booking_issue_id } = ownIssue();
  const form = { key: 'replyToIssue', params: { issue: { id } } };
  app.scenes.push(form);
  const reply = {
    id: booking_issue_id,
    data: { comment: 'Late bus', comment_files: [], comment_id: id },
    attachments: [picked('ticket.pdf', 'application/pdf')],
  };
  const ticket = { title: 'RE', body: 'Late bus', vt_user_id: 201, attachments: [] };

  session.server.fail('/tickets', 500, {}, 1);
  await run(actions.replyToIssue(reply, ticket));
  expect(app.scenes).toEqual([form]);

  await run(actions.replyToIssue(Object.freeze(reply), Object.freeze(ticket)));
  // The agency's server accepted the answer at the first attempt, so it isn't sent there again.
  expect(session.requests().filter(({ path }) => path.endsWith('/comment'))).toHaveLength(1);
  const file = { key: expect.any(String), extension: 'pdf', name: 'attachment' };
  expect(bodyOf('/comment')).toMatchObject({
    comment_files: [{ ...file, file_name: 'attachment' }],
  });
  expect(bodyOf('/tickets')).toMatchObject({ attachments: [{ ...file, filename: 'attachment' }] });
  expect(uploadServers().slice(-2)).toEqual(['POST /storage', 'POST /inbox/api/storage']);
  await session.store.waitForAction('USER_SET_MY_ISSUES');
  expect(Object.keys(user().myIssues)).toEqual(['surveys']);
  expect(message()).toBe('success: Success');
});

test('sends two answers at the same time, and only closes the form of the accepted one', async () => {
  const first = ownIssue();
  session.server.askAboutBooking(201, 'Why did it end early?');
  const second = session.server.data.issues.at(-1)!;
  const formOf = ({ id }: { id: number }) => ({ key: 'replyToIssue', params: { issue: { id } } });
  app.scenes.push(formOf(first), formOf(second));
  const answer = ({ id, booking_issue_id }: typeof first, comment: string) =>
    session.store.dispatch(
      actions.replyToIssue(
        { id: booking_issue_id, data: { comment, comment_id: id } },
        { title: `RE ${id}`, body: comment, vt_user_id: 201, attachments: [] },
      ),
    );
  const release = session.server.hold(`/${first.booking_issue_id}/comment`);
  answer(first, 'Late bus');
  session.server.fail(`/${second.booking_issue_id}/comment`, 422, { message: 'Closed' }, 1);
  answer(second, 'Fire alarm');
  release();
  await until(() => app.scenes.length === 1);
  expect(app.scenes).toEqual([formOf(second)]);
  await until(() => session.server.data.tickets.some(({ body }) => body === 'Late bus'));
});

test.each([
  ['was answered on another device', () => (ownIssue().actions = 'issue_replied')],
  ['is closed', () => session.server.fail('/comment', 422, { message: 'Closed' })],
])('sends nothing to the inbox when the question %s', async (_, close) => {
  const { id, booking_issue_id } = ownIssue();
  close();
  const ticket = { title: 'RE', body: 'Late bus', vt_user_id: 201, attachments: [] };
  const reply = { id: booking_issue_id, data: { comment: 'Late bus', comment_id: id } };
  await run(actions.replyToIssue(reply, ticket));
  expect(message()).toMatch(/^warning/);
  expect(session.requestLines().filter((request) => request.endsWith('/tickets'))).toEqual([]);
});

test('reports a failure although an earlier message has the same text', async () => {
  const thread = structuredClone(ownTicket());
  app.scenes.push({ key: 'thread', params: { thread } });
  const onFinish = jest.fn();
  const sendComment = () =>
    run(actions.sendInboxComment({ id: thread.id, body: 'OK', attachments: [], onFinish }));
  session.server.fail('GET /inbox/api/inbox', 500, {}, 1);
  await sendComment();
  session.server.fail('/comments', 500, {}, 1);
  await sendComment();
  expect(onFinish).toHaveBeenCalledTimes(1);

  const first = ownIssue();
  session.server.askAboutBooking(201, 'Why did it end early?');
  const ticket = { title: 'RE', body: 'OK', vt_user_id: 201, attachments: [] };
  const outcomes: unknown[] = [];
  for (const { id, booking_issue_id } of [first, session.server.data.issues.at(-1)!]) {
    app.scenes.length = 0;
    const reply = { id: booking_issue_id, data: { comment: 'OK', comment_id: id } };
    await run(actions.replyToIssue(reply, ticket));
    outcomes.push(message()?.split(':')[0]);
    session.server.fail('/tickets', 500, {}, 1);
  }
  expect(outcomes).toEqual(['success', 'warning']);
});

test('saves an answer and a comment once when their responses are lost', async () => {
  const { id, booking_issue_id } = ownIssue();
  app.scenes.push({ key: 'replyToIssue' });
  session.server.fail('/my-issues', 500, {}, 1);
  session.server.dropResponses('/comment', 1);
  session.server.dropResponses('/tickets', 1);
  const data = { comment: 'Late bus', comment_id: id };
  const ticket = { title: 'RE', body: 'Late bus', vt_user_id: 201, attachments: [] };
  await run(actions.replyToIssue({ id: booking_issue_id, data }, ticket));
  expect(message()).toBe('success: Success');
  expect(session.server.data.tickets.filter(({ body }) => body === 'Late bus')).toHaveLength(1);

  const thread = session.server.data.tickets.find(({ id }) => id === 9002)!;
  app.scenes.splice(0, app.scenes.length, { key: 'thread', params: { thread } });
  const onFinish = jest.fn();
  session.server.dropResponses('/comments', 1);
  const comment = { id: thread.id, body: 'Thanks', attachments: [], onFinish };
  await run(actions.sendInboxComment(comment));
  expect(onFinish).toHaveBeenCalledTimes(1);
  // After a success, the user can send the same text again.
  await run(actions.sendInboxComment(comment));
  const sentComments = thread.comments.filter(({ body }) => body === 'Thanks');
  expect([onFinish.mock.calls.length, sentComments.length]).toEqual([2, 2]);
});

test('shows a sent comment in its conversation, and keeps the field after a failure', async () => {
  const { id, comments } = ownTicket();
  // Add a comment by the staff with the same text: it must not be taken for the user's.
  const author = { name: 'Vantorel', email: 'support@example.com' };
  comments.unshift({ id: 99, body: 'Thanks', updated_at: '', author, attachments: [] });
  app.scenes.push({ key: 'thread', params: { thread: { id } } });
  const comment = { id, body: 'Thanks', attachments: [] };
  const onFinish = jest.fn();
  session.server.fail('/comments', 500, {}, 1);
  await run(actions.sendInboxComment({ ...comment, onFinish }));
  expect(onFinish).not.toHaveBeenCalled();

  const attachments = [picked('photo.png', 'image/png')];
  await run(actions.sendInboxComment({ ...comment, attachments, onFinish }));
  expect(uploadServers()).toEqual(['POST /inbox/api/storage']);
  expect(onFinish).toHaveBeenCalledTimes(1);
  expect(user().inbox[0].comments?.[0]).toMatchObject({ body: 'Thanks' });
  expect(app.scenes.at(-1)!.params!.thread.comments[0]).toMatchObject({ body: 'Thanks' });

  // The user opens another conversation before the response arrives.
  const other = { key: 'thread', params: { thread: { id: -1 } } };
  app.scenes.push({ ...other });
  await run(actions.sendInboxComment(comment));
  expect(app.scenes).toContainEqual(other);
});

test('sends comments in two conversations at the same time', async () => {
  const ids = [ownTicket().id, session.server.sendInboxMessage(201, 'Which garage?')];
  const release = session.server.hold(`/tickets/${ids[0]}/comments`);
  const send = (id: number) =>
    session.store.dispatch(actions.sendInboxComment({ id, body: 'Thanks', attachments: [] }));
  send(ids[0]);
  await until(() =>
    session.requestLines().some((request) => request.endsWith(`${ids[0]}/comments`)),
  );
  send(ids[1]);
  release();
  const sentComments = () =>
    session.server.data.tickets.filter(({ comments }) => comments[0]?.body === 'Thanks');
  await until(() => sentComments().length === 2 && !user().loading);
});

test('doesn’t send a comment when the user signs out during its upload', async () => {
  const attachments = [picked('photo.png', 'image/png')];
  const onFinish = jest.fn();
  const release = session.server.hold('PUT');
  session.store.dispatch(
    actions.sendInboxComment({ id: 1, body: 'Thanks', attachments, onFinish }),
  );
  await until(() => session.requestLines().some((request) => request.startsWith('PUT')));
  await session.storeAccount(202);
  session.store.dispatch({ type: 'ACCOUNT_LEFT' });
  session.store.dispatch(actions.logout());
  expect(user().loading).toBe(false);
  release();
  const end = performance.now() + 50;
  await until(() => performance.now() > end);
  expect(session.requestLines().filter((request) => request.endsWith('/comments'))).toEqual([]);
  expect(onFinish).not.toHaveBeenCalled();
});

test('opens the conversation or question of a notification, unless it can’t be loaded', async () => {
  const { id, booking_issue_id } = ownIssue();
  const ticket = ownTicket();
  const open = async (action: Parameters<typeof session.store.dispatch>[0]) => {
    session.store.dispatched.length = 0;
    session.store.dispatch(action);
    await until(() => session.store.dispatched.at(-1)!.payload === false);
  };
  await open(actions.getInboxByID(ticket.id));
  await open(actions.getBookingIssueById({ id: booking_issue_id, comment: 'Late' }));
  expect(app.scenes).toMatchObject([
    { key: 'thread', params: { thread: { id: ticket.id } } },
    { key: 'subFeedbackOverview', params: { comment: 'Late', booking: { booking: {} } } },
  ]);
  await open(actions.getInboxByID(`${id}-gone`));
  expect(app.scenes).toHaveLength(2);

  const onFile = jest.fn();
  session.store.dispatch(actions.getSendboxAttachments('gone', onFile));
  await until(() => onFile.mock.calls.length);
  expect(onFile).toHaveBeenCalledWith(undefined);
});

test('keeps a conversation marked as read when an older response arrives', async () => {
  const { id } = ownTicket();
  session.server.sendInboxMessage(201, 'Which garage?', { ticket: id });
  const unread = await inbox.getInbox();
  expect(unread).toMatchObject([{ unread_reply: 1 }]);
  const { promise, resolve } = Promise.withResolvers<typeof unread>();
  const asking = jest.spyOn(inbox, 'getInbox').mockReturnValueOnce(promise);
  session.store.dispatch(actions.getInbox());
  await until(() => asking.mock.calls.length);

  session.store.dispatch(actions.unreadInbox(id));
  await session.store.waitForAction('USER_SET_INBOX');
  resolve(unread);
  await until(() => !user().loading);
  expect(user().inbox).toMatchObject([{ unread_reply: 0 }]);
});

test('keeps a sent comment when “mark as read” gets a late response', async () => {
  const { id } = ownTicket();
  const release = session.server.hold(/^PUT .*tickets/);
  session.store.dispatch(actions.unreadInbox(id));
  await until(() => session.requestLines('PUT').length);
  const onFinish = jest.fn();
  session.store.dispatch(
    actions.sendInboxComment({ id, body: 'The red one', attachments: [], onFinish }),
  );
  const comments = () => user().inbox[0].comments!.map(({ body }) => body);
  await until(() => onFinish.mock.calls.length && comments().includes('The red one'));
  release();
  await until(() => !user().loading);
  expect(comments()).toContain('The red one');
});

test('reports a failure when the response to a comment is empty', async () => {
  const onFinish = jest.fn();
  session.server.respond('/comments', '');
  await run(
    actions.sendInboxComment({ id: ownTicket().id, body: 'Hi', attachments: [], onFinish }),
  );
  expect(onFinish).not.toHaveBeenCalled();
  await until(message);
});

test('shows a sent comment although the inbox can’t be reloaded', async () => {
  const { id } = ownTicket();
  const onFinish = jest.fn();
  app.scenes.push({ key: 'thread', params: { thread: { id } } });
  session.server.fail('GET /inbox/api/inbox', 500);
  await run(actions.sendInboxComment({ id, body: 'Thanks', attachments: [], onFinish }));
  expect([onFinish.mock.calls.length, message()]).toEqual([1, undefined]);
  expect(app.scenes[0].params!.thread.comments).toMatchObject([{ body: 'Thanks' }]);
});

test('reports a rejected message although an older one has the same text', async () => {
  const { id, comments, requester } = ownTicket();
  // The user has sent the same text from another device.
  comments.unshift({ id: 99, body: 'Yes', updated_at: '', author: requester, attachments: [] });
  const onFinish = jest.fn();
  session.server.fail('/comments', 422, { message: 'Not now' });
  await run(actions.sendInboxComment({ id, body: 'Yes', attachments: [], onFinish }));
  expect(onFinish).not.toHaveBeenCalled();

  const { id: comment_id, booking_issue_id } = ownIssue();
  session.server.sendInboxMessage(201, 'Yes', { title: 'RE' });
  session.server.fail('/tickets', 500, { message: 'Not now' });
  const ticket = { title: 'RE', body: 'Yes', vt_user_id: 201, attachments: [] };
  const reply = { id: booking_issue_id, data: { comment: 'Yes', comment_id } };
  await run(actions.replyToIssue(reply, ticket));
  await until(() => message()?.startsWith('warning'));
});

test.each([
  ['true', true, ['start']],
  ['false', false, ['stop']],
  [undefined, false, []],
])('restores a live chat that was stored as %j (open: %s)', async (kept, isOpen, sounds) => {
  const emitted: string[] = [];
  EventBus.on('startChatSoundNotification', () => emitted.push('start'));
  EventBus.on('stopChatSoundNotification', () => emitted.push('stop'));
  if (kept) ChatSessionStorage.setChatSession(kept);
  session.store.dispatch({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  await session.store.waitForAction('USER_SET_CHAT_SESSION_STATUS');
  expect([user().isChatSessionOpen, emitted]).toEqual([isOpen, sounds]);
});

const comment = (id: number, type: string, more: object = {}): BookingIssueComment => ({
  id,
  booking_issue_id: id,
  comment: '',
  actions: null,
  booking_issue: { booking_id: 1, solved_at: null, type: { type, type_name: type.toUpperCase() } },
  ...more,
});
const survey = (end_date: string, status = 'pending'): Survey => ({
  id: 1,
  end_date,
  pivot: { status },
});

test('groups open issues by type, with surveys first', () => {
  const solved = comment(4, 'late');
  solved.booking_issue!.solved_at = '2024-01-01 10:00:00';
  const open = survey('2999-01-01 00:00:00');
  const groups = groupIssues(
    [
      comment(1, 'late'),
      comment(2, 'low'),
      comment(3, 'late'),
      solved,
      comment(5, 'low', { actions: 'issue_replied' }),
      comment(6, 'low', { booking_issue: null }),
    ],
    [open, survey('2020-01-01 00:00:00'), survey('2999-01-01 00:00:00', 'completed')],
  );
  expect(
    Object.entries(groups).map(([key, { issueTypeName, issues }]) => [
      key,
      issueTypeName,
      issues.map(({ id }) => id),
    ]),
  ).toEqual([
    ['surveys', 'Surveys', [1]],
    ['late', 'LATE', [1, 3]],
    ['low', 'LOW', [2]],
  ]);
  expect(groupIssues([solved], null)).toEqual({});
});

test.each([
  ['file:///docs/report.pdf', 'application/pdf', 'pdf'],
  ['file:///docs/report.', 'application/pdf', 'jpg'],
  ['photo', 'image/png', 'photo'],
  ['blob:http://localhost:8081/0f-1a', 'image/png', 'png'],
  ['content://downloads.v2/document/12', 'application/msword', 'docx', 'Brev 1.2.docx'],
])('gives the attachment %s of type %s the extension "%s"', (uri, type, extension, name = '') => {
  const file = { key: 'k', uuid: 'u', url: '' };
  expect(attachmentEntries([{ rawFile: { uri, type, name }, file, key: 'u' }], 'filename')).toEqual(
    [{ key: 'k', extension, filename: 'attachment', name: 'attachment' }],
  );
});
