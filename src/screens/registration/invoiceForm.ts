import type { CustomerType } from '@/store/user/customerTypes';

type TypeOption = CustomerType & { label: string; value: number };

export const emptyInvoiceForm = {
  step: 1,
  name: '',
  companyName: '',
  /** The organisation number, which the user's profile also calls `dob`. */
  dob: '',
  address: '',
  email: '',
  telephone: '',
  password: '',
  confirmPassword: '',
  customerType: null as TypeOption | null,
  hasAgreed: false,
};
export type InvoiceFields = typeof emptyInvoiceForm;

export const toInvoiceRequest = (fields: InvoiceFields) => ({
  name: fields.name,
  company_name: fields.companyName,
  organization_number: fields.dob,
  booking_address: fields.address,
  phone: fields.telephone,
  email: fields.email.trim(),
  password: fields.password,
  password_confirmation: fields.confirmPassword,
  invoice_type: 'email',
  authorized: fields.hasAgreed,
  ...(fields.customerType && { customer_type: fields.customerType.id }),
  city: '',
  town: '',
});
