import { findById } from './lists.ts';
import type { Person } from './seed/people.ts';
import { customerTypes, departments, tenants } from './seed/reference.ts';

/** The contact details of a user, for use in other records such as bookings. */
export function serializeContact(person?: Person) {
  if (!person) return null;
  const { id, name, email, phone, mobile, customer_data } = person;
  if (!customer_data) return { id, name, email, phone, mobile };
  const department = findById(departments, customer_data.department_id);
  const customer_type = findById(customerTypes, customer_data.customer_type_id);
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

export const PROFILE_INCLUDES = [
  'languages',
  'languages.level',
  'customer_data',
  'customer_data.department',
  'customer_data.department.company.municipality',
  'translator_data',
  'customer_notification_types',
  'translator_notification_setting',
  'translator_customer_types',
  'countries',
  'blacklisted_users.translator',
  'black_listed_municipalities',
  'booking_types',
  'survey.survey_question',
  'disallowed_customer_types',
  'slider.slider_slide',
  'user_notification_preference.template',
  'training_records.training',
];

/** Adds the parents of each path, such as "languages" for "languages.level". */
const withParents = (includes: string[]) =>
  new Set(
    includes.flatMap((path) => {
      const parts = path.split('.');
      return parts.map((_, index) => parts.slice(0, index + 1).join('.'));
    }),
  );
const includablePaths = withParents(PROFILE_INCLUDES);

function omitUnrequested(value: any, requestedPaths: Set<string>, path = ''): any {
  if (Array.isArray(value)) return value.map((each) => omitUnrequested(each, requestedPaths, path));
  if (!value || typeof value !== 'object') return value;
  const result: Record<string, unknown> = {};
  for (const [key, inner] of Object.entries(value)) {
    const innerPath = path ? `${path}.${key}` : key;
    if (includablePaths.has(innerPath) && !requestedPaths.has(innerPath)) continue;
    result[key] = omitUnrequested(inner, requestedPaths, innerPath);
  }
  return result;
}

export function serializeProfile(me: Person, requested: string[]) {
  const { password: _password, tenants: _tenants, preferences: _preferences, ...user } = me;
  if (user.customer_data) {
    const department = findById(departments, user.customer_data.department_id);
    user.customer_data = { ...user.customer_data, department };
  }
  return omitUnrequested(user, withParents(requested));
}

/** In each tenant, the user has another id. */
export const serializeTenants = (me: Person) =>
  tenants
    .filter((tenant) => me.tenants.includes(tenant.id))
    .map((tenant, index) => ({
      ...tenant,
      pivot: { tenant_id: tenant.id, user_id: index === 0 ? me.id : me.id + index * 1000 },
    }));
