import type { Booking as AppBooking } from '../src/store/bookings/records.ts';
import { toStockholmTime, parseDateTime, formatDateTime } from './clock.ts';
import type { Query } from './requestSchema.ts';
import type { Data } from './data.ts';
import { journey } from './journey.ts';
import { findConflicts, endOf, meetsRequirements, startsOf } from './matching.ts';
import { type Booking, findStatusCode } from './booking.ts';
import type { Person } from './seed/people.ts';
import {
  companies,
  customerTypes,
  departments,
  languageName,
  municipalities,
  trainings,
} from './seed/reference.ts';
import { serializeContact } from './serializePeople.ts';
import { fitsSchedule } from './workingTime.ts';

/** Fields that are only sent on request: name in the query's `include` → field. */
const fieldsByInclude: Record<string, keyof AppBooking> = {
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

/** Whether the interpreter can accept this start time, and the reason if not. */
function checkStart(data: Data, booking: Booking, me: Person, start: string) {
  if (start < formatDateTime(new Date()))
    return { can_accept: false, reason: 'booking_due_is_past' };
  const [conflict] = findConflicts(data, booking, me, start);
  if (conflict) {
    return { can_accept: false, reason: 'booking_conflict', conflict_booking: conflict.id };
  }
  return fitsSchedule(data, me, booking, start)
    ? { can_accept: true, reason: null }
    : { can_accept: false, reason: 'translator_unavailable_time' };
}

function serializeSlots(booking: Booking) {
  const own = startsOf(booking).map((start) => {
    const end = endOf(booking, start);
    return { date: start.slice(0, 10), start_time: start.slice(11), end_time: end.slice(11) };
  });
  return own.map((slot, index) => ({
    id: booking.id * 10 + index,
    booking_id: booking.id,
    ...slot,
    created_at: booking.created_at,
    updated_at: booking.updated_at,
  }));
}

/** All start times of a flexible booking, and whether the interpreter can accept them. */
export const listStartTimes = (data: Data, booking: Booking, me: Person) =>
  booking.time_slots.length
    ? serializeSlots(booking).map((slot) => ({
        ...slot,
        ...checkStart(data, booking, me, `${slot.date} ${slot.start_time}`),
      }))
    : [];

/** The bookings that were ordered together, and whether this interpreter can take each. */
function serializeGroup(data: Data, { booking_group_id, same_translator }: Booking, me: Person) {
  if (!booking_group_id) return null;
  const members = data.bookings.filter((each) => each.booking_group_id === booking_group_id);
  return {
    id: booking_group_id,
    same_translator,
    bookings: members.map((each) => {
      const clashing = me.translator_data ? findConflicts(data, each, me) : [];
      const fits = meetsRequirements(data, me, each) && fitsSchedule(data, me, each);
      return {
        ...summary(each),
        translator_schedule: {
          acceptable: fits && !clashing.length,
          reason: clashing.length ? 'booking_conflict' : fits ? 'available' : 'unavailable',
          booking: clashing.map(summary),
        },
      };
    }),
  };
}

const summary = (booking: Booking) => ({
  id: booking.id,
  type: booking.type,
  status_id: booking.status_id,
  due: booking.due,
  duration: booking.duration,
  language_name: languageName(booking.from_language_id),
  address: booking.address,
  will_end_at: endOf(booking),
});

export function serializeBooking(data: Data, booking: Booking, me: Person, query?: Query) {
  const {
    translator_id,
    planned_translator_id,
    presumptive_translator_id,
    specific_translator_ids,
    alternative_language_ids,
    translator_level_ids,
    training_ids,
    exclusive_to,
    exclusive_until,
    missed_by: _missed,
    reserved_by,
    rejected_by: _rejected,
    time_slots,
    partner_interpreter,
    pays_travel,
    salary_items: _items,
    ...record
  } = booking;
  const person = (id: number | null) => data.people.find((each) => each.id === id);
  const assignment = (id: number | null) => {
    const found = person(id);
    if (!found) return null;
    const translator = { ...serializeContact(found), translator_data: found.translator_data };
    return { ...translator, ...journey(found, booking), translator_id: id, translator };
  };
  const customer = person(booking.customer_id)!;
  const department = departments.find((each) => each.id === customer.customer_data?.department_id);
  const company = companies.find((each) => each.id === department?.company_id);
  const code = findStatusCode(booking.status_id);

  const shown: AppBooking = {
    ...record,
    status: {
      id: booking.status_id,
      status_id: booking.status_id,
      code,
      name: code.replace(/^./, (letter) => letter.toUpperCase()).replaceAll('_', ' '),
    },
    language_name: languageName(booking.from_language_id),
    is_flexible_booking: time_slots.length > 0,
    due_date: booking.due.slice(0, 10),
    due_time: booking.due.slice(11),
    end_time: endOf(booking).slice(11),
    will_end_at: endOf(booking),
    customer: serializeContact(customer),
    customer_type: customerTypes.find(
      (each) => each.id === customer.customer_data?.customer_type_id,
    ),
    assigned_translator: partner_interpreter ?? assignment(translator_id),
    planned_translator: assignment(planned_translator_id),
    presumptive_translator: assignment(presumptive_translator_id),
    specific_translators: specific_translator_ids.map((each) => assignment(each)!),
    text_translation: booking.text_translation && {
      ...booking.text_translation,
      from_language_id: booking.from_language_id,
      to_language_id: booking.to_language_id,
      from_language: languageName(booking.from_language_id),
      to_language: languageName(booking.to_language_id),
      translator_deadline: booking.due,
    },
    feedback: data.feedback.filter((each) => each.booking_id === booking.id),
    salary_settings: [{ salary_setting: { travel_setting: { pay_travel_time: pays_travel } } }],
    booking_group: serializeGroup(data, booking, me),
    booking_time_slots: time_slots.length ? serializeSlots(booking).slice(1) : [],
    municipality_name: municipalities.find((each) => each.id === company?.municipality_id)?.name,
    issues: data.issues
      .filter((each) => each.booking_issue.booking_id === booking.id)
      .map((each) => ({ ...each.booking_issue, entity_id: null })),
    alternative_languages: alternative_language_ids.map((language_id) => ({ language_id })),
    language_pair_levels: booking.language_pair_levels.map((level) => ({ code: level })),
    translator_levels: translator_level_ids.map((id) => ({ translator_level_id: id })),
    translator_trainings: trainings.filter((each) => training_ids.includes(each.id)),
    countries: booking.countries.map((iso) => ({ iso })),
  };
  for (const [include, field] of Object.entries(fieldsByInclude)) {
    if (query && !query.include.includes(include)) delete shown[field];
  }

  const computed = {
    is_booking_due_greater_than_10_minutes: () =>
      Date.now() - parseDateTime(booking.due).getTime() > 10 * 60_000,
    '24_hour_email_setting': () => false,
    acceptable_booking_dates: () => listStartTimes(data, booking, me),
    is_exclusive: () => exclusive_to.includes(me.id),
    exclusive_until: () => exclusive_until && toStockholmTime(exclusive_until),
    reserved: () => reserved_by.includes(me.id),
  };
  for (const name of (query?.append ?? []) as (keyof typeof computed)[]) {
    Object.assign(shown, { [name]: computed[name]() });
  }

  const fields = query?.fields.bookings as (keyof AppBooking)[] | undefined;
  return fields ? Object.fromEntries(fields.map((field) => [field, shown[field]])) : shown;
}
