/*
 * Turns stored people and bookings into the records that the app receives, joining them with the
 * reference tables by id. A booking is first built in full, then stripped of what the query didn't
 * include, then given the computed values it asked to append, and at last cut down to the
 * requested fields. The same overlap test that `conflicts` exports also decides which alternative
 * dates an interpreter can accept. The functions copy what they change and leave the stored
 * records as they are.
 */
import { parse, plusMinutes, stamp, time } from './clock.ts';
import type { Query } from './contract.ts';
import type { Data } from './data.ts';
import { type Booking, statuses } from './seed/booking.ts';
import type { Person } from './seed/people.ts';
import {
  companies,
  customerTypes,
  departments,
  municipalities,
  tenants,
  translatorLevels,
} from './seed/reference.ts';

// How the agency's records look to the app.

/** A person in another record: name and numbers, and where a customer belongs. */
export function showContact(person?: Person) {
  // showBooking relies on this null: a booking without an interpreter then shows null instead of
  // an empty contact.
  if (!person) return null;
  const { id, name, email, phone, mobile, customer_data } = person;
  if (!customer_data) return { id, name, email, phone, mobile };
  // A department or type that isn't found stays undefined and raises no error.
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

/** The signed-in person, with just the related records that the query names. */
export function showProfile(me: Person, known: readonly string[], asked: string[]) {
  // The rest pattern makes `user` a new object, so replacing its customer_data below doesn't touch
  // the stored person. The password and the tenant ids are left behind here.
  const { password: _password, tenants: _tenants, preferences: _preferences, ...user } = me;
  if (user.customer_data) {
    const department = departments.find((each) => each.id === user.customer_data!.department_id);
    user.customer_data = { ...user.customer_data, department };
  }
  return leaveOut(user, paths(known), paths(asked));
}

/**
 * Expands each dotted path into its prefixes too: 'a.b.c' gives 'a', 'a.b' and 'a.b.c'. Without
 * them, asking for a nested record would still lose the parent it sits in.
 */
const paths = (includes: readonly string[]) =>
  new Set(
    includes.flatMap((path) => {
      const parts = path.split('.');
      return parts.map((_, index) => parts.slice(0, index + 1).join('.'));
    }),
  );

/** Drops every related record, at any depth, that could have been asked for and wasn't. */
function leaveOut(value: any, known: Set<string>, asked: Set<string>, at = ''): any {
  // Items take over the path of their array, without an index, so one include covers the whole
  // list.
  if (Array.isArray(value)) return value.map((each) => leaveOut(each, known, asked, at));
  if (!value || typeof value !== 'object') return value;
  // A field goes only if its path is a known include that wasn't asked for; plain fields are in
  // neither set and stay. If 'a.b' is known and nothing is asked for, 'a' goes as well, because it
  // is a prefix of a known path.
  return Object.fromEntries(
    Object.entries(value)
      .map(([key, inner]) => [key, inner, at ? `${at}.${key}` : key] as const)
      .filter(([, , path]) => !known.has(path) || asked.has(path))
      .map(([key, inner, path]) => [key, leaveOut(inner, known, asked, path)]),
  );
}

/** A person has an account of their own in each further tenant. */
export const showTenants = (me: Person) =>
  tenants
    .filter((tenant) => me.tenants.includes(tenant.id))
    .map((tenant, index) => ({
      ...tenant,
      pivot: { tenant_id: tenant.id, user_id: index === 0 ? me.id : me.id + index * 1000 },
    }));

/** What a booking carries only when the query names it, by the name in the query. */
const onRequest: Record<string, string> = {
  alternativeLanguages: 'alternative_languages',
  booking_group: 'booking_group',
  booking_time_slots: 'booking_time_slots',
  countries: 'countries',
  direct_salary: 'direct_salary',
  'issues.type': 'issues',
  language_pair_levels: 'language_pair_levels',
  municipality_name: 'municipality_name',
  notificationTypes: 'notification_types',
  translator_levels: 'translator_levels',
  translator_trainings: 'translator_trainings',
};

/**
 * Without a query, as when `tell` sends a booking along with an event, the on-request fields all
 * stay and nothing is appended.
 */
export function showBooking(data: Data, booking: Booking, me: Person, query?: Query) {
  // Whatever is named here stays out of `record` and so out of the result, unless it is put back
  // below under another form or by an append.
  const {
    translator_id,
    planned_translator_id,
    specific_translator_ids,
    missed_by: _missed,
    reserved_by,
    rejected_by: _rejected,
    slot_starts,
    is_exclusive,
    exclusive_until,
    pays_travel,
    ...record
  } = booking;
  const person = (id: number | null) => data.people.find((each) => each.id === id);
  // The contact appears twice, spread at the top level and again under `translator`. A null id
  // finds nobody and gives null.
  const assignment = (id: number | null) => {
    const translator = showContact(person(id));
    return translator && { ...translator, translator_id: id, translator };
  };
  // The customer must exist, since the next line reads customer_data from it. From there on, a
  // missing department or company merely leaves municipality_name undefined.
  const customer = person(booking.customer_id)!;
  const department = departments.find((each) => each.id === customer.customer_data?.department_id);
  const company = companies.find((each) => each.id === department?.company_id);
  const start = parse(booking.due);
  const end = time(plusMinutes(start, booking.duration));
  // Slots have no stored id, so one is derived: booking 7 gets 70, 71 and so on. The ids stay
  // distinct between bookings for up to ten slots each.
  const slots = slot_starts.map((slot, index) => ({
    id: booking.id * 10 + index,
    booking_id: booking.id,
    date: slot.slice(0, 10),
    start_time: slot.slice(11),
    end_time: time(plusMinutes(parse(slot), booking.duration)),
    created_at: booking.created_at,
    updated_at: booking.updated_at,
  }));

  // `record` comes first so that the fields below replace stored ones of the same name. A
  // partner's interpreter takes precedence over an assigned one.
  const shown: Record<string, unknown> = {
    ...record,
    status: {
      id: booking.status_id,
      status_id: booking.status_id,
      code: statuses[booking.status_id],
      name: statuses[booking.status_id].replace(/^./, (letter) => letter.toUpperCase()),
    },
    is_flexible_booking: slots.length > 0,
    due_date: booking.due.slice(0, 10),
    date: booking.due.slice(0, 10),
    due_time: booking.due.slice(11),
    end_time: end,
    customer: showContact(customer),
    customer_type: customerTypes.find(
      (each) => each.id === customer.customer_data?.customer_type_id,
    ),
    assigned_translator: booking.partner_interpreter ?? assignment(translator_id),
    planned_translator: planned_translator_id && assignment(planned_translator_id),
    specific_translators: specific_translator_ids.map(assignment),
    feedback: data.feedback.filter((each) => each.booking_id === booking.id),
    salary_settings: [{ salary_setting: { travel_setting: { pay_travel_time: pays_travel } } }],
    booking_time_slots: slots,
    municipality_name: municipalities.find((each) => each.id === company?.municipality_id)?.name,
    issues: data.issues
      .filter((each) => each.booking_issue.booking_id === booking.id)
      .map((each) => ({ ...each.booking_issue, entity_id: null })),
    language_pair_levels: [{ code: 'non-certified' }],
    translator_levels: [{ translator_level_id: translatorLevels[0].id }],
    translator_trainings: [],
    countries: [],
    direct_salary: false,
  };
  // Runs before the appends, so that it can't remove a value that was asked for there. The names
  // can differ: 'issues.type' is what keeps `issues`.
  for (const [include, field] of Object.entries(onRequest)) {
    if (query && !query.include.includes(include)) delete shown[field];
  }

  // These are functions so that the work, such as judging every slot, is done only for names in
  // the query's append.
  const computed: Record<string, () => unknown> = {
    // True once the start lies more than ten minutes in the past: for a booking due at 10:00,
    // still false at 10:10 sharp and true just after.
    is_booking_due_greater_than_10_minutes: () => Date.now() - start.getTime() > 10 * 60_000,
    '24_hour_email_setting': () => false,
    acceptable_booking_dates: () =>
      slots.map((slot) => ({
        ...slot,
        ...judge(data, booking, me, `${slot.date} ${slot.start_time}`),
      })),
    is_exclusive: () => is_exclusive,
    exclusive_until: () => exclusive_until,
    reserved: () => reserved_by.includes(me.id),
  };
  // A name without an entry in `computed` would throw here, so the query must hold known names
  // only.
  for (const name of query?.append ?? []) shown[name] = computed[name]();

  const fields = query?.fields.bookings;
  // With a field list, an appended value comes through only if the list names it too.
  return fields ? Object.fromEntries(fields.map((field) => [field, shown[field]])) : shown;
}

/** The interpreter's bookings that overlap this one, were it to start at `start`. */
export function conflicts(data: Data, booking: Booking, me: Person, start = booking.due) {
  // Times are compared as strings, which works only while `stamp` and `due` share one format that
  // sorts by time. Touching bookings don't overlap: one from 10:00 to 11:00 leaves 11:00 free, but
  // clashes with a start at 10:59.
  const end = stamp(plusMinutes(parse(start), booking.duration));
  return data.bookings.filter(
    (other) =>
      other.id !== booking.id &&
      other.translator_id === me.id &&
      [2, 3].includes(other.status_id) &&
      other.due < end &&
      start < stamp(plusMinutes(parse(other.due), other.duration)),
  );
}

/**
 * The first obstacle found decides the reason, in the order past, conflict, absence. With several
 * conflicts, only the first booking's id is reported.
 */
function judge(data: Data, booking: Booking, me: Person, start: string) {
  if (start < stamp(new Date())) return { can_accept: false, reason: 'booking_due_is_past' };
  const [conflict] = conflicts(data, booking, me, start);
  if (conflict) {
    return { can_accept: false, reason: 'booking_conflict', conflict_booking: conflict.id };
  }
  // The beginning of an absence counts and its end doesn't: from 12:00 until 13:00, a start at
  // 12:00 is refused and one at 13:00 is not.
  const away = data.unavailableTimes.some(
    (each) =>
      each.translator_id === me.id &&
      each.unavailable_from <= start &&
      start < each.unavailable_until,
  );
  if (away) return { can_accept: false, reason: 'translator_unavailable_time' };
  return { can_accept: true, reason: null };
}
