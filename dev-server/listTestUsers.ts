/*
 * Formats the test users as text, one line per person; whoever doesn't have the customer role is
 * listed as an interpreter.
 */
import type { Data } from './data.ts';
import { PASSWORD } from './seed/people.ts';
import { CUSTOMER_ROLE_ID } from './settings.ts';

export const listTestUsers = ({ people }: Data) =>
  [`Test users (password "${PASSWORD}"):`]
    .concat(
      people.map(({ email, name, type, tenants }) => {
        const role = type === CUSTOMER_ROLE_ID ? 'customer' : 'interpreter';
        // Mentioned only for people with several tenants.
        const tenantCount = tenants.length > 1 ? `, ${tenants.length} tenants` : '';
        return `  ${email.padEnd(20)} ${name}, ${role}${tenantCount}`;
      }),
    )
    .join('\n');
