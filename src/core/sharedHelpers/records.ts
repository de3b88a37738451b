/*
 * Reads single records out of responses and the store, and falls back to null or a placeholder
 * where there is none.
 */
import { AppStore } from '../appStore';
import { dayjs } from '../dates';
import { hasFields } from '../hasFields';

export const parseDate = (text: string) => dayjs(text, 'YYYY-MM-DD');

/** Some answers hold a record by itself, others a list with that record. */
export const firstRecord = <Fields extends object>(
  value: Fields | Fields[] | null | undefined,
): Fields | null => {
  if (!hasFields(value)) return null;
  return Array.isArray(value) ? value[0] : value;
};

export const bookingCustomer = <Customer extends object>(booking: {
  customer?: Customer | Customer[] | null;
}) => firstRecord(booking.customer);

type Language = { id?: number | string; language: string; [field: string]: any };

export const languageById = (id: unknown): Language => {
  const { allLanguages = [] } = AppStore.getState().languages as { allLanguages?: Language[] };
  // The ids are compared strictly, so '5' doesn't find a language with the id 5. The placeholder
  // lets callers read `language` without a check.
  return allLanguages.find((language) => language.id === id) ?? { language: 'Language Missing' };
};
