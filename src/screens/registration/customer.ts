export type NamedRecord<Id extends number | string = number> = { id: Id; name: string };

/**
 * The form's fields. The e-mail address is missing, because the server knows it from the
 * registration link.
 */
export type CustomerFields = {
  municipality: NamedRecord | null;
  name: string;
  phone: string;
  password: string;
  confirmPassword: string;
  /** The id of a listed organisation. Null if the user typed another name. */
  companyId: number | null;
  companyName: string;
  departmentId: number | null;
  departmentName: string;
  customerType: NamedRecord | null;
  costPlace: string;
  additionalInfo: string;
  address1: string;
  address2: string;
  city: string;
  postCode: string;
  country: NamedRecord<string> | null;
};

export const emptyCustomer: CustomerFields = {
  municipality: null,
  name: '',
  phone: '',
  password: '',
  confirmPassword: '',
  companyId: null,
  companyName: '',
  departmentId: null,
  departmentName: '',
  customerType: null,
  costPlace: '',
  additionalInfo: '',
  address1: '',
  address2: '',
  city: '',
  postCode: '',
  country: { id: 'SE', name: 'Sweden' },
};

const noDepartment = { departmentId: null, departmentName: '' };

/** Changes the municipality, and resets the organisation and the department of the previous one. */
export const withMunicipality = (
  { municipality: before }: CustomerFields,
  municipality: NamedRecord | null,
): Partial<CustomerFields> => ({
  municipality,
  ...(before?.id !== municipality?.id && { companyId: null, companyName: '', ...noDepartment }),
});

/** Sets the organisation. If another one was selected before, resets its department. */
export const withCompany = (
  { companyId: before }: CustomerFields,
  { id, name }: { id: number | null; name: string },
): Partial<CustomerFields> => ({
  companyId: id,
  companyName: name,
  ...(before !== null && before !== id && noDepartment),
});

/** Contains every field, because the server requires them all. */
export const toCustomerRequest = (fields: CustomerFields, token: string) => ({
  customer_data: {
    department_id: fields.departmentId,
    company_id: fields.companyId,
    customer_type_id: fields.customerType?.id ?? '',
    town_id: '',
    cost_place: fields.costPlace,
    address: fields.address1,
    address_2: fields.address2,
    post_code: fields.postCode,
    city: fields.city,
    country_iso: fields.country?.id ?? '',
    additional_info: fields.additionalInfo,
    coordinates: '',
    allow_show_invoices: false,
    allow_send_invoices: false,
    allow_credit_card: false,
    allow_sms_confirmation: false,
    allow_appointment_webapp: false,
    allow_fallback_type: false,
    is_sensitive_info: false,
    confidential_message: '',
    is_protected_identity: false,
  },
  name: fields.name,
  notes: '',
  username: '',
  email: '',
  dob: '',
  phone: fields.phone,
  mobile: '',
  password: fields.password,
  password_confirmation: fields.confirmPassword,
  booking_types: [],
  enabled: true,
  customer_notification_types: [],
  company_registration_id: '',
  company_name: fields.companyName,
  company_address: '',
  department_name: fields.departmentName,
  municipality_id: fields.municipality?.id ?? '',
  verify_token: token,
  error: false,
});
