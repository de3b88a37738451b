/*
 * Registers customers, and serves the lists from which they choose an organisation. On the way
 * with a link, the first route stores a token with the e-mail address in `data.links`, the second
 * reads the address back, and create-from-qm exchanges the token for an account. The way without a
 * link does everything in one request. Both end by finding or adding a department, creating an
 * account and pushing a customer to `data.people`.
 */
import { randomBytes } from 'node:crypto';
import {
  createAccount,
  EMAIL_TAKEN,
  ensureFreeEmail,
  ensurePasswordsMatch,
  isEmailTaken,
  PASSWORDS_DIFFER,
} from '../accounts.ts';
import { type Api, ok } from '../api.ts';
import { HttpError, rejection } from '../errors.ts';
import { findById } from '../lists.ts';
import { checkBody } from '../requestSchema.ts';
import { createCustomer } from '../seed/people.ts';
import {
  companies,
  customerTypes,
  findOrAddDepartment,
  departments,
  municipalities,
} from '../seed/reference.ts';

/**
 * Whether the id belongs to the name. Without an id, the name needn't be in the list: the user has
 * typed it.
 */
const hasName = (list: { id: number; name: string }[], id: number | undefined, name: string) =>
  !id || findById(list, id)?.name === name;

/**
 * Body keys that both ways of registering accept.
 */
const ACCOUNT = ['email', 'password', 'password_confirmation', 'name'];

/**
 * Keys accepted within the nested `customer_data`, which the handler checks by itself with
 * `checkBody`. It uses just the ids of department, company and customer type, both address lines
 * and the city; the others are accepted without being used there.
 */
const CUSTOMER_DATA = [
  'department_id',
  'company_id',
  'customer_type_id',
  'town_id',
  'cost_place',
  'address',
  'address_2',
  'post_code',
  'city',
  'country_iso',
  'additional_info',
  'coordinates',
  'allow_show_invoices',
  'allow_send_invoices',
  'allow_credit_card',
  'allow_sms_confirmation',
  'allow_appointment_webapp',
  'allow_fallback_type',
  'is_sensitive_info',
  'confidential_message',
  'is_protected_identity',
];

/**
 * Customers can register in two ways: with a link that the server mails to them, or without a link,
 * if they pay by invoice. In both cases, they can order immediately.
 */
