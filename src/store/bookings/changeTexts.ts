import { languageById } from '@/core/languageById';
import { get, type TextKey } from '@/i18n';
import type { Changes } from './differences';
import { BookingRules } from './rules';

const genders: Record<string, TextKey> = { male: 'MALE', female: 'FEMALE' };

const genderText = (gender: string) =>
  Object.hasOwn(genders, gender) ? get(genders[gender]) : gender;

type Field = { label: TextKey; describe?: (value: any) => string };

const fields: Record<string, Field> = {
  from_language_id: { label: 'LANGUAGE', describe: (id) => languageById(id).language },
  due: { label: 'DUE' },
  type: { label: 'TYPE', describe: (type) => BookingRules.bookingType(String(type)) },
  gender: { label: 'GENDER', describe: genderText },
  duration: { label: 'DURATION', describe: (minutes) => `${minutes} mins` },
  specific_translators: { label: 'SPECIFIC_INTERPRETER' },
  address: { label: 'ADDRESS' },
  booking_group: { label: 'GROUP_BOOKING' },
  to_language_id: { label: 'TARGET_LANGUAGE', describe: (id) => languageById(id).language },
  translator_deadline: { label: 'DELIVERY_DATE' },
  words_amount: { label: 'WORDS_AMOUNT' },
  files: { label: 'DOCUMENT' },
  cost: { label: 'COST' },
  message: { label: 'MESSAGE_TO_BE_CONVEYED' },
  phone: { label: 'PHONE' },
  additional_info: { label: 'OTHER_INSTRUCTIONS_TO_INTERPRETER' },
};

const EMPTY = '–';

/** Describes a value of any type. Notifications can contain whole records, and lists of them. */
function describeAny(value: unknown): string {
  if (value === null || value === undefined || value === '') return EMPTY;
  if (Array.isArray(value)) return value.length ? value.map(describeAny).join(', ') : EMPTY;
  if (typeof value !== 'object') return String(value);
  const { name, translator, address } = value as Record<string, unknown>;
  return describeAny(name ?? translator ?? address ?? Object.values(value));
}

const describeValue = (field: Field | undefined, value: unknown) => {
  const isPlain = value !== null && value !== undefined && typeof value !== 'object';
  return field?.describe && isPlain ? field.describe(value) : describeAny(value);
};

export const listChanges = (changes: Changes) =>
  Object.entries(changes).map(([key, change]) => {
    const field = Object.hasOwn(fields, key) ? fields[key] : undefined;
    return {
      key,
      label: field ? get(field.label) : '',
      from: describeValue(field, change?.from),
      to: describeValue(field, change?.to),
    };
  });

export const changesText = (changes: Changes = {}) =>
  listChanges(changes)
    // In some languages, the translation of "DUE" means "ready" or "deadline": use a clearer label.
    .map(({ key, label, to }) => `${key === 'due' ? get('DATE_AND_TIME') : label}: ${to}`)
    .join('\n');
