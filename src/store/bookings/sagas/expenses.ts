import { AppStore } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { writtenText } from '@/core/serverValues';
import type { ExpenseChange, ExpenseForm, ExpenseReport } from '../forms';
import type { Expense } from '../records';
import { BookingApi } from '../services';
import { holdsUpload, uploadOnce } from '../services/uploads';
import { alertBookingErrors } from './alertBookingErrors';
import {
  closeForm,
  closeScenesOf,
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  inParallel,
  LATER,
  put,
  reconcile,
  recordsIn,
  sendOrVerify,
  settled,
  showMessageDelayed,
  showSuccess,
  withSpinner,
  type Saga,
} from '../../kit';

const fetchExpenses = async (bookingId: Id): Promise<Expense[]> =>
  recordsIn((await BookingApi.expenses(bookingId)).data?.expenses);

type ExpenseValues = Partial<Record<'type_id' | 'amount' | 'vat_amount', Id | null>> & {
  notes?: string | null;
};

/** Returns an expense in a format that can be compared. `receipts` are the keys of its uploads. */
const fieldsOf = (expense: ExpenseValues, receipts: string[]) => ({
  type: Number(expense.type_id),
  amount: Number(expense.amount),
  vat: Number(expense.vat_amount),
  notes: writtenText(expense.notes).trim(),
  receipts,
});

type Fields = ReturnType<typeof fieldsOf>;

/** The amount to send: as the user typed it, or the server's if another device has changed it. */
const asTyped = (amount: number, typed: string) =>
  amount === Number(typed) ? typed : String(amount);

/**
 * Saves a new expense, or changes to an existing one. For changes, returns the expense as the
 * server has saved it.
 */
function* saveExpense(
  report: ExpenseReport | ExpenseChange,
  formId: string | undefined,
): Saga<Expense | undefined> {
  const { booking, param: form } = report;
  const shown = 'expense' in report ? report.expense : undefined;
  const files = form.attachments ?? [];
  const uploads = yield* fetchForAccount(() => Promise.all(files.map(uploadOnce)));
  const receipts = uploads.map(({ key }) => key);
  let saved: Expense | undefined;

  /** Returns the expense to send, without the receipts that are already stored on the server. */
  const toForm = (fields: Fields, stored: string[]): ExpenseForm => ({
    ...form,
    type_id: fields.type,
    amount: asTyped(fields.amount, form.amount),
    vat_amount: asTyped(fields.vat, form.vat_amount),
    notes: fields.notes,
    attachments: files.filter((_file, index) => !stored.includes(receipts[index])),
  });

  yield* reconcile<[Fields]>({
    key: ['expense', booking.id, formId],
    // Fields that are missing in the form keep their values.
    desired: fieldsOf({ ...shown, ...form }, receipts),
    base: fieldsOf(shown ?? {}, []),
    async fetchCurrent(desired, attempts) {
      const sent = new Set([desired, ...attempts].flatMap((fields) => fields.receipts ?? []));
      const receiptsIn = ({ attachments }: Expense) =>
        [...sent].filter((key) => holdsUpload(attachments, key));
      // Expenses can be alike, such as tickets there and back: recognise a new one by its receipts.
      const expense = (await fetchExpenses(booking.id)).find((each) =>
        shown ? each.id === shown.id : receiptsIn(each).length,
      );
      if (!expense) return undefined;
      const stored = receiptsIn(expense);
      return { ...fieldsOf(expense, stored), record: { expense, stored } };
    },
    async send(fields, record?: { expense: Expense; stored: string[] }) {
      const { expense = shown, stored = [] } = record ?? {};
      const param = toForm(fields, stored);
      if (!expense) return BookingApi.addExpense({ booking, param });
      saved = (await BookingApi.editExpense({ booking, expense, param })).data?.expense;
      // An earlier attempt may have saved receipts that the user has replaced since: delete them.
      const replaced = stored.filter((key) => !receipts.includes(key));
      for (const { id: attachmentId, ...file } of expense.attachments ?? [])
        if (replaced.some((key) => holdsUpload(file, key))) {
          const removal = { booking, expense, attachmentId };
          saved = (await BookingApi.deleteExpenseAttachment(removal)).data?.expense;
        }
    },
  });
  return saved;
}

