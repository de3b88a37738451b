/*
 * Runs the inbox actions against a simulated server that can fail, lose or delay its responses.
 * The tests compare up to three places that must agree: the server's tickets, the inbox in the
 * store and the conversation in the open scene. `run` is used where the outcome of an action is
 * enough; a plain dispatch followed by `until` is used where a test must step in while the action
 * is still going on.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { pickedFile } from '../testing/pickedFile';
import { until } from '../testing/session';
import { user as userModule } from '.';
import { attachmentEntries, inboxRequests } from './inbox';
import { UserService } from './service';
import {
  message,
  run,
  session,
  uploadServers,
  user,
  waitForLateResponses,
} from './testing/userSession';

const { actions } = userModule;

const textOf = (path: string) => readFileSync(fileURLToPath(path), 'latin1');
/**
 * The number of files makes the id, so ids differ as long as no file is removed in between.
 */
const addFile = (type: string, text: string) => {
  const uuid = `file-${session.server.data.files.length}`;
  session.server.data.files.push({ uuid, key: uuid, type, content: Buffer.from(text) });
  return uuid;
};

/**
 * Returns the server's own object, not a copy: tests change it to prepare data and read it again
 * to see what was saved.
 */
const ownTicket = () => session.server.data.tickets.find(({ vt_user_id }) => vt_user_id === 201)!;

test('saves a comment only once after a lost response, unless the user sends it again', async () => {
  const thread = ownTicket();
  const onFinish = jest.fn();
  // The server saves the comment, but the app doesn't get the answer. It has to find the comment
  // on the server instead of sending it twice.
  session.server.dropResponses('/comments', 1);
  const sendComment = actions.sendInboxComment({
    id: thread.id,
    body: 'Thanks',
    attachments: [],
    onFinish,
  });
  const sentComments = () => thread.comments.filter(({ body }) => body === 'Thanks');
  await run(sendComment);
  expect([onFinish.mock.calls.length, sentComments().length]).toEqual([1, 1]);
  // The same action again is a new wish of the user, so an equal text from before must not stop
  // it.
  await run(sendComment);
  expect([onFinish.mock.calls.length, sentComments().length]).toEqual([2, 2]);
});

test('shows a sent comment in its conversation, but not after a failure', async () => {
  const { id, comments } = ownTicket();
  // A comment by the staff with the same text must not count as the user's comment.
  const author = { name: 'Vantorel', email: 'support@example.com' };
  comments.unshift({ id: 99, body: 'Thanks', updated_at: '', author, attachments: [] });
  // The open scene holds its own copy of the thread's data, so it has to be updated besides the
  // store.
  app.scenes.push({ key: 'thread', params: { thread: { id } } });
  const comment = { id, body: 'Thanks', attachments: [] };
  const onFinish = jest.fn();
  // Fails once, so the second attempt below succeeds.
  session.server.fail('/comments', 500, {}, 1);
  await run(actions.sendInboxComment({ ...comment, onFinish }));
  expect(onFinish).not.toHaveBeenCalled();

  const attachments = [pickedFile('photo.png', 'image/png')];
  await run(actions.sendInboxComment({ ...comment, attachments, onFinish }));
  // Attachments of comments go to the storage of the inbox service.
  expect(uploadServers()).toEqual(['POST /inbox/api/storage']);
  expect(onFinish).toHaveBeenCalledTimes(1);
  expect(user().inbox[0].comments?.[0]).toMatchObject({ body: 'Thanks' });
  expect(app.scenes.at(-1)!.params!.thread.comments[0]).toMatchObject({ body: 'Thanks' });
});

test('keeps another conversation open when a comment was sent', async () => {
  const other = { key: 'thread', params: { thread: { id: -1 } } };
  // A copy is pushed, so that replacing the `params` of the scene would show up as a difference
  // from `other`.
  app.scenes.push({ ...other });
  await run(actions.sendInboxComment({ id: ownTicket().id, body: 'Thanks', attachments: [] }));
  expect(app.scenes).toEqual([other]);
});

