import type { ExpenseForm } from '@/store/bookings/forms';

/** The type of expense that only a comment explains. */
export const OTHER = 99;

/** What the form holds. */
export type Entered = {
  purpose?: { label: string; value: number };
  amount: string;
  vat: string;
  /** Without it, what was written before. */
  notes?: string;
};

// People write amounts with a comma, the back-end reads a point.
const withPoint = (amount: string) => amount.replace(',', '.');

/** The amounts as they are sent; nothing when one of them is none. */
export const amountsOf = ({
  amount,
  vat,
}: Entered): Pick<ExpenseForm, 'amount' | 'vat_amount'> | undefined => {
  const amounts = { amount: withPoint(amount), vat_amount: withPoint(vat) };
  return /^[1-9]\d*(\.\d+)?$/.test(amounts.amount) && /^\d+(\.\d+)?$/.test(amounts.vat_amount)
    ? amounts
    : undefined;
};