/** Changes an expense in the store at once, because the reload that follows may fail. */
function* showChanged(
  bookingId: Id,
  expenseId: Id,
  change: (expense: Expense) => Partial<Expense>,
) {
  const { expenses, expensesOf } = AppStore.getState().bookings;
  if (expensesOf !== bookingId) return;
  const payload = expenses.map((expense) =>
    expense.id === expenseId ? { ...expense, ...change(expense) } : expense,
  );
  yield put({ type: 'BOOKING_SET_EXPENSES', payload, bookingId });
}

export const expenseSagas = [
  ...ignoreErrors({
    *BOOKING_GET_EXPENSES({ payload: bookingId, isReload }) {
      // Clear the list, so that it doesn't show another booking's expenses while the new ones load.
      if (AppStore.getState().bookings.expensesOf !== bookingId)
        yield put({ type: 'BOOKING_SET_EXPENSES', payload: [] });
      const fetched = yield* fetchWithSpinner(
        'BOOKING_SET_IS_FETCHING',
        settled(fetchExpenses),
        bookingId,
      );
      if (!fetched.ok) {
        if (!isReload) showMessageDelayed('warning', fetched.failure.message);
        throw fetched.failure;
      }
      yield put({ type: 'BOOKING_SET_EXPENSES', payload: fetched.data, bookingId });
    },
  }),

  ...alertBookingErrors({
    BOOKING_ADD_EXPENSE: inParallel(function* ({ payload: report, formId }) {
      yield* withSpinner('BOOKING_SET_LOADING', saveExpense(report, formId));
      closeForm(formId);
      showSuccess('SUCCESS', { bookingIds: [report.booking.id], wait: LATER });
    }),

    BOOKING_EDIT_SINGLE_EXPENSE: inParallel(function* ({ payload: change, formId }) {
      const saved = yield* withSpinner('BOOKING_SET_LOADING', saveExpense(change, formId));
      if (saved) yield* showChanged(change.booking.id, saved.id, () => saved);
      yield put({ type: 'BOOKING_GET_EXPENSES', payload: change.booking.id, isReload: true });
      // After the form, close the details of the expense, so that the user returns to the list.
      if (closeForm(formId)) closeScenesOf(change.booking, 'singleExpense');
      showSuccess('SUCCESS', { bookingIds: [change.booking.id], wait: LATER });
    }),

    BOOKING_ADD_EXPENSE_ATTACHMENT: inParallel(function* ({ payload: addition }) {
      yield* fetchForAccount(BookingApi.addExpenseAttachment, addition);
    }),

    BOOKING_DELETE_EXPENSE_ATTACHMENT: inParallel(function* ({
      payload: { onFinished, ...removal },
    }) {
      const { booking, expense, attachmentId } = removal;
      const isDeleted = async () => {
        const stored = (await fetchExpenses(booking.id)).find(({ id }) => id === expense.id);
        return !!stored && !stored.attachments?.some(({ id }) => id === attachmentId);
      };
      const send = () => BookingApi.deleteExpenseAttachment(removal);
      const steps = sendOrVerify<unknown>(send, isDeleted);
      yield* withSpinner('BOOKING_SET_LOADING', steps);
      yield* showChanged(booking.id, expense.id, ({ attachments }) => ({
        attachments: attachments?.filter(({ id }) => id !== attachmentId),
      }));
      yield put({ type: 'BOOKING_GET_EXPENSES', payload: booking.id, isReload: true });
      onFinished?.(attachmentId);
    }),
  }),
];
