import { select } from 'redux-saga/effects';
import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, showSuccess, tellSoon, warning } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import { loading } from '../../kit/loading';
import { popFrom } from '../../kit/popFrom';
import { settled } from '../../kit/settled';
import type { ExpenseChange, ExpenseReport } from '../forms';
import type { Expense } from '../records';
import { BookingApi } from '../services';
import { sendOnce } from './reportingOnce';

const { addExpense, addExpenseAttachment, deleteExpenseAttachment, editExpense } = BookingApi;

const LATER = 1000;

const expensesOf = async (id: Id): Promise<Expense[]> =>
  (await BookingApi.expenses(id)).data.expenses ?? [];

const receiptsOf = (expense: Expense | undefined) => expense?.attachments?.length ?? 0;

/** Whether one of them is what was sent, and wasn't so before. */
const isAmong = (now: Expense[], before: Expense[], sent: ExpenseReport | ExpenseChange) => {
  const { type_id, amount, vat_amount, notes, attachments } = sent.param;
  return now.some((each) => {
    const earlier = before.find(({ id }) => id === each.id);
    const isSame =
      each.type_id === type_id &&
      Number(each.amount) === Number(amount) &&
      Number(each.vat_amount) === Number(vat_amount);
    if (!('expense' in sent)) return isSame && !earlier;
    return (
      isSame &&
      each.id === sent.expense.id &&
      (notes === undefined || notes === (each.notes ?? '')) &&
      receiptsOf(each) === receiptsOf(earlier) + (attachments?.length ?? 0)
    );
  });
};

/** What a booking's expenses were before a try that failed: its answer may have been lost. */
const failed = new Map<string, Expense[]>();

/**
 * Sends an expense, or a change of one. Two that are alike are nothing odd, such as the tickets
 * there and back: only what was there before tells a lost answer from a lost report.
 */
function* sendExpense(
  sent: ExpenseReport | ExpenseChange,
  request: () => Promise<unknown>,
): Generator<any, void, any> {
  const { booking, param } = sent;
  const userId = yield select(({ user }) => user.userDetails?.id);
  const { attachments: _receipts, ...values } = param;
  const expense = 'expense' in sent ? sent.expense.id : 'new';
  const key = JSON.stringify([userId, booking.id, expense, values]);

  const now = yield* fetchOwn(expensesOf, booking.id);
  const before = failed.get(key) ?? now;
  if (failed.has(key) && isAmong(now, before, sent)) {
    failed.delete(key);
    return;
  }
  failed.set(key, before);
  yield* sendOnce(request, async () => isAmong(await expensesOf(booking.id), before, sent));
  failed.delete(key);
}

export const expenseSagas = [
  ...quiet({
    *BOOKING_GET_EXPENSES({ payload: bookingId }) {
      const held: Id | null = yield select(({ bookings }) => bookings.expensesOf);
      // Those of another booking would be shown, and changed, as this one's.
      if (held !== bookingId) yield put({ type: 'BOOKING_SET_EXPENSES', payload: [] });
      const found = yield* loading('BOOKING_SET_IS_FETCHING', settled(expensesOf), bookingId);
      if (found.ok) yield put({ type: 'BOOKING_SET_EXPENSES', payload: found.answer, bookingId });
      else tellSoon('warning', found.failure.message);
    },
  }),

  ...warning(
    {
      *'BOOKING_ADD_EXPENSE.every'({ payload: report }) {
        const form = Router.currentScene();
        const steps = sendExpense(report, () => addExpense(report));
        yield* busy('BOOKING_SET_LOADING', steps);
        popFrom(form);
        showSuccess('SUCCESS', { booking: report.booking, wait: LATER });
      },

      *'BOOKING_EDIT_SINGLE_EXPENSE.every'({ payload: change }) {
        const form = Router.currentScene();
        const steps = sendExpense(change, () => editExpense(change));
        yield* busy('BOOKING_SET_LOADING', steps);
        yield put({ type: 'BOOKING_GET_EXPENSES', payload: change.booking.id });
        if (Router.currentScene() === form) Router.popTo('bookingExpenses');
        showSuccess('SUCCESS', { booking: change.booking, wait: LATER });
      },
    },
    ({ payload: { booking } }) => ({ booking }),
  ),

  ...warning({
    *'BOOKING_ADD_EXPENSE_ATTACHMENT.every'({ payload: addition }) {
      yield* fetchOwn(addExpenseAttachment, addition);
    },

    *'BOOKING_DELETE_EXPENSE_ATTACHMENT.every'({ payload: { onFinished, ...removal } }) {
      const { booking, expense, attachmentId } = removal;
      const isGone = async () => {
        const kept = (await expensesOf(booking.id)).find(({ id }) => id === expense.id);
        return !!kept && !kept.attachments?.some(({ id }) => id === attachmentId);
      };
      const steps = sendOnce(() => deleteExpenseAttachment(removal), isGone);
      yield* busy('BOOKING_SET_LOADING', steps);
      yield put({ type: 'BOOKING_GET_EXPENSES', payload: booking.id });
      onFinished?.(attachmentId);
    },
  }),
];
