/*
 * Checks what the user is told when something fails. Actions that the user starts must end in a
 * warning, while automatic work and a reload after a successful send must stay silent. Each test
 * breaks one part of the simulated phone or server, runs an action and reads the last message.
 */
import * as files from '@/platform/files';
import { phone } from '@/platform/testing/phone';
import { until } from '../testing/signedIn';
import { user as userModule } from '.';
import { agency, message, run, store, user } from '../testing/userPhone';

const { actions } = userModule;

/**
 * Holds only the fields this test needs, hence the casts to `never` below.
 */
const reply = { id: 1, data: { comment: 'Late bus' }, attachments: [] };
const ticket = { title: 'RE', body: 'Late bus', vt_user_id: 201, attachments: [] };

test.each([
  ['a change of the profile', actions.updateProfileSetting({ mobile: '070' })],
  ['blocking an interpreter', actions.blockTranslator({ translator_id: 1 })],
  ['unblocking an interpreter', actions.unBlockTranslator(1)],
  ['an answer to an issue', actions.replyToIssue(reply as never, ticket as never)],
  ['an inbox comment', actions.sendInboxComment({ id: 1, body: 'Thanks', attachments: [] })],
  ['a check-in made by hand', actions.saveCurrentCoordinates({ booking_id: 1, manualSave: true })],
  ['deleting a check-in', actions.deleteCheckin({ location_id: 1 })],
  ['a payslip', actions.getPayrollPDF({ id: 1 })],
])('%s that fails says so', async (_, action) => {
  // The pattern matches every request, so it doesn't matter which one an action sends first.
  agency.fail(/./, 500);
  await run(action);
  expect(message()).toMatch(/^warning: ./);
});

test('a check-in without a position says what to look for', async () => {
  phone.location.permission = null;
  await run(actions.saveCurrentCoordinates({ booking_id: 1, manualSave: true }));
  // Set back before the expectation, so that a failed expectation doesn't leave the phone without
  // permission for later tests.
  phone.location.permission = 'always';
  expect(message()).toMatch(/^warning: Your position can't be found/);
});

test('a check-in that the app makes by itself fails without a word', async () => {
  agency.fail(/./, 500);
  // Without `manualSave`, the saga swallows the failure.
  await run(actions.saveCurrentCoordinates({ booking_id: 1 }));
  expect(message()).toBeUndefined();
});

test('a comment that was sent is not called lost when its thread cannot be loaded anew', async () => {
  const { id } = agency.data.tickets.find(({ vt_user_id }) => vt_user_id === 201)!;
  const onFinish = jest.fn();
  // Breaks only the loading of the inbox; the comment itself still gets through.
  agency.fail('GET /inbox/api/inbox', 500);
  await run(actions.sendInboxComment({ id, body: 'Thanks', attachments: [], onFinish }));
  expect([onFinish.mock.calls.length, message()]).toEqual([1, undefined]);
});

test('a payslip that no app can open says so', async () => {
  jest.spyOn(files, 'openFile').mockRejectedValue(new Error('No viewer'));
  // The payslip must come from a loaded list, so that its download works and only the opening
  // fails.
  await run(actions.getPayroll());
  const [payroll] = user().payrolls.data.payrolls;
  store.dispatch(actions.getPayrollPDF(payroll));
  expect(await until(message)).toMatch(/^warning: ./);
});
