import type { Booking as AppBooking } from '../src/store/bookings/records.ts';
import {
  type Booking,
  endOf,
  findStatusCode,
  listStarts,
  minutesUntilStart,
} from './seed/booking.ts';
import { formatDateTime, toStockholmTime } from './clock.ts';
import type { Data } from './data.ts';
import type { Reason } from './errors.ts';
import { estimateJourney } from './estimateJourney.ts';
import { findById } from './lists.ts';
import { meetsRequirements } from './matching.ts';
import type { Query } from './requestSchema.ts';
import { findConflicts, fitsSchedule } from './schedule.ts';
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

/** Maps the names in the query's `include` to fields that are only sent if they are requested. */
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

interface StartCheck {
  can_accept: boolean;
  reason: Reason | null;
  conflict_booking?: number;
}

function checkStart(data: Data, me: Person, booking: Booking, start: string): StartCheck {
  if (start < formatDateTime(new Date())) {
    return { can_accept: false, reason: 'booking_due_is_past' };
  }
  const [conflict] = findConflicts(data, me, booking, start);
  if (conflict) {
    return { can_accept: false, reason: 'booking_conflict', conflict_booking: conflict.id };
  }
  if (!fitsSchedule(data, me, booking, start)) {
    return { can_accept: false, reason: 'translator_unavailable_time' };
  }
  return { can_accept: true, reason: null };
}

const serializeSlots = (booking: Booking) =>
  listStarts(booking).map((start, index) => {
    const [date, start_time] = start.split(' ');
    return {
      id: booking.id * 10 + index,
      booking_id: booking.id,
      date,
      start_time,
      end_time: endOf(booking, start).slice(11),
      created_at: booking.created_at,
      updated_at: booking.updated_at,
    };
  });

/** All start times of a flexible booking, and whether the interpreter can accept them. */
export const listStartTimes = (data: Data, me: Person, booking: Booking) =>
  booking.time_slots.length
    ? serializeSlots(booking).map((slot) => ({
        ...slot,
        ...checkStart(data, me, booking, `${slot.date} ${slot.start_time}`),
      }))
    : [];

const summarize = (booking: Booking) => ({
  id: booking.id,
  type: booking.type,
  status_id: booking.status_id,
  due: booking.due,
  duration: booking.duration,
  language_name: languageName(booking.from_language_id),
  address: booking.address,
  will_end_at: endOf(booking),
});

/** The bookings that were ordered together, and whether this interpreter can take each. */
function serializeGroup(data: Data, me: Person, { booking_group_id, same_translator }: Booking) {
  if (!booking_group_id) return null;
  const members = data.bookings.filter((each) => each.booking_group_id === booking_group_id);
  return {
    id: booking_group_id,
    same_translator,
    bookings: members.map((booking) => {
      const isSuitable =
        meetsRequirements(data, me, booking) &&
        fitsSchedule(data, me, booking) &&
        !booking.rejected_by.includes(me.id);
      const conflicts = isSuitable ? findConflicts(data, me, booking) : [];
      const reason = isSuitable ? 'available' : 'unavailable';
      return {
        ...summarize(booking),
        translator_schedule: {
          acceptable: isSuitable && !conflicts.length,
          reason: conflicts.length ? 'booking_conflict' : reason,
          booking: conflicts.map(summarize),
        },
      };
    }),
  };
}

function serializeInterpreter(data: Data, booking: Booking, id: number | null) {
  const person = findById(data.people, id);
  if (!person) return null;
  const translator = { ...serializeContact(person), translator_data: person.translator_data };
  return { ...translator, ...estimateJourney(person, booking), translator_id: id, translator };
}

function serializeStatus({ status_id }: Booking) {
  const code = findStatusCode(status_id);
  const name = code.replace(/^./, (letter) => letter.toUpperCase()).replaceAll('_', ' ');
  return { id: status_id, status_id, code, name };
}

/** Fields that are only sent if the query's `append` names them. */
const createAppendedFields = (data: Data, me: Person, booking: Booking) => ({
  is_booking_due_greater_than_10_minutes: () => minutesUntilStart(booking) < -10,
  '24_hour_email_setting': () => false,
  acceptable_booking_dates: () => listStartTimes(data, me, booking),
  is_exclusive: () => booking.exclusive_to.includes(me.id),
  exclusive_until: () => booking.exclusive_until && toStockholmTime(booking.exclusive_until),
  reserved: () => booking.reserved_by.includes(me.id),
});

export function serializeBooking(data: Data, me: Person, booking: Booking, query?: Query) {
  const {
    translator_id,
    planned_translator_id,
    presumptive_translator_id,
    specific_translator_ids,
    alternative_language_ids,
    translator_level_ids,
    training_ids,
    exclusive_to: _exclusive,
    exclusive_until: _until,
    missed_by: _missed,
    reserved_by: _reserved,
    rejected_by: _rejected,
    time_slots,
    partner_interpreter,
    pays_travel,
    salary_items: _items,
    ...sharedFields
  } = booking;
  const customer = findById(data.people, booking.customer_id)!;
  const department = findById(departments, customer.customer_data?.department_id);
  const company = findById(companies, department?.company_id);

  const serialized: AppBooking = {
    ...sharedFields,
    status: serializeStatus(booking),
    language_name: languageName(booking.from_language_id),
    is_flexible_booking: time_slots.length > 0,
    due_date: booking.due.slice(0, 10),
    due_time: booking.due.slice(11),
    end_time: endOf(booking).slice(11),
    will_end_at: endOf(booking),
    customer: serializeContact(customer),
    customer_type: findById(customerTypes, customer.customer_data?.customer_type_id),
    assigned_translator: partner_interpreter ?? serializeInterpreter(data, booking, translator_id),
    planned_translator: serializeInterpreter(data, booking, planned_translator_id),
    presumptive_translator: serializeInterpreter(data, booking, presumptive_translator_id),
    specific_translators: specific_translator_ids.map((id) =>
      serializeInterpreter(data, booking, id)!,
    ),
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
    booking_group: serializeGroup(data, me, booking),
    // Leave out the first time slot: it is the booking's own start, which is sent as `due`.
    booking_time_slots: serializeSlots(booking).slice(1),
    municipality_name: findById(municipalities, company?.municipality_id)?.name,
    issues: data.issues
      .filter((each) => each.booking_issue.booking_id === booking.id)
      .map((each) => ({ ...each.booking_issue, entity_id: null })),
    alternative_languages: alternative_language_ids.map((language_id) => ({ language_id })),
    language_pair_levels: booking.language_pair_levels.map((code) => ({ code })),
    translator_levels: translator_level_ids.map((id) => ({ translator_level_id: id })),
    translator_trainings: trainings.filter((each) => training_ids.includes(each.id)),
    countries: booking.countries.map((iso) => ({ iso })),
  };
  if (!query) return serialized;

  for (const [include, field] of Object.entries(fieldsByInclude)) {
    if (!query.include.includes(include)) delete serialized[field];
  }
  const appendedFields = createAppendedFields(data, me, booking);
  for (const name of query.append as (keyof typeof appendedFields)[]) {
    Object.assign(serialized, { [name]: appendedFields[name]() });
  }
  const selected = query.fields.bookings as (keyof AppBooking)[] | undefined;
  if (!selected) return serialized;
  return Object.fromEntries(selected.map((field) => [field, serialized[field]]));
}
