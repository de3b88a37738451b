import { parseDateTime, addMinutes, formatDateTime } from './clock.ts';
import type { Data } from './data.ts';
import { type Booking, Status } from './booking.ts';
import type { Person } from './seed/people.ts';
import { companies, departments, translatorLevels } from './seed/reference.ts';
import { fitsSchedule } from './workingTime.ts';

// Decides which interpreters can take a booking, and who gets the offer.

/** The id of Swedish, which all interpreters speak. */
export const COMMON_LANGUAGE = 72;

function speaksLanguages(person: Person, booking: Booking) {
  const { from_language_id, to_language_id, alternative_language_ids } = booking;
  const levelOf = (id: number) =>
    person.languages.find((each) => each.language_id === id)?.level.code;
  const wanted = [from_language_id, to_language_id].filter((id) => id !== COMMON_LANGUAGE);
  const level = wanted.every(levelOf)
    ? levelOf(wanted[0])
    : alternative_language_ids.map(levelOf).find(Boolean);
  if (!level) return false;

  const levels = booking.translator_level_ids
    .map((id) => translatorLevels.find((each) => each.id === id)?.code)
    .concat(booking.type === 'text_translation' ? booking.language_pair_levels : []);
  // With `non-certified`, the customer accepts interpreters of any level.
  return !levels.length || levels.includes('non-certified') || levels.includes(level);
}

function isAllowed(person: Person, customer: Person, booking: Booking) {
  const { department_id, customer_type_id } = customer.customer_data!;
  const company_id = departments.find((each) => each.id === department_id)?.company_id;
  const municipality = companies.find((each) => each.id === company_id)?.municipality_id;
  return (
    !customer.blacklisted_users.some((each) => each.translator.id === person.id) &&
    !person.black_listed_municipalities.some((each) => each.municipality_id === municipality) &&
    !person.disallowed_customer_types.some(
      (each) =>
        each.customer_type_id === customer_type_id &&
        [null, undefined, booking.from_language_id].includes(each.language_id),
    )
  );
}

/** Whether an interpreter meets the requirements of the order, regardless of their schedule. */
export function meetsRequirements(data: Data, person: Person, booking: Booking) {
  const genders = (booking.gender ?? '').split(',').filter(Boolean);
  const customer = data.people.find((each) => each.id === booking.customer_id)!;
  return (
    Boolean(person.translator_data) &&
    speaksLanguages(person, booking) &&
    (!genders.length || genders.includes(person.gender)) &&
    booking.training_ids.every((id) =>
      person.training_records.some((each: any) => each.training.id === id),
    ) &&
    isAllowed(person, customer, booking)
  );
}

/** All possible start times of a booking: `due` and the starts of its time slots. */
export const startsOf = ({ due, time_slots }: Booking) => [
  due,
  ...time_slots.map(({ date, start_time }) => `${date} ${start_time}`),
];

const isAvailable = ({ translator_data }: Person, { is_immediate }: Booking) =>
  !is_immediate || !translator_data!.availability_switch || translator_data!.available;

/**
 * Whether an interpreter meets the requirements of the order, and is free at one of its start
 * times.
 */
export const canTake = (data: Data, person: Person, booking: Booking) =>
  meetsRequirements(data, person, booking) &&
  isAvailable(person, booking) &&
  startsOf(booking).some((start) => fitsSchedule(data, person, booking, start));

/** Whether interpreters can still accept the booking. */
export const isOpen = (booking: Booking) =>
  ([Status.pending, Status.offered] as number[]).includes(booking.status_id) &&
  !booking.translator_id &&
  !booking.is_locked_to_partner &&
  // Translations are only offered after the customer has accepted the price.
  !booking.text_translation?.is_asking_price;

const canStillTake = (data: Data, person: Person, booking: Booking) =>
  isOpen(booking) && !booking.rejected_by.includes(person.id) && canTake(data, person, booking);

export const isOfferedTo = (data: Data, person: Person, booking: Booking) =>
  canStillTake(data, person, booking) &&
  !booking.missed_by.includes(person.id) &&
  (!booking.exclusive_until || booking.exclusive_to.includes(person.id));

/**
 * Whether the interpreter's exclusive time is over, and no other interpreter has accepted the
 * booking.
 */
export const isMissedBy = (data: Data, person: Person, booking: Booking) =>
  canStillTake(data, person, booking) && booking.missed_by.includes(person.id);

export const offeredTo = (data: Data, booking: Booking) =>
  data.people.filter((person) => isOfferedTo(data, person, booking));

export const endOf = ({ due, duration }: Booking, start = due) =>
  formatDateTime(addMinutes(parseDateTime(start), duration));

/** The interpreter's bookings that would overlap this one if it began at `start`. */
export function findConflicts(data: Data, booking: Booking, me: Person, start = booking.due) {
  if (booking.type === 'text_translation') return [];
  const taken: number[] = [Status.assigned, Status.started];
  return data.bookings.filter(
    (other) =>
      other.id !== booking.id &&
      other.translator_id === me.id &&
      other.type !== 'text_translation' &&
      taken.includes(other.status_id) &&
      other.due < endOf(booking, start) &&
      start < endOf(other),
  );
}

const isOff = (flag: unknown) => flag === false || flag === '0';

const isNight = () => {
  const hour = new Date().getHours();
  return hour >= 22 || hour < 6;
};

/**
 * Whether the interpreter's settings allow notifications of an offer that overlaps their own
 * bookings.
 */
function acceptsConflict(data: Data, person: Person, booking: Booking) {
  const clashing = findConflicts(data, booking, person);
  const accepts = (what: string) =>
    person.translator_data![`accept_${what}_booking_on_conflicted_times`];
  if (!clashing.length) return true;
  if (booking.booking_group_id) return accepts('group');
  const isLonger = clashing.every((each) => each.duration < booking.duration);
  // With the setting "longer", interpreters are only notified of offers that are longer than their
  // overlapping bookings.
  return (
    accepts('single') &&
    accepts(booking.type.includes('physical') ? 'physical' : 'remote') &&
    (isLonger || !accepts('longer'))
  );
}

/** The push notification for an offer. Empty if the interpreter's settings exclude it. */
export function offerPush(data: Data, person: Person, booking: Booking, push: string) {
  const { notify, notify_emergency, notify_nighttime } = person.translator_notification_setting;
  const { user_notification_preference: entries, preferences } = person;
  // If there are no settings for this type of offer, use those for `potential_booking`.
  const [usual, own = usual] = ['potential_booking', push.replaceAll('-', '_')].map((name) =>
    entries.find(({ template }) => template.template_name === name),
  );
  const isWanted =
    notify &&
    (notify_emergency || !booking.is_immediate) &&
    (notify_nighttime || !isNight()) &&
    ![own?.send_push, preferences.sendPush].some(isOff) &&
    acceptsConflict(data, person, booking);
  return isWanted ? { push, sound: own?.ios_sound_file } : {};
}
