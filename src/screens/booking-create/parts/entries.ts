import { hasFields } from '@/core/hasFields';
import type { ConfirmationFill } from '@/store/bookings/records';

/*
 * Entry fields suggest what the customer entered in earlier orders. Their value is a list of
 * entries, such as `[{ reference: '4B' }]`. Only `emails` can have more than one.
 */

export type Entry<Name extends keyof ConfirmationFill> = Record<Name, string>;

export type EntryFieldName = 'emails' | 'bookerName' | 'reference' | 'staffName' | 'instructions';

export const serverNames = {
  emails: 'email',
  bookerName: 'booker_name',
  reference: 'reference',
  staffName: 'staff_name',
  instructions: 'instructions',
} as const satisfies Record<EntryFieldName, keyof ConfirmationFill>;

/**
 * The value of an `EntryField` that the customer hasn't edited. `prefill` compares it by identity:
 * another empty array means that the customer has emptied the field.
 */
export const noEntries: never[] = [];

export const entryOf = <Name extends keyof ConfirmationFill>(
  name: Name,
  text: string | null | undefined,
): Entry<Name>[] => (text ? [{ [name]: text } as Entry<Name>] : noEntries);

/** The texts that were entered in earlier orders, the latest last. Skips malformed records. */
export const earlierEntries = (name: keyof ConfirmationFill, fills: readonly unknown[]): string[] =>
  fills.flatMap((fill) => {
    const text = hasFields(fill) ? (fill as Record<string, unknown>)[name] : undefined;
    return typeof text === 'string' ? text.trim() || [] : [];
  });