export function addRegistrationRoutes(api: Api) {
  api.on(
    'POST',
    '/api/v3/core/verify',
    { access: 'public', body: ['email', 'error'], required: ['email'] },
    ({ data, body, request }) => {
      // Comes before the token, so that no link is stored or mailed for an address that is already
      // taken.
      ensureFreeEmail(data, body.email);
      // 16 bytes in hex make a token of 32 characters.
      const token = randomBytes(16).toString('hex');
      data.links.set(token, body.email);
      // The link leads to the web app that sent the request. Native apps send no origin, and open
      // links by their path.
      const text = `${request.headers.origin ?? ''}/register?token=${token}`;
      data.mails.push({ to: body.email, subject: 'Välkommen', text });
      return ok({});
    },
  );
  api.on('GET', '/api/v3/core/verify/:token', { access: 'public' }, ({ data, params }) => {
    const email = data.links.get(params.token);
    // `data.links` also holds tokens for resetting passwords, whose value is a person's id instead
    // of an address. Testing the type refuses those along with unknown tokens, which give
    // undefined.
    if (typeof email !== 'string') throw new HttpError(404, 'The link is no longer valid.');
    // Someone may have registered with the address since the mail was sent.
    ensureFreeEmail(data, email);
    return ok({ verify_customer: { email, municipality_ids: municipalities } });
  });

  // Query values are text, so the ids are converted before the comparison. Without
  // `municipality_id`, nothing matches and the list is empty, as `String()` never returns
  // undefined.
  api.on(
    'GET',
    '/api/v3/core/companies-get-for-qm',
    { access: 'public', query: ['municipality_id'] },
    ({ query }) =>
      ok({
        companies: companies
          .filter((each) => String(each.municipality_id) === query.plain.municipality_id)
          .map(({ id, name }) => ({ id, name })),
      }),
  );
  // Works like the list of companies, one level down: the user has chosen a company and now needs
  // its departments.
  api.on(
    'GET',
    '/api/v3/core/departments-get-for-qm',
    { access: 'public', query: ['company_id'] },
    ({ query }) =>
      ok({
        departments: departments
          .filter((each) => String(each.company_id) === query.plain.company_id)
          .map(({ id, name }) => ({ id, name })),
      }),
  );
  api.on('GET', '/api/v3/core/customer-types-for-qm', { access: 'public', query: ['all'] }, () =>
    ok({ customer_types: customerTypes }),
  );

  api.on(
    'POST',
    '/api/v3/core/customer/create-from-qm',
    {
      access: 'public',
      body: [
        'customer_data',
        'notes',
        'username',
        'dob',
        'phone',
        'mobile',
        'booking_types',
        'enabled',
        'customer_notification_types',
        'company_registration_id',
        'company_name',
        'company_address',
        'department_name',
        'municipality_id',
        'verify_token',
        'error',
        ...ACCOUNT,
      ],
      required: ['name', 'password', 'company_name', 'department_name', 'verify_token'],
    },
    ({ data, body }) => {
      // The address comes from the link, not from `body.email`, so the account gets the address to
      // which the token was mailed.
      const email = data.links.get(body.verify_token);
      if (typeof email !== 'string') throw rejection(['The link is no longer valid.']);
      ensureFreeEmail(data, email);
      ensurePasswordsMatch(body);
      // `customer_data` is optional. Without it, both ids are undefined, and the names of company
      // and department are accepted as typed.
      const details = body.customer_data ?? {};
      checkBody(details, { body: CUSTOMER_DATA });
      if (
        !hasName(companies, details.company_id, body.company_name) ||
        !hasName(departments, details.department_id, body.department_name)
      ) {
        // Reached when an id is sent along with a name that isn't its own, for example the id of
        // one company and the name of another. An unknown id is refused too, since it has no name
        // to compare.
        throw rejection(['The organisation has another name.']);
      }
      // This may add a department to the shared list, so it comes after the checks above: a
      // refused request must not leave one behind.
      const department = findOrAddDepartment({
        company: body.company_name,
        department: body.department_name,
        municipality: body.municipality_id,
      });
      const account = createAccount(data, body, email);
      const { address = '', address_2 = '', city = '', customer_type_id } = details;
      // `||` stores an empty or zero customer type as null, whereas the route below replaces only
      // a missing one.
      data.people.push(
        createCustomer(account, {
          department_id: department.id,
          customer_type_id: customer_type_id || null,
          address,
          address_2,
          city,
        }),
      );
      return ok({});
    },
  );

  api.on(
    'POST',
    '/api/v3/core/customer/register',
    {
      access: 'app',
      body: [
        'company_name',
        'organization_number',
        'booking_address',
        'phone',
        'invoice_type',
        'authorized',
        'customer_type',
        'city',
        'town',
        ...ACCOUNT,
      ],
      required: ['name', 'company_name', 'email', 'password', 'authorized'],
    },
    ({ data, body }) => {
      // Gathers the errors instead of calling the `ensure` functions, so that a user with both a
      // taken address and differing passwords learns of both at once.
      const errors: string[] = [];
      if (isEmailTaken(data, body.email)) errors.push(EMAIL_TAKEN);
      if (body.password !== body.password_confirmation) errors.push(PASSWORDS_DIFFER);
      if (errors.length) {
        throw new HttpError(422, 'Invalid', { status: 'error', items: { errors } });
      }
      const { company_name: company, booking_address: address = '', customer_type } = body;
      // This form asks for no department, so the company's name serves as both: a customer from
      // "Alfa" gets the department "Alfa" in the company "Alfa".
      data.people.push(
        createCustomer(createAccount(data, body, body.email), {
          department_id: findOrAddDepartment({ company, department: company }).id,
          customer_type_id: customer_type ?? null,
          address,
        }),
      );
      return ok({});
    },
  );
}
