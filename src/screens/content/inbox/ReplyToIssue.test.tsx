import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import type { BookingIssueComment } from '@/store/user/records';
import { UserService } from '@/store/user/service';
import { ActionsList } from './ActionsList';
import * as deadline from './deadline';
import { ReplyToIssue } from './ReplyToIssue';

const SAMIRA = 201;
const session = setUpSession();
afterEach(() => jest.restoreAllMocks());
const button = (name: string | RegExp) => screen.queryByRole('button', { name });
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
const type = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);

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

test('lists a question about a booking until it is answered', async () => {
  session.store.dispatch({ type: 'USER_GET_MY_ISSUES' });
  await session.store.waitForAction('USER_SET_MY_ISSUES');
  const issue = await firstIssue();
  await render(<ActionsList issueKey="low_feedback" />, session.store);
  const name = new RegExp(`^${get('BOOKING_ID')}`);
  await fireEvent.press(await screen.findByRole('button', { name }));
  expect(app.scenes.at(-1)).toMatchObject({ key: 'replyToIssue', params: { issue } });
  await act(() => session.store.dispatch({ type: 'USER_SET_MY_ISSUES', payload: {} }));
  expect(screen.getByText(get('NO_DATA'))).toBeTruthy();
});

test('sends the answer to an issue with its document, and copies it to the inbox', async () => {
  const issue = withDeadline(await firstIssue(), deadlineAt16);
  app.scenes.push({ key: 'replyToIssue', params: { issue } });
  await render(<ReplyToIssue issue={issue} />, session.store);
  expect(screen.getByText('Your Action Required (Deviant feedback)')).toBeTruthy();
  expect(screen.getByText(/^Please reply by: 4 mar 2030 at 16.00$/i)).toBeTruthy();
  await press('SUBMIT');
  expect(screen.getByText(get('STILL_MISSING'))).toBeTruthy();
  await fireEvent.press(screen.getByRole('button', { name: get('TAP_HERE_TO_UPLOAD') }));
  const { callback } = app.scenes.pop()!.params!;
  await act(() =>
    callback({ uri: mockDevice.addFile('ticket.png'), type: 'image/png' }, 'gallery'),
  );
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

test('accepts answers to an issue only before its deadline, and documents only if requested', async () => {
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
