/*
 * Checks that expenses survive lost responses, rejected requests and failed reloads without being
 * duplicated or vanishing from the list. The tests dispatch an interpreter's actions, disturb
 * chosen requests on a simulated server, and compare its stored expenses with the store's list and
 * the open scenes. The repeated attempts share a form id, while receipts tell a retry from a new
 * expense that happens to be equal.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../../testing/session';
import type { ExpenseForm } from '../forms';
import { actions, open, scenes, session, state } from './testing/interpreter';
import { sendUnconfirmed, success, takeMessageText } from './testing/reports';

const meeting = { status_id: 4, translator_id: 201, type: 'physical' } as const;

/**
 * Each call writes the same file and returns a new object for it, so two receipts have equal names
 * and contents, yet the tests expect them to be stored as separate uploads.
 */
const receipt = () => {
  const uri = `${mockDevice.documents}/receipt.png`;
  writeFileSync(fileURLToPath(uri), 'a picture');
  return { uri, type: 'image/png', name: 'receipt.png' };
};
const ticket = () => ({
  type_id: 2,
  amount: '35.5',
  vat_amount: '2',
  vat_rate: 0,
  notes: '',
  attachments: [receipt()],
});

/**
 * The form id is part of the key under which saveExpense reconciles its attempts, so a second call
 * with the same booking and id can be matched with the first.
 */
const addExpense = (id: number, param: ExpenseForm, formId = 'form') =>
  session.store.dispatch(actions.addExpense({ booking: { id }, param }, formId));
const storedExpenses = (id: number) =>
  session.server.data.expenses.filter(({ booking_id }) => booking_id === id);

// The second column lists which of the two receipts the second attempt sends: [0, 1] keeps the
// first and adds one, [1] replaces it.
test.each([
  ['sent again', [0], {}],
  ['corrected', [0], { amount: '3.50', notes: 'Only there' }],
  ['given a second receipt', [0, 1], {}],
  ['given another receipt', [1], {}],
])('stores an expense once when its response was lost and it is %s', async (_, kept, changes) => {
  const receipts = [receipt(), receipt()];
  const { id } = session.addBooking(meeting);
  const first = { ...ticket(), attachments: [receipts[0]] };
  // Attachments are split off because the server stores them in another shape; they are compared
  // by path below. The other fields must be stored as typed: '3.50' stays '3.50', since it equals
  // the number 3.5 that the saga compares.
  const { attachments, ...entered } = {
    ...first,
    ...changes,
    attachments: kept.map((index) => receipts[index]),
  };

  open('reportExpense', { id });
  await sendUnconfirmed(/POST .*\/expenses/, () => addExpense(id, first));
  // The server has the expense, but the form must stay open, because the saga closes it after a
  // confirmed save.
  expect([scenes(), storedExpenses(id).length]).toEqual([['reportExpense'], 1]);
  const [{ path }] = storedExpenses(id)[0].attachments;
  addExpense(id, { ...entered, attachments });
  expect(await takeMessageText()).toEqual(success());
  expect([scenes(), storedExpenses(id)]).toMatchObject([[], [entered]]);
  // A kept receipt must still have its original path, which shows that it wasn't uploaded again.
  // For [0, 1] this gives true, false; for [1] it gives false, as the first receipt has been
  // replaced.
  const isFirst = storedExpenses(id)[0].attachments.map((each) => each.path === path);
  expect(isFirst).toEqual(kept.map((index) => index === 0));
});

test('stores an expense once when its form was opened again after the response was lost', async () => {
  const { id } = session.addBooking(meeting);
  const draft = ticket();
  open('reportExpense', { id });
  await sendUnconfirmed(/POST .*\/expenses/, () => addExpense(id, draft));
  app.scenes.length = 0;
  open('reportExpense', { id });
  // Sends the same draft object, not a new ticket(), so its receipt can identify the expense that
  // is already stored.
  addExpense(id, draft);
  expect(await takeMessageText()).toEqual(success());
  expect(storedExpenses(id)).toHaveLength(1);
});

test('stores two equal expenses, such as the tickets there and back', async () => {
  const { id } = session.addBooking(meeting);
  for (const _way of ['there', 'back']) {
    // The form has to be among the scenes under the id that the action carries, or there would be
    // nothing for the saga to close.
    app.scenes.push({ key: 'reportExpense', params: { formId: 'form' } });
    addExpense(id, ticket());
    // The user opens another screen before the response arrives: the form closes nevertheless.
    open('thread');
    expect(await takeMessageText()).toEqual(success());
    expect(scenes()).toEqual(['thread']);
    app.scenes.length = 0;
  }
  expect(storedExpenses(id)).toHaveLength(2);
});

