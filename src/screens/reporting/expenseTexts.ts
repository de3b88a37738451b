import { ExpenseStatus } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Expense } from '@/store/bookings/records';

// Greens that can be read on white.
const colors: Partial<Record<Expense['status'], string>> = {
  [ExpenseStatus.approved]: '#2f7d32',
  [ExpenseStatus.rejected]: theme.textColor.danger,
};

export const statusName = ({ status }: Expense) => get(String(status).toUpperCase());
export const statusColor = ({ status }: Expense) => colors[status] ?? theme.colors.dusky;

/** What was written of an expense; some back-ends write "null" where that is nothing. */
export const notesOf = ({ notes }: Expense) => (notes === 'null' ? '' : (notes ?? ''));
