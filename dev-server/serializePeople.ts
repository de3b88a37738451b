import type { Person } from './seed/people.ts';
import { customerTypes, departments, tenants } from './seed/reference.ts';

/**
 * The contact details of a user, for use in other records such as bookings. Customers also have
 * their department.
 */
export function serializeContact(person?: Person) {
  if (!person) return null;
  const { id, name, email, phone, mobile, customer_data } = person;
  if (!customer_data) return { id, name, email, phone, mobile };
  const department = departments.find((each) => each.id === customer_data.department_id);
  const customer_type = customerTypes.find((each) => each.id === customer_data.customer_type_id);
  return {
    id,
    name,
    email,
    phone,
    mobile,
    department,
    customer_data: { ...customer_data, department, customer_type },
  };
}

/** The signed-in user, with only the related records that the query includes. */
export function serializeProfile(me: Person, known: readonly string[], asked: string[]) {
  const { password: _password, tenants: _tenants, preferences: _preferences, ...user } = me;
  if (user.customer_data) {
    const department = departments.find((each) => each.id === user.customer_data!.department_id);
    user.customer_data = { ...user.customer_data, department };
  }
  return omitUnrequested(user, withParents(known), withParents(asked));
}

const withParents = (includes: readonly string[]) =>
  new Set(
    includes.flatMap((path) => {
      const parts = path.split('.');
      return parts.map((_, index) => parts.slice(0, index + 1).join('.'));
    }),
  );

/** Removes related records, at any depth, that can be included but weren't requested. */
function omitUnrequested(value: any, known: Set<string>, asked: Set<string>, at = ''): any {
  if (Array.isArray(value)) return value.map((each) => omitUnrequested(each, known, asked, at));
  if (!value || typeof value !== 'object') return value;
  return Object.fromEntries(
    Object.entries(value)
      .map(([key, inner]) => [key, inner, at ? `${at}.${key}` : key] as const)
      .filter(([, , path]) => !known.has(path) || asked.has(path))
      .map(([key, inner, path]) => [key, omitUnrequested(inner, known, asked, path)]),
  );
}

/** The user's tenants, with the user's id in each: it differs from tenant to tenant. */
export const serializeTenants = (me: Person) =>
  tenants
    .filter((tenant) => me.tenants.includes(tenant.id))
    .map((tenant, index) => ({
      ...tenant,
      pivot: { tenant_id: tenant.id, user_id: index === 0 ? me.id : me.id + index * 1000 },
    }));
