import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { BookingRules } from '@/store/bookings/rules';

export type Changes = Record<string, { from?: unknown; to?: unknown } | null>;

const NOTHING = '–';

/** What names a record of the agency's, or else all that it says. */
const recordText = (record: Record<string, unknown>) =>
  valueText(record.name ?? record.translator ?? record.address ?? Object.values(record));

/** Anything that a field of a booking may hold, in words. */
function valueText(value: unknown): string {
  if (value === null || value === undefined || value === '') return NOTHING;
  if (Array.isArray(value)) return value.length ? value.map(valueText).join(', ') : NOTHING;
  return typeof value === 'object' ? recordText(value as Record<string, unknown>) : String(value);
}

type Field = { label: string; show?: (value: any) => string };

const fields: Record<string, Field> = {
  from_language_id: { label: 'LANGUAGE', show: (id) => languageById(id).language },
  due: { label: 'DUE' },
  type: { label: 'TYPE', show: (type) => BookingRules.bookingType(String(type)) },
  gender: { label: 'GENDER' },
  duration: { label: 'DURATION', show: (minutes) => `${minutes} mins` },
  specific_translators: { label: 'SPECIFIC_INTERPRETER' },
  address: { label: 'ADDRESS' },
};

/** A customer's changes to a booking, each with what it was called, was, and is now. */
export const listChanges = (changes: Changes) =>
  Object.entries(changes).map(([key, change]) => {
    const field = Object.hasOwn(fields, key) ? fields[key] : undefined;
    const text = (value: unknown) =>
      field?.show && value !== null && typeof value !== 'object' && value !== undefined
        ? field.show(value)
        : valueText(value);
    return {
      key,
      label: field ? get(field.label) : '',
      from: text(change?.from),
      to: text(change?.to),
    };
  });