test('sends comments in two conversations at the same time', async () => {
  const ids = [ownTicket().id, session.server.sendInboxMessage(201, 'Which garage?')];
  // Keeps the first comment's request open, so that the second is sent while the first is still
  // unfinished.
  const release = session.server.hold(`/tickets/${ids[0]}/comments`);
  const send = (id: number) =>
    session.store.dispatch(actions.sendInboxComment({ id, body: 'Thanks', attachments: [] }));
  send(ids[0]);
  // Waits until the first request is really on its way; otherwise the two might not overlap.
  await until(() =>
    session.requestLines().some((request) => request.endsWith(`${ids[0]}/comments`)),
  );
  send(ids[1]);
  release();
  const sentComments = () =>
    session.server.data.tickets.filter(({ comments }) => comments[0]?.body === 'Thanks');
  // Both comments must arrive: starting the second may not cancel the first. The flag must also be
  // off at the end.
  await until(() => sentComments().length === 2 && !user().loading);
});

test('doesn’t send a comment when the user signs out during its upload', async () => {
  const attachments = [pickedFile('photo.png', 'image/png')];
  const onFinish = jest.fn();
  // Holds the upload of the file, which comes before the comment's own request.
  const release = session.server.hold('PUT');
  session.store.dispatch(
    actions.sendInboxComment({ id: 1, body: 'Thanks', attachments, onFinish }),
  );
  await until(() => session.requestLines().some((request) => request.startsWith('PUT')));
  // Another account takes over while the upload is still waiting.
  await session.storeAccount(202);
  session.store.dispatch({ type: 'ACCOUNT_LEFT' });
  session.store.dispatch(actions.logout());
  // Checked before the release: signing out must end the loading state without waiting for the
  // upload.
  expect(user().loading).toBe(false);
  release();
  // That something didn't happen can only be checked after the late responses have had their
  // chance to cause it.
  await waitForLateResponses();
  expect(session.requestLines().filter((request) => request.endsWith('/comments'))).toEqual([]);
  expect(onFinish).not.toHaveBeenCalled();
});

test('opens the conversation of a notification, unless it can’t be loaded', async () => {
  const { id } = ownTicket();
  const open = async (ticketId: number | string) => {
    session.store.dispatched.length = 0;
    session.store.dispatch(actions.getInboxByID(ticketId));
    // The recorded actions end with one whose payload is `false` when the attempt is over, in
    // success as in failure.
    await until(() => session.store.dispatched.at(-1)!.payload === false);
  };
  await open(id);
  await open('gone');
  // `toMatchObject` also compares the lengths of arrays, so a second scene for "gone" would fail
  // the test.
  expect(app.scenes).toMatchObject([{ key: 'thread', params: { thread: { id } } }]);
});

test('returns no path for an attachment that can’t be downloaded', async () => {
  const onFile = jest.fn();
  // The callback must run even on failure, or its caller would wait forever.
  session.store.dispatch(actions.getSendboxAttachments('gone', onFile));
  await until(() => onFile.mock.calls.length);
  expect(onFile).toHaveBeenCalledWith(undefined);
});

test('keeps a conversation marked as read when an older response arrives', async () => {
  const { id } = ownTicket();
  session.server.sendInboxMessage(201, 'Which garage?', { ticket: id });
  // Fetched while the ticket is still unread, to serve as the outdated response later.
  const unread = await inboxRequests.getInbox();
  expect(unread).toMatchObject([{ unread_reply: 1 }]);
  const { promise, resolve } = Promise.withResolvers<typeof unread>();
  // Only the next call gets the delayed promise; later calls reach the real request again.
  const getInbox = jest.spyOn(inboxRequests, 'getInbox').mockReturnValueOnce(promise);
  session.store.dispatch(actions.getInbox());
  await until(() => getInbox.mock.calls.length);

  session.store.dispatch(actions.unreadInbox(id));
  // The order matters: the conversation is marked as read first, and only then does the old list
  // with `unread_reply: 1` arrive.
  await until(() => user().inbox[0]?.unread_reply === 0);
  resolve(unread);
  await until(() => !user().loading);
  expect(user().inbox).toMatchObject([{ unread_reply: 0 }]);
});

test('keeps a sent comment when “mark as read” gets a late response', async () => {
  const { id } = ownTicket();
  // The pattern covers only changes to tickets, so the comment, which is sent with another method,
  // isn't held up.
  const release = session.server.hold(/^PUT .*tickets/);
  session.store.dispatch(actions.unreadInbox(id));
  await until(() => session.requestLines('PUT').length);
  const onFinish = jest.fn();
  session.store.dispatch(
    actions.sendInboxComment({ id, body: 'The red one', attachments: [], onFinish }),
  );
  const comments = () => user().inbox[0].comments!.map(({ body }) => body);
  // The comment has to be in the store before the release, so that the late answer has something
  // it could overwrite.
  await until(() => onFinish.mock.calls.length && comments().includes('The red one'));
  release();
  await until(() => !user().loading);
  expect(comments()).toContain('The red one');
});

