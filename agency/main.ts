import { startAgency } from './index.ts';
import { PASSWORD } from './seed/people.ts';
import { CUSTOMER_ROLE_ID } from './settings.ts';

const agency = await startAgency({ port: Number(process.env.PORT ?? 4600) });

console.log(`The agency is open at ${agency.url}\n\nWho can sign in (password "${PASSWORD}"):`);
for (const person of agency.data.people) {
  const role = person.type === CUSTOMER_ROLE_ID ? 'customer' : 'interpreter';
  const tenants = person.tenants.length > 1 ? `, ${person.tenants.length} tenants` : '';
  console.log(`  ${person.email.padEnd(20)} ${person.name}, ${role}${tenants}`);
}
