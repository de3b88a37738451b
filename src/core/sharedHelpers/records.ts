import { AppStore } from '../appStore';
import { dayjs } from '../dates';
import { hasFields } from '../hasFields';

export const parseDate = (text: string) => dayjs(text, 'YYYY-MM-DD');

/** Some answers hold the customer as a record, others as a list with that record. */
export const bookingCustomer = <Customer extends object>({
  customer,
}: {
  customer?: Customer | Customer[] | null;
}): Customer | null => {
  if (!hasFields(customer)) return null;
  return Array.isArray(customer) ? customer[0] : customer;
};

type Language = { id?: number | string; language: string; [field: string]: any };

export const languageById = (id: unknown): Language => {
  const { allLanguages = [] } = AppStore.getState().languages as { allLanguages?: Language[] };
  return allLanguages.find((language) => language.id === id) ?? { language: 'Language Missing' };
};
