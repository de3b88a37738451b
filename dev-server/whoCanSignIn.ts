import type { Data } from './data.ts';
import { PASSWORD } from './seed/people.ts';
import { CUSTOMER_ROLE_ID } from './settings.ts';

/** A list to print for those who want to try the app. */
export const whoCanSignIn = ({ people }: Data) =>
  [`Who can sign in (password "${PASSWORD}"):`]
    .concat(
      people.map(({ email, name, type, tenants }) => {
        const role = type === CUSTOMER_ROLE_ID ? 'customer' : 'interpreter';
        const several = tenants.length > 1 ? `, ${tenants.length} tenants` : '';
        return `  ${email.padEnd(20)} ${name}, ${role}${several}`;
      }),
    )
    .join('\n');
