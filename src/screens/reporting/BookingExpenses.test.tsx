/*
 * Checks what the expense list shows when the store holds another booking's expenses and loading
 * fails.
 */
import { act, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import { BookingExpenses } from './BookingExpenses';
import { setUpReporting } from './testing/reportingSession';

const session = setUpReporting();
const { addCompleted, waitUntil } = session;

test("shows neither another booking's expenses nor an empty list if loading fails", async () => {
  const [first, other] = [addCompleted().booking, addCompleted().booking];
  const expense = { id: 1, status: 'pending' as const, type_id: 1, amount: 5, vat_amount: 0 };
  // Without this record, the first check below would pass even if the list ignored whose expenses
  // are stored.
  session.store.dispatch({ type: 'BOOKING_SET_EXPENSES', payload: [expense], bookingId: other.id });
  session.server.fail('/expenses', 500, {}, 1);
  await render(<BookingExpenses booking={first} />, session.store);
  expect(screen.queryByText(`${get('EXPENSE')} 1`)).toBeNull();
  await waitUntil(() => screen.queryByRole('alert'));
  expect(screen.queryByText(get('NO_EXPENSES'))).toBeNull();

  // Loads again, this time with success. Only now is it known that the booking has no expenses, so
  // the text for an empty list may appear.
  await act(() => void session.store.dispatch(bookings.actions.getExpenses(first.id)));
  await waitUntil(() => screen.queryByText(get('NO_EXPENSES')));
});
