import { select } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import {
  busy,
  fetchOwn,
  LATER,
  loading,
  popFrom,
  put,
  quiet,
  sceneInFront,
  settled,
  showSuccess,
  tellSoon,
  warning,
} from '../../kit';
import type { ExpenseChange, ExpenseReport } from '../forms';
import type { Expense } from '../records';
import { BookingApi } from '../services';
import type { BookingsState } from '../state';
import { sendOnce } from './reportingOnce';

const { addExpense, addExpenseAttachment, deleteExpenseAttachment, editExpense } = BookingApi;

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

/** What the user has been shown since a try is no trace of it: the same once more is another one. */
const shownOf = (id: Id): Expense[] => {
  const { expenses, expensesOf: shown } = AppStore.getState().bookings as BookingsState;
  return shown === id ? expenses : [];
};

/**
 * Sends an expense, or a change of one. Two that are alike are nothing odd, such as the tickets
 * there and back: only what was there before tells a lost answer from a lost report.
 */
function* sendExpense(
  sent: ExpenseReport | ExpenseChange,
  request: () => Promise<unknown>,
): Generator<any, void, any> {
  const { id } = sent.booking;
  const { attachments: _receipts, ...values } = sent.param;
  // Several new ones can be under way; of one that exists, the last change counts.
  const thing = 'expense' in sent ? ['expense', id, sent.expense.id] : ['expense', id, values];
  const before = yield* fetchOwn(expensesOf, id);
  yield* sendOnce([thing, values], request, async () =>
    isAmong(await expensesOf(id), [...before, ...shownOf(id)], sent),
  );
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
        const form = sceneInFront();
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
      const steps = sendOnce(
        [['receipt', booking.id, expense.id, attachmentId], null],
        () => deleteExpenseAttachment(removal),
        isGone,
      );
      yield* busy('BOOKING_SET_LOADING', steps);
      yield put({ type: 'BOOKING_GET_EXPENSES', payload: booking.id });
      onFinished?.(attachmentId);
    },
  }),
];
