import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import type { Expense } from '@/store/bookings/records';
import { amountsOf, ReportExpense } from './ReportExpense';
import { setUpReporting } from './testing/reportingSession';

const session = setUpReporting();
const { addCompleted, nextMessage, press, waitUntil } = session;

test("saves an edited expense even if the names of the purposes couldn't be loaded", async () => {
  const { stored, booking } = addCompleted();
  const sent = { type_id: 2, amount: '35', vat_amount: '2', vat_rate: 0, notes: 'Bus' };
  const expense = { ...sent, id: 900, booking_id: stored.id, status: 'pending', attachments: [] };
  session.server.data.expenses.push(expense as never);
  session.server.fail('/expense-types', 500);
  const shown = { ...expense } as never;
  await render(<ReportExpense booking={booking} expense={shown} />, session.store);
  await fireEvent.changeText(screen.getByLabelText(get('AMOUNT')), '53');
  // Saving must keep this change, which was made on the server meanwhile.
  expense.vat_amount = '3';
  await press('SAVE');
  expect(await nextMessage()).toBe('success');
  expect(expense).toMatchObject({ ...sent, amount: '53', vat_amount: '3' });
});

test('clears the comment of a saved expense when its field is emptied', async () => {
  const { stored, booking } = addCompleted();
  const expense = {
    id: 901,
    booking_id: stored.id,
    status: 'pending',
    type_id: 99,
    amount: '35',
    vat_amount: '2',
    notes: 'Wrong name',
    attachments: [],
  };
  session.server.data.expenses.push(expense as never);
  const shown = { ...expense } as never;
  await render(<ReportExpense booking={booking} expense={shown} />, session.store);
  await fireEvent.changeText(screen.getByLabelText(get('WRITE_COMMENT')), '');
  await press('SAVE');
  expect(await nextMessage()).toBe('success');
  expect(expense.notes).toBe('');
});

test('loads the purposes of expenses again after a failure, with a spinner meanwhile', async () => {
  session.server.fail('/expense-types', 500, {}, 1);
  await render(<ReportExpense booking={addCompleted().booking} />, session.store);
  const purpose = () => screen.getByRole('button', { name: new RegExp(get('COST_PURPOSE')) });
  await waitUntil(() => session.requestLines('/expense-types').length);
  const release = session.server.hold('/expense-types');
  await fireEvent.press(purpose());
  screen.getByLabelText(get('LOADING'));
  release();
  await screen.findByText('Biljett');
});

test('marks the missing fields of an expense instead of sending it', async () => {
  await render(<ReportExpense booking={addCompleted().booking} />, session.store);
  await fireEvent.changeText(screen.getByLabelText(get('AMOUNT')), '120');
  await press('SAVE');
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(3);
  await fireEvent.changeText(screen.getByLabelText(get('VAT')), '12');
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(2);
  expect(session.requestLines('/expenses')).toEqual([]);
});

test.each([
  ['12', '0', '12', '0'],
  ['1,25', '25,5', '1.25', '25.5'],
  ['12.5', '05', '12.5', '05'],
  ['1.200', '1 250,50', '1200', '1250.50'],
])('accepts an expense of "%s" with a VAT of "%s"', (amount, vat, sent, vat_amount) => {
  expect(amountsOf({ amount, vat })).toEqual({ amount: sent, vat_amount });
});

test('keeps the unchanged amount of a saved expense, even with three decimals', () => {
  const expense: Expense = {
    id: 1,
    status: 'pending',
    type_id: 1,
    amount: '12.345',
    vat_amount: 1,
  };
  expect(amountsOf({ amount: '12.345', vat: '2' }, expense)).toEqual({
    amount: '12.345',
    vat_amount: '2',
  });
});

test.each(['0', '0,50', '.5', '12.', '-3', '1.2.3'])('rejects an expense of "%s"', (amount) => {
  expect(amountsOf({ amount, vat: '0' })).toBeUndefined();
});