test('reports a failure when the response to a comment is empty', async () => {
  const onFinish = jest.fn();
  // An empty answer doesn't show that a comment was saved, so it may not count as success.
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
  // Only the list is broken. The comment was accepted, so the user must see it and get no warning.
  session.server.fail('GET /inbox/api/inbox', 500);
  await run(actions.sendInboxComment({ id, body: 'Thanks', attachments: [], onFinish }));
  expect([onFinish.mock.calls.length, message()]).toEqual([1, undefined]);
  expect(app.scenes[0].params!.thread.comments).toMatchObject([{ body: 'Thanks' }]);
});

test('reports a rejected comment as failed although an earlier one has the same text', async () => {
  const { id, comments, requester } = ownTicket();
  // Same text and same author as the comment about to be sent, so only its age tells them apart.
  comments.unshift({ id: 99, body: 'Yes', updated_at: '', author: requester, attachments: [] });
  const onFinish = jest.fn();
  // Covers a refusal (422) and a server error (500). Neither may be taken for a success because of
  // the older comment.
  for (const status of [422, 500]) {
    session.server.fail('/comments', status, { message: 'Not now' }, 1);
    await run(actions.sendInboxComment({ id, body: 'Yes', attachments: [], onFinish }));
    expect(message()).toBe('warning: Not now');
  }
  expect(onFinish).not.toHaveBeenCalled();
});

// The blob address has no ending, so the type decides. For the last row the file's name decides:
// "Brev 1.2.docx" gives "docx", neither "2" nor the "v2" in the address.
test.each([
  ['file:///docs/report.pdf', 'application/pdf', 'pdf'],
  ['file:///docs/report.', 'application/pdf', 'jpg'],
  ['photo', 'image/png', 'photo'],
  ['blob:http://localhost:8081/0f-1a', 'image/png', 'png'],
  ['content://downloads.v2/document/12', 'application/msword', 'docx', 'Brev 1.2.docx'],
])('gives the attachment %s of type %s the extension "%s"', (uri, type, extension, name = '') => {
  // The file's key differs from the key of the list entry, so using the wrong one would show.
  const file = { key: 'k', uuid: 'u', url: '' };
  expect(attachmentEntries([{ rawFile: { uri, type, name }, file, key: 'u' }], 'filename')).toEqual(
    [{ key: 'k', extension, filename: 'attachment', name: 'attachment' }],
  );
});

test('downloads an inbox attachment once, and stores only complete files', async () => {
  // The subtype "x..-plain" loses one of its two dots and the parameters are dropped, which gives
  // the ending ".x.-plain".
  const id = addFile('text/x..-plain; charset=utf-8', 'first');
  const path = await UserService.getSendBoxAttachment(id);
  expect(path).toBe(`${mockDevice.documents}/attatchment/${id}.x.-plain`);
  // The server's content changes, so a second download would be visible in the file's text.
  session.server.data.files.at(-1)!.content = Buffer.from('second');
  expect(await UserService.getSendBoxAttachment(id)).toBe(path);
  expect(textOf(path)).toBe('first');
  await expect(UserService.getSendBoxAttachment('../gone')).rejects.toBeDefined();
  // The failed download must not leave an empty or partial file behind.
  expect(readdirSync(fileURLToPath(`${mockDevice.documents}/attatchment`))).toHaveLength(1);
});

test('requests unread tickets with the trailing space that the inbox service expects', async () => {
  // Every ticket is unread, so the single result shows that those of other users are left out.
  session.server.data.tickets.forEach((ticket) => (ticket.unread_reply = 1));
  expect(await UserService.getUnreadInbox()).toMatchObject([{ vt_user_id: 201 }]);
  // The space in "true " is deliberate; trimming it would change the request.
  expect(session.requests()[0]).toMatchObject({ query: { unread: 'true', all: 'true ' } });
  expect(session.requests()[0].headers.authorization).toBeUndefined();
});
