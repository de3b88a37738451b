import { HttpError } from '../errors.ts';
import { type Expense, nextId } from '../data.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import { PRICE_PER_MINUTE } from '../bookingLifecycle.ts';
import { paginate, sortByQuery } from '../paging.ts';
import { pdf } from '../pdf.ts';
import type { Booking } from '../booking.ts';
import { findBooking, findOwnBooking } from './bookings.ts';
import { lateCancellationHours } from './decisions.ts';
import { findFile } from './storage.ts';

const expenseTypes = [
  { id: 1, name: 'Parkering' },
  { id: 2, name: 'Biljett' },
  { id: 99, name: 'Annat' },
];

/**
 * Adds uploaded receipts to those that the expense already has. Rejects a key under which no file
 * was uploaded.
 */
function addReceipts({ data, body }: RequestContext, kept: Expense['attachments'] = []) {
  const keys: string[] = body.attachments_keys ?? body.attachments ?? [];
  const added = keys.map((key, index) => {
    const file = findFile(data, key);
    if (!file) throw new HttpError(422, `No file was uploaded under "${key}"`);
    return { id: nextId(kept) + index, path: file.key, type: file.type.split('/')[1] ?? 'jpg' };
  });
  return [...kept, ...added];
}

function readExpense({ body }: RequestContext) {
  const { type_id, amount, vat_amount } = body;
  if (!expenseTypes.some(({ id }) => id === type_id)) throw new HttpError(422, 'Unknown "type_id"');
  for (const [name, value] of Object.entries({ amount, vat_amount })) {
    if (typeof value !== 'string' || !/^\d+(\.\d+)?$/.test(value)) {
      throw new HttpError(422, `"${name}" is no amount with a point`);
    }
  }
  return { type_id, amount, vat_amount, vat_rate: body.vat_rate };
}

/** Finds an expense that is neither approved nor rejected yet. */
function findPendingExpense(context: RequestContext): Expense {
  const booking = findOwnBooking(context);
  const expense = context.data.expenses.find(
    (each) => each.id === Number(context.params.expense) && each.booking_id === booking.id,
  );
  if (!expense) throw new HttpError(404, 'Unknown expense');
  if (expense.status !== 'pending') throw new HttpError(422, 'The expense has been decided on');
  return expense;
}

/** Translations cost the quoted price, or "0.00" before there is one. */
const costOf = ({ duration, text_translation }: Booking) =>
  text_translation ? Number(text_translation.cost) : duration * PRICE_PER_MINUTE.invoice;