test('saves an expense although the earlier expenses can’t be loaded', async () => {
  const booking = session.addBooking(meeting);
  session.server.fail(/GET .*\/expenses/, 500);
  addExpense(booking.id, ticket());
  expect(await takeMessageText()).toEqual(success());
  const [stored] = storedExpenses(booking.id);
  const param = { ...ticket(), amount: '21.5' };
  // The server changes its stored record in place, as the last check relies on. The copy keeps the
  // action's expense at the old amount, so that the edit is a real change.
  const expense = structuredClone(stored) as never;
  session.store.dispatch(
    actions.editSingleExpense({ booking: booking as never, expense, param }, 'form'),
  );
  expect(await takeMessageText()).toEqual(success());
  expect(stored.amount).toBe('21.5');
});

test.each([
  ['is rejected', 'POST /api/v3/financial', 422],
  ['can’t upload its receipt', 'PUT /storage', 403],
])('reports a failure when an expense %s, although the server has an equal one', async (...row) => {
  const [, path, status] = row;
  const { id } = session.addBooking(meeting);
  addExpense(id, ticket());
  expect(await takeMessageText()).toEqual(success());
  session.server.fail(/GET .*\/expenses/, 500, {}, 1);
  session.server.fail(path, status, { message: 'The month is closed' });
  addExpense(id, ticket());
  // The equal expense has a different receipt, so it must not be taken as proof that this one was
  // saved.
  expect((await takeMessageText())[0]).toBe('warning');
  expect(storedExpenses(id)).toHaveLength(1);
});

describe('with an expense', () => {
  const openExpense = async () => {
    const { id } = session.addBooking(meeting);
    addExpense(id, ticket());
    await takeMessageText();
    session.store.dispatch(actions.getExpenses(id));
    // The list and the booking it belongs to are set together after a successful load, so this
    // also guarantees that expenses[0] exists.
    await until(() => state().expensesOf === id);
    return { booking: { id }, expense: state().expenses[0] };
  };

  test('shows a changed expense in the list, although the list can’t be reloaded', async () => {
    const { booking, expense } = await openExpense();
    // Stacks list, details and form in this order, so that closing the form and then the details
    // leaves the list in front.
    for (const scene of ['bookingExpenses', 'singleExpense', 'reportExpense'] as const)
      open(scene, booking);
    const edit = (amount: string) => {
      const param = { ...ticket(), amount, notes: 'Both ways' };
      session.store.dispatch(actions.editSingleExpense({ booking, expense, param }, 'form'));
    };
    await sendUnconfirmed(/PUT .*\/expenses/, () => edit('400'));
    // Holding the second PUT leaves time to break the list request after the saga has read the
    // current expense but before it reloads the list. Failing it earlier would disturb the
    // comparison with the first attempt instead.
    const release = session.server.hold(/PUT .*\/expenses/);
    edit('40');
    // The first PUT belongs to the attempt with '400', the second to the one with '40'.
    await until(() => session.requestLines('PUT /api/v3/financial').length === 2);
    session.server.fail(/GET .*\/expenses/, 500, {}, 1);
    release();
    expect(await takeMessageText()).toEqual(success());
    expect(scenes().at(-1)).toBe('bookingExpenses');
    // Two receipts: the original one, and that of the second attempt. The receipt of the first
    // attempt was replaced.
    expect(state().expenses).toMatchObject([
      { amount: '40', notes: 'Both ways', attachments: [{}, {}] },
    ]);
  });

  test('removes a deleted receipt from the list, although the list can’t be reloaded', async () => {
    const { booking, expense } = await openExpense();
    const onFinished = jest.fn();
    const { id: attachmentId } = expense.attachments![0];
    session.server.fail(/GET .*\/expenses/, 500);
    session.store.dispatch(
      actions.deleteExpenseAttachment({ booking, expense, attachmentId, onFinished }),
    );
    // The reload can't deliver this change, so the empty attachments must come from the saga's own
    // update of the store.
    await until(() => !state().expenses[0].attachments!.length);
    expect(onFinished).toHaveBeenCalledWith(attachmentId);
  });

  test('keeps the list of expenses when a reload fails or returns no list', async () => {
    const { booking } = await openExpense();
    // A response without a list counts as a failure, not as zero expenses, which would empty the
    // screen.
    session.server.respond(/GET .*\/expenses/, { data: {} }, 1);
    session.store.dispatch(actions.getExpenses(booking.id));
    expect((await takeMessageText())[0]).toBe('warning');
    expect(state().expenses).toHaveLength(1);
  });

  test('never shows the expenses of another booking', async () => {
    await openExpense();
    session.server.fail(/GET .*\/expenses/, 500, { message: 'Not now' });
    session.store.dispatch(actions.getExpenses(session.addBooking(meeting).id));
    // Checked without waiting: the saga clears the list before it sends the request, and clearing
    // it without a booking id leaves expensesOf null.
    expect([state().expenses, state().expensesOf]).toEqual([[], null]);
    expect(await takeMessageText()).toEqual(['warning', 'Not now']);
  });
});
