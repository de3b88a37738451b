/*
 * Lets the interpreter of a booking report expenses with receipts and change them as long as they
 * are pending. `readExpense` checks the values, `addReceipts` turns keys of stored files into
 * attachments, and every change to an existing expense goes through `findPendingExpense`. Handlers
 * do whatever can fail before they touch the stored expense, so a refused request leaves it
 * unchanged.
 */
import { type Api, ok, type RequestContext } from '../api.ts';
import type { Expense } from '../data.ts';
import { HttpError } from '../errors.ts';
import { getById, nextId, remove } from '../lists.ts';
import { paginate } from '../paging.ts';
import { findBooking, findOwnBooking } from './bookings.ts';
import { getFile } from './storage.ts';

const expenseTypes = [
  { id: 1, name: 'Parkering' },
  { id: 2, name: 'Biljett' },
  { id: 99, name: 'Annat' },
];

/**
 * Returns a new list and leaves `kept` alone, so callers can still give up. The keys are in
 * `attachments_keys` when an expense is created or changed, and in `attachments` when only
 * receipts are added.
 */
function addReceipts({ data, body }: RequestContext, kept: Expense['attachments'] = []) {
  const keys: string[] = body.attachments_keys ?? body.attachments ?? [];
  const added = keys.map((key, index) => {
    const file = getFile(data, key);
    // `nextId(kept)` stays the same during the loop, so the index keeps the ids apart: if the next
    // id is 4, two files get 4 and 5.
    return { id: nextId(kept) + index, path: file.key, type: file.type.split('/')[1] ?? 'jpg' };
  });
  return [...kept, ...added];
}

function readExpense({ body }: RequestContext) {
  const { type_id, amount, vat_amount } = body;
  if (!expenseTypes.some(({ id }) => id === type_id)) throw new HttpError(422, 'Unknown "type_id"');
  for (const [name, value] of Object.entries({ amount, vat_amount })) {
    // Amounts stay text. "12" and "12.50" pass, but the number 12.5 and the texts "12,50", "-1"
    // and ".5" don't.
    if (typeof value !== 'string' || !/^\d+(\.\d+)?$/.test(value)) {
      throw new HttpError(422, `"${name}" is no amount with a point`);
    }
  }
  return { type_id, amount, vat_amount, vat_rate: body.vat_rate };
}

function findPendingExpense(context: RequestContext): Expense {
  const booking = findOwnBooking(context);
  // Search only within the booking in the path. An expense of another booking isn't found, even if
  // that booking is the user's own too.
  const expenses = context.data.expenses.filter((each) => each.booking_id === booking.id);
  const expense = getById(expenses, Number(context.params.expense), 'expense');
  if (expense.status !== 'pending') throw new HttpError(422, 'The expense has been decided on');
  return expense;
}

export function addExpenseRoutes(api: Api) {
  const path = '/api/v3/financial/bookings/:id/expenses';

  api.on('GET', '/api/v3/financial/expense-types', {}, () => ok({ expense_types: expenseTypes }));
  api.on('GET', path, { query: ['all'], include: ['attachments'] }, (context) => {
    const booking = findBooking(context);
    const found = context.data.expenses.filter((each) => each.booking_id === booking.id);
    const { items, meta } = paginate(found, context.query);
    return ok({ expenses: items }, { meta });
  });
  const expenseSchema = {
    body: ['type_id', 'amount', 'vat_rate', 'vat_amount', 'notes', 'attachments_keys'],
    required: ['type_id', 'amount', 'vat_amount', 'attachments_keys'],
  };
  api.on('POST', path, { ...expenseSchema, query: ['locale'] }, (context) => {
    const { data, me } = context;
    const booking = findOwnBooking(context);
    // Having a booking of one's own isn't enough here: the user must be the interpreter assigned
    // to it.
    if (booking.translator_id !== me.id) throw new HttpError(403, 'Only its interpreter has costs');
    const expense: Expense = {
      id: nextId(data.expenses),
      booking_id: booking.id,
      status: 'pending',
      notes: context.body.notes ?? '',
      attachments: addReceipts(context),
      ...readExpense(context),
    };
    data.expenses.push(expense);
    return ok({ expense });
  });
  api.on('PUT', `${path}/:expense`, expenseSchema, (context) => {
    const expense = findPendingExpense(context);
    // A change adds receipts to those already there. Removing one takes the DELETE route below.
    const attachments = addReceipts(context, expense.attachments);
    const notes = context.body.notes ?? expense.notes;
    // `readExpense` runs before `Object.assign` starts, so invalid amounts leave all fields as
    // they were. Notes that are left out keep their old text.
    Object.assign(expense, readExpense(context), { attachments, notes });
    return ok({ expense });
  });
  api.on(
    'POST',
    `${path}/:expense/attachments`,
    { body: ['attachments'], required: ['attachments'] },
    (context) => {
      const expense = findPendingExpense(context);
      expense.attachments = addReceipts(context, expense.attachments);
      return ok({ expense });
    },
  );
  api.on('DELETE', `${path}/:expense/attachments/:attachment`, {}, (context) => {
    const expense = findPendingExpense(context);
    const receipt = getById(expense.attachments, Number(context.params.attachment), 'receipt');
    remove(expense.attachments, receipt);
    return ok({ expense });
  });
}
