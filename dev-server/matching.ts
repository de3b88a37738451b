import { type Booking, listStarts, Status } from './seed/booking.ts';
import type { Data } from './data.ts';
import { findById } from './lists.ts';
import { fitsSchedule } from './schedule.ts';
import { SWEDISH } from './seed/languages.ts';
import type { Person } from './seed/people.ts';
import { companies, departments, translatorLevels } from './seed/reference.ts';

// Decides which interpreters see a booking as an offer.

function speaksLanguages(interpreter: Person, booking: Booking) {
  const findLevel = (languageId: number) =>
    interpreter.languages.find((each) => each.language_id === languageId)?.level.code;
  // Don't check Swedish: all interpreters speak it.
  const required = [booking.from_language_id, booking.to_language_id].filter(
    (id) => id !== SWEDISH,
  );
  const level = required.every(findLevel)
    ? findLevel(required[0])
    : booking.alternative_language_ids.map(findLevel).find(Boolean);
  if (!level) return false;

  const acceptedLevels = booking.translator_level_ids.map(
    (id) => findById(translatorLevels, id)?.code,
  );
  if (booking.type === 'text_translation') acceptedLevels.push(...booking.language_pair_levels);
  // With `non-certified`, the customer accepts interpreters of any level.
  const isAnyAccepted = !acceptedLevels.length || acceptedLevels.includes('non-certified');
  return isAnyAccepted || acceptedLevels.includes(level);
}

/** Whether the interpreter or the customer has excluded bookings with the other. */
function isExcluded(interpreter: Person, customer: Person, booking: Booking) {
  const { department_id, customer_type_id } = customer.customer_data!;
  const department = findById(departments, department_id);
  const company = findById(companies, department?.company_id);
  const isBlockedByCustomer = customer.blacklisted_users.some(
    (each) => each.translator.id === interpreter.id,
  );
  const excludesMunicipality = interpreter.black_listed_municipalities.some(
    (each) => each.municipality_id === company?.municipality_id,
  );
  // A customer type that is excluded without a language is excluded for all languages.
  const excludesCustomerType = interpreter.disallowed_customer_types.some(
    (each) =>
      each.customer_type_id === customer_type_id &&
      (!each.language_id || each.language_id === booking.from_language_id),
  );
  return isBlockedByCustomer || excludesMunicipality || excludesCustomerType;
}

export function meetsRequirements(data: Data, interpreter: Person, booking: Booking) {
  const genders = (booking.gender ?? '').split(',').filter(Boolean);
  const customer = findById(data.people, booking.customer_id)!;
  return (
    Boolean(interpreter.translator_data) &&
    speaksLanguages(interpreter, booking) &&
    (!genders.length || genders.includes(interpreter.gender)) &&
    booking.training_ids.every((id) =>
      interpreter.training_records.some((each: any) => each.training.id === id),
    ) &&
    !isExcluded(interpreter, customer, booking)
  );
}

function isAvailable(data: Data, interpreter: Person, booking: Booking) {
  const { availability_switch, available } = interpreter.translator_data!;
  // Interpreters with `availability_switch` can turn off immediate bookings in the app.
  if (booking.is_immediate && availability_switch && !available) return false;
  return listStarts(booking).some((start) => fitsSchedule(data, interpreter, booking, start));
}

export const canTake = (data: Data, interpreter: Person, booking: Booking) =>
  meetsRequirements(data, interpreter, booking) && isAvailable(data, interpreter, booking);

const isOpen = (booking: Booking) =>
  (booking.status_id === Status.pending || booking.status_id === Status.offered) &&
  !booking.translator_id &&
  !booking.is_locked_to_partner &&
  // If the customer has asked for a price, the translation is only offered after they accept it.
  !booking.text_translation?.is_asking_price;

/**
 * Returns the list in which the interpreter sees the booking. It is "missed" if the interpreter had
 * the offer exclusively at first, but didn't accept it in time.
 */
function findOfferList(data: Data, interpreter: Person, booking: Booking) {
  const { id } = interpreter;
  const isRejected = booking.rejected_by.includes(id);
  if (!isOpen(booking) || isRejected || !canTake(data, interpreter, booking)) return 'none';
  if (booking.missed_by.includes(id)) return 'missed';
  const isOnlyForOthers = booking.exclusive_until && !booking.exclusive_to.includes(id);
  return isOnlyForOthers ? 'none' : 'offers';
}

export const isOfferedTo = (data: Data, interpreter: Person, booking: Booking) =>
  findOfferList(data, interpreter, booking) === 'offers';

export const isMissedBy = (data: Data, interpreter: Person, booking: Booking) =>
  findOfferList(data, interpreter, booking) === 'missed';

export const findCandidates = (data: Data, booking: Booking) =>
  data.people.filter((person) => isOfferedTo(data, person, booking));
