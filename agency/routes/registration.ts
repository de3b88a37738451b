/*
 * Takes in applications from people who want to be customers, along two paths. On the mailed path,
 * a token is stored in `data.links` and sent out, the form is filled with help from the public
 * company and department lists, and the token is used up when the form arrives. The invoice path
 * is a single post without a token. Both end as an entry in `data.forms`; no person is added to
 * `data.people` here.
 */
import { randomBytes } from 'node:crypto';
import { reasons, Refusal } from '../contract.ts';
import type { Data } from '../data.ts';
import { type Desk, ok } from '../desk.ts';
import { companies, customerTypes, departments, municipalities } from '../seed/reference.ts';

/**
 * Throws when the address is in use and otherwise returns nothing. Just the incoming address is
 * lowered, so the match relies on stored emails being in lower case.
 */
const free = (data: Data, email: string) => {
  if (data.people.some((each) => each.email === email.toLowerCase())) {
    throw reasons(['The email has already been taken.']);
  }
};

const ACCOUNT = ['email', 'password', 'password_confirmation', 'name'];

/** People who become customers: by a mailed link, or to pay by invoice. */
export function registration(desk: Desk) {
  const open = { who: 'anybody' } as const;

  desk.on(
    'POST',
    '/api/v3/core/verify',
    { ...open, body: ['email', 'error'], required: ['email'] },
    ({ data, body }) => {
      // Comes before the token is made, so a taken address leaves neither a link nor a mail
      // behind.
      free(data, body.email);
      const token = randomBytes(16).toString('hex');
      data.links.set(token, body.email);
      data.mails.push({ to: body.email, subject: 'Välkommen', text: `/register/${token}` });
      return ok({});
    },
  );
  desk.on('GET', '/api/v3/core/verify/:token', open, ({ data, params }) => {
    // Reading the link does not use it up, so the page can be reloaded until the form is sent. An
    // unknown token gives undefined and ends in the 404.
    const email = data.links.get(params.token);
    if (typeof email !== 'string') throw new Refusal(404, 'The link is no longer valid.');
    return ok({ verify_customer: { email, municipality_ids: municipalities } });
  });

  // Ids are compared as text, since query values are text. Without a municipality_id nothing
  // matches and the list is empty.
  desk.on(
    'GET',
    '/api/v3/core/companies-get-for-qm',
    { ...open, query: ['municipality_id'] },
    ({ query }) =>
      ok({
        companies: companies
          .filter((each) => String(each.municipality_id) === query.plain.municipality_id)
          .map(({ id, name }) => ({ id, name })),
      }),
  );
  desk.on(
    'GET',
    '/api/v3/core/departments-get-for-qm',
    { ...open, query: ['company_id'] },
    ({ query }) =>
      ok({
        departments: departments
          .filter((each) => String(each.company_id) === query.plain.company_id)
          .map(({ id, name }) => ({ id, name })),
      }),
  );
  desk.on('GET', '/api/v3/core/customer-types-for-qm', { ...open, query: ['all'] }, () =>
    ok({ customer_types: customerTypes }),
  );

  desk.on(
    'POST',
    '/api/v3/core/customer/create-from-qm',
    {
      ...open,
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
      if (typeof data.links.get(body.verify_token) !== 'string') {
        throw reasons(['The link is no longer valid.']);
      }
      if (body.password !== body.password_confirmation) {
        throw reasons(['The password confirmation does not match.']);
      }
      // Deleted after both checks have passed: a mistyped confirmation leaves the link usable for
      // another try, while a second post with the same token is refused.
      data.links.delete(body.verify_token);
      data.forms.push({ kind: 'customer', body });
      return ok({});
    },
  );

  desk.on(
    'POST',
    '/api/v3/core/customer/register',
    {
      who: 'app',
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
      required: ['name', 'company_name', 'email', 'password'],
    },
    ({ data, body }) => {
      free(data, body.email);
      data.forms.push({ kind: 'invoice customer', body });
      return ok({});
    },
  );
}
