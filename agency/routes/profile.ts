/*
 * Registers the routes where a caller reads about themselves: the profile, their tenants and the
 * settings. The profile and the tenant list both call `tenantsOf`, so the two answers agree.
 * `publicPerson` first takes the relations off a person, and the profile then puts back those that
 * were asked for.
 */
import { type Desk, ok } from '../desk.ts'
import type { Person } from '../seed/people.ts'
import { tenants } from '../seed/reference.ts'

const PROFILE = [
  'languages',
  'customer_data',
  'customer_data.department',
  'translator_data',
  'customer_notification_types',
  'translator_notification_setting',
  'translator_customer_types',
  'countries',
  'blacklisted_users.translator',
  'booking_types',
  'survey.survey_question',
  'disallowed_customer_types',
  'slider.slider_slide',
  'user_notification_preference.template',
  'black_listed_municipalities',
  'training_records.training',
  'languages.level',
  'customer_data.department.company.municipality',
]

/** A person as others see them, and as the profile begins. */
export const publicPerson = ({ password: _, relations: __, tenants: ___, ...person }: Person) => person

/**
 * "First" means first in `me.tenants`, while the result keeps the order of the reference list.
 * With id 201 and tenants [1, 2], tenant 1 gets user_id 201 and tenant 2 gets 9201.
 */
const tenantsOf = (me: Person) =>
  tenants
    .filter(tenant => me.tenants.includes(tenant.id))
    // A person has an account of their own in every tenant but the first.
    .map(tenant => ({
      ...tenant,
      pivot: { tenant_id: tenant.id, user_id: tenant.id === me.tenants[0] ? me.id : me.id + 9000 },
    }))

export function profile(desk: Desk) {
  desk.on('GET', '/api/v3/core/users/profile', { include: PROFILE }, ({ me, query }) => {
    // Relations are picked by top-level name, so `customer_data.department` counts as
    // `customer_data` and brings that relation whole.
    const asked = query.include.map(name => name.split('.')[0])
    const relations = Object.fromEntries(
      Object.entries(me.relations).filter(([name]) => asked.includes(name)),
    )
    return ok({ user: { ...publicPerson(me), ...relations }, tenants: tenantsOf(me) })
  })

  desk.on('GET', '/api/v3/core/tenants', {}, ({ me }) => ok({ tenants: tenantsOf(me) }))

  desk.on('GET', '/api/v3/core/settings', { filter: ['name'] }, ({ data, query }) =>
    ok({
      settings:
        query.filter.name === 'maintenance-mode'
          ? [{ id: 1, name: 'maintenance-mode', value: { mobile_app: data.maintenance } }]
          : [],
    }),
  )
}