/** Prices, expenses, and the interpreters' pay. */
export function addMoneyRoutes(api: Api) {
  const path = '/api/v3/financial/bookings/:id';

  api.on('GET', '/api/v3/financial/expense-types', {}, () => ok({ expense_types: expenseTypes }));
  api.on('GET', `${path}/expenses`, { query: ['all'], include: ['attachments'] }, (context) => {
    const booking = findBooking(context);
    const found = context.data.expenses.filter((each) => each.booking_id === booking.id);
    const { items, meta } = paginate(found, context.query);
    return ok({ expenses: items }, { meta });
  });
  const expense = {
    body: ['type_id', 'amount', 'vat_rate', 'vat_amount', 'notes', 'attachments_keys'],
    required: ['type_id', 'amount', 'vat_amount', 'attachments_keys'],
  };
  api.on('POST', `${path}/expenses`, { ...expense, query: ['locale'] }, (context) => {
    const { data, me } = context;
    const booking = findOwnBooking(context);
    if (booking.translator_id !== me.id) throw new HttpError(403, 'Only its interpreter has costs');
    const record: Expense = {
      id: nextId(data.expenses),
      booking_id: booking.id,
      status: 'pending',
      notes: context.body.notes ?? '',
      attachments: addReceipts(context),
      ...readExpense(context),
    };
    data.expenses.push(record);
    return ok({ expense: record });
  });
  api.on('PUT', `${path}/expenses/:expense`, expense, (context) => {
    const record = findPendingExpense(context);
    const attachments = addReceipts(context, record.attachments);
    const notes = context.body.notes ?? record.notes;
    return ok({ expense: Object.assign(record, readExpense(context), { attachments, notes }) });
  });
  api.on(
    'POST',
    `${path}/expenses/:expense/attachments`,
    { body: ['attachments'], required: ['attachments'] },
    (context) => {
      const record = findPendingExpense(context);
      record.attachments = addReceipts(context, record.attachments);
      return ok({ expense: record });
    },
  );
  api.on('DELETE', `${path}/expenses/:expense/attachments/:attachment`, {}, (context) => {
    const record = findPendingExpense(context);
    const index = record.attachments.findIndex(
      ({ id }) => id === Number(context.params.attachment),
    );
    if (index < 0) throw new HttpError(404, 'Unknown receipt');
    record.attachments.splice(index, 1);
    return ok({ expense: record });
  });

  api.on('GET', `${path}/invoice-preview`, { query: ['sum'] }, (context) =>
    ok({ sum: costOf(findBooking(context)) }),
  );
  api.on('GET', `${path}/salary-preview`, { query: ['sum'] }, (context) => {
    const { duration, pays_travel, salary_items } = findBooking(context);
    const sum = duration * PRICE_PER_MINUTE.salary;
    if (context.query.plain.sum) return ok({ sum });
    const hour = { unit: 'h', description: '' };
    const items: Record<string, unknown>[] = [
      {
        ...hour,
        type: 'session-fee',
        name: 'Tolkning',
        price: PRICE_PER_MINUTE.salary * 60,
        quantity: duration / 60,
      },
    ];
    if (pays_travel) {
      const type = 'inconvenience-travel-time-fee';
      const name = 'Restid, obekväm tid';
      const usual = { ...hour, type, name, price: 90, quantity: 0 };
      items.push({ ...(salary_items.find((each) => each.type === type) ?? usual), subtotal: 0 });
    }
    return ok({ salaries_items: items.map((item, index) => ({ id: index + 1, ...item })) });
  });
  api.on('GET', `${path}/invoice-setting`, { include: ['expense_setting'] }, (context) =>
    ok({
      invoices_setting: {
        id: findBooking(context).id,
        expense_setting: { pay_expenses: true },
      },
    }),
  );
  api.on('GET', `${path}/salary-setting`, { include: ['travel_setting'] }, (context) => {
    const booking = findBooking(context);
    return ok({
      salaries_setting: {
        id: booking.id,
        price_link: 'https://www.vantorel.example/prislista',
        will_pay_break: booking.duration > 60,
        travel_setting: {
          pay_travel_time: booking.pays_travel,
          pay_travel_distance: booking.pays_travel,
          maximum_travel_hours: 2,
          pay_inconvenience_travel_time: booking.pays_travel,
        },
      },
    });
  });
  api.on('GET', `${path}/invoice-lcr`, {}, (context) =>
    ok({ late_cancellation_rule: { id: 1, hours: lateCancellationHours(findBooking(context)) } }),
  );
  api.on('GET', `${path}/invoice/pdf`, { query: ['path'] }, (context) => {
    const { id, status_id } = findBooking(context);
    // Send the error as JSON: this is how the app recognizes that the response isn't an invoice.
    if (![4, 6, 10, 12, 13].includes(status_id))
      throw new HttpError(404, 'There is no invoice yet.');
    return context.reply.type('application/pdf').send(pdf(`Faktura, bokning ${id}`));
  });

  api.on('GET', '/api/v3/financial/payrolls', { sort: ['month'] }, ({ data, me, query }) => {
    const payrolls = data.payrolls.filter((each) => each.user_id === me.id);
    const total = payrolls.reduce((sum, each) => sum + each.gross_salary, 0);
    return ok({ payrolls: sortByQuery(payrolls, query) }, { meta: { total } });
  });
  api.on(
    'GET',
    '/api/v3/financial/payrolls/:id/download',
    { query: ['path'] },
    ({ data, me, params, reply }) => {
      const payroll = data.payrolls.find(
        (each) => each.id === Number(params.id) && each.user_id === me.id,
      );
      if (!payroll) throw new HttpError(404, 'Unknown payroll');
      return reply
        .type('application/pdf')
        .send(pdf(`Lön ${payroll.month}: ${payroll.gross_salary} kr`));
    },
  );
}
