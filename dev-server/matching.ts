import { parse, plusMinutes, stamp } from './clock.ts';
import type { Data } from './data.ts';
import { type Booking, Status } from './seed/booking.ts';
import type { Person } from './seed/people.ts';
import { companies, departments, translatorLevels } from './seed/reference.ts';
import { worksAt } from './workingTime.ts';

// Who can take a booking, and who is asked.

/** The language that everybody here speaks. */
export const COMMON_LANGUAGE = 72;

function speaks(person: Person, booking: Booking) {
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
  // Certified interpreters take what others may take.
  return !levels.length || levels.includes('non-certified') || levels.includes(level);
}

function areOnTerms(person: Person, customer: Person, booking: Booking) {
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

/** Whether the interpreter is who the customer asks for, whatever the calendar says. */
export function isFit(data: Data, person: Person, booking: Booking) {
  const genders = (booking.gender ?? '').split(',').filter(Boolean);
  const customer = data.people.find((each) => each.id === booking.customer_id)!;
  return (
    Boolean(person.translator_data) &&
    speaks(person, booking) &&
    (!genders.length || genders.includes(person.gender)) &&
    booking.training_ids.every((id) =>
      person.training_records.some((each: any) => each.training.id === id),
    ) &&
    areOnTerms(person, customer, booking)
  );
}

/** The starts that the customer offers: the booking's own, and the others. */
export const startsOf = ({ due, time_slots }: Booking) => [
  due,
  ...time_slots.map(({ date, start_time }) => `${date} ${start_time}`),
];

const isAvailable = ({ translator_data }: Person, { is_immediate }: Booking) =>
  !is_immediate || !translator_data!.availability_switch || translator_data!.available;

/** Whether the interpreter could take the booking as it stands. */
export const matches = (data: Data, person: Person, booking: Booking) =>
  isFit(data, person, booking) &&
  isAvailable(person, booking) &&
  startsOf(booking).some((start) => worksAt(data, person, booking, start));

/** A booking that is still to be taken. */
export const isOpen = (booking: Booking) =>
  ([Status.pending, Status.offered] as number[]).includes(booking.status_id) &&
  !booking.translator_id &&
  !booking.is_locked_to_partner &&
  // Nobody starts before the customer has said yes to the price.
  !booking.text_translation?.is_asking_price;

const mayStillCome = (data: Data, person: Person, booking: Booking) =>
  isOpen(booking) && !booking.rejected_by.includes(person.id) && matches(data, person, booking);

export const isOfferedTo = (data: Data, person: Person, booking: Booking) =>
  mayStillCome(data, person, booking) &&
  !booking.missed_by.includes(person.id) &&
  (!booking.exclusive_until || booking.exclusive_to.includes(person.id));

/** Bookings that went on to others, who don't have them yet either. */
export const isMissedBy = (data: Data, person: Person, booking: Booking) =>
  mayStillCome(data, person, booking) && booking.missed_by.includes(person.id);

export const offeredTo = (data: Data, booking: Booking) =>
  data.people.filter((person) => isOfferedTo(data, person, booking));

export const endOf = ({ due, duration }: Booking, start = due) =>
  stamp(plusMinutes(parse(start), duration));

/** The interpreter's bookings that overlap this one, were it to start at `start`. */
export function conflicts(data: Data, booking: Booking, me: Person, start = booking.due) {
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

const isNight = (now = new Date()) => now.getHours() >= 22 || now.getHours() < 6;

/** Whether the interpreter also wants to hear of what is in the way of their own bookings. */
function acceptsConflict(data: Data, person: Person, booking: Booking) {
  const clashing = conflicts(data, booking, person);
  const accepts = (what: string) =>
    person.translator_data![`accept_${what}_booking_on_conflicted_times`];
  if (!clashing.length) return true;
  if (booking.booking_group_id) return accepts('group');
  const isLonger = clashing.every((each) => each.duration < booking.duration);
  return (
    accepts('single') &&
    accepts(booking.type.includes('physical') ? 'physical' : 'remote') &&
    (isLonger || !accepts('longer'))
  );
}

/** How an offer is told on the interpreter's phone; nothing when they don't want to hear of such now. */
export function pushOfOffer(data: Data, person: Person, booking: Booking, push: string) {
  const { notify, notify_emergency, notify_nighttime } = person.translator_notification_setting;
  const { user_notification_preference: entries, preferences } = person;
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
