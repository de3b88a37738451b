import { app } from '@/core/testing/app';
import { pickedFile } from '../testing/pickedFile';
import { until } from '../testing/session';
import { user as userModule } from '.';
import { groupIssues } from './issues';
import type { BookingIssueComment, Survey } from './records';
import { message, run, session, uploadServers, user } from './testing/userSession';

const { actions } = userModule;

const ownIssue = () => session.server.data.issues.find(({ user_id }) => user_id === 201)!;

const answer = ({ id, booking_issue_id }: ReturnType<typeof ownIssue>, comment: string) =>
  actions.replyToIssue(
    { id: booking_issue_id, data: { comment, comment_id: id } },
    { title: `RE ${id}`, body: comment, vt_user_id: 201, attachments: [] },
  );

const sentTickets = (text: string) =>
  session.server.data.tickets.filter(({ body }) => body === text);

test("runs the callback after the surveys and the user's open questions have loaded", async () => {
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

test('runs the callback although the questions are reloaded meanwhile', async () => {
  const callback = jest.fn();
  const release = session.server.hold('my-issues');
  session.store.dispatch(actions.getMyIssues(callback));
  await until(() => session.requests('my-issues').length);
  session.store.dispatch(actions.getMyIssues());
  release();
  await until(() => callback.mock.calls.length);
});

test('sends an answer and its files to both the main server and the inbox', async () => {
  const { id, booking_issue_id } = ownIssue();
  const form = { key: 'replyToIssue', params: { issue: { id } } };
  app.scenes.push(form);
  const reply = {
    id: booking_issue_id,
    data: { comment: 'Late bus', comment_files: [], comment_id: id },
    attachments: [pickedFile('ticket.pdf', 'application/pdf')],
  };
  const ticket = { title: 'RE', body: 'Late bus', vt_user_id: 201, attachments: [] };

  session.server.fail('/tickets', 500, {}, 1);
  await run(actions.replyToIssue(reply, ticket));
  expect(app.scenes).toEqual([form]);

  await run(actions.replyToIssue(Object.freeze(reply), Object.freeze(ticket)));
  // The first attempt has saved the comment, and only the inbox failed: the retry mustn't send the
  // comment again.
  expect(session.requests().filter(({ path }) => path.endsWith('/comment'))).toHaveLength(1);
  const bodyOf = (path: string) =>
    session.requests().find((request) => request.path.endsWith(path))!.body;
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

test('keeps only the form of the rejected answer open when two answers are sent at once', async () => {
  const first = ownIssue();
  session.server.askAboutBooking(201, 'Why did it end early?');
  const second = session.server.data.issues.at(-1)!;
  const formOf = ({ id }: { id: number }) => ({ key: 'replyToIssue', params: { issue: { id } } });
  app.scenes.push(formOf(first), formOf(second));
  const release = session.server.hold(`/${first.booking_issue_id}/comment`);
  session.store.dispatch(answer(first, 'Late bus'));
  session.server.fail(`/${second.booking_issue_id}/comment`, 422, { message: 'Closed' }, 1);
  session.store.dispatch(answer(second, 'Fire alarm'));
  release();
  await until(() => app.scenes.length === 1);
  expect(app.scenes).toEqual([formOf(second)]);
  await until(() => sentTickets('Late bus').length);
});

test.each([
  ['was answered on another device', () => (ownIssue().actions = 'issue_replied')],
  ['is closed', () => session.server.fail('/comment', 422, { message: 'Closed' })],
])('copies no answer to the inbox when its question %s', async (_, close) => {
  close();
  await run(answer(ownIssue(), 'Late bus'));
  expect(message()).toMatch(/^warning/);
  expect(session.requestLines().filter((request) => request.endsWith('/tickets'))).toEqual([]);
});

test("saves an answer to the agency's question only once, even if responses are lost", async () => {
  // Use a new question: `reconcile` remembers failed answers to a question, even from earlier
  // tests.
  session.server.askAboutBooking(201, 'Why did it end early?');
  session.server.fail('/my-issues', 500, {}, 1);
  session.server.dropResponses('/comment', 1);
  session.server.dropResponses('/tickets', 1);
  await run(answer(session.server.data.issues.at(-1)!, 'Late bus'));
  expect(message()).toBe('success: Success');
  expect(sentTickets('Late bus')).toHaveLength(1);
});

test("warns that an answer wasn't copied to the inbox, although an equal older ticket exists", async () => {
  const issue = ownIssue();
  session.server.sendInboxMessage(201, 'Yes', { title: `RE ${issue.id}` });
  session.server.fail('/tickets', 500, { message: 'Not now' });
  await run(answer(issue, 'Yes'));
  expect(message()).toMatch(/^warning/);
});

test('opens a question about a booking from its notification', async () => {
  const { booking_issue_id: id } = ownIssue();
  session.store.dispatch(actions.getBookingIssueById({ id, comment: 'Late' }));
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([
    { key: 'subFeedbackOverview', params: { comment: 'Late', booking: { booking: {} } } },
  ]);
});

const commentOf = (id: number, type: string, more: object = {}): BookingIssueComment => ({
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
  const solved = commentOf(4, 'late');
  solved.booking_issue!.solved_at = '2024-01-01 10:00:00';
  const open = survey('2999-01-01 00:00:00');
  const groups = groupIssues(
    [
      commentOf(1, 'late'),
      commentOf(2, 'low'),
      commentOf(3, 'late'),
      solved,
      commentOf(5, 'low', { actions: 'issue_replied' }),
      commentOf(6, 'low', { booking_issue: null }),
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
