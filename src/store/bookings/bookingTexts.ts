import { BookingType } from '@/core/constants';
import { shownLanguage } from '../languages/service';
import type { Booking, GroupMember } from './records';
import { BookingRules, isOffer, isTaken } from './rules';

const { physical, videoPhysical, textTranslations, convey } = BookingType;

/** Their `due` is a deadline. */
const typesWithDeadline: (string | undefined)[] = [textTranslations, convey];

/**
 * The address of a meeting on site; an empty text for other types. Undefined if the booking comes
 * from a list that leaves the address out.
 */
export const placeOf = ({ type, address }: Partial<Booking>) =>
  !type || type === physical || type === videoPhysical ? address || undefined : '';

export function bookingText(booking: Partial<Booking>) {
  const { due, will_end_at, type, language_name } = booking;
  const end = typesWithDeadline.includes(type) ? undefined : will_end_at;
  const time = [due?.slice(0, 16), end?.slice(11, 16)].filter(Boolean).join('–');
  return [time, BookingRules.bookingType(type), shownLanguage(language_name), placeOf(booking)]
    .filter(Boolean)
    .join(', ');
}

const stateOf = (status_id?: number) => {
  if (!status_id || isOffer({ status_id })) return 'offered';
  return isTaken({ status_id }) ? 'taken' : status_id;
};

/**
 * Returns all bookings that one interpreter must take together, including this one. Leaves out those
 * in another state: for an offer, returns only those that are still offered.
 */
export const sessionsOf = (booking: Partial<Booking>): GroupMember[] => {
  const { booking_group: group, status_id } = booking;
  if (!group?.same_translator) return [];
  // Some responses leave out the status of the sessions: assume that it is the same.
  const hasSameState = (session: GroupMember) =>
    stateOf(session.status_id ?? status_id) === stateOf(status_id);
  return (group.bookings ?? []).filter(hasSameState);
};

/** The ids of the booking and of the group's other sessions. */
export const sessionIds = (
  booking: Pick<Booking, 'id'> & Partial<Booking>,
  sessions = sessionsOf(booking),
) => [...new Set([booking, ...sessions].map(({ id }) => id))];

export const sessionTexts = (booking: Partial<Booking>, exceptId?: number) =>
  sessionsOf(booking)
    .filter(({ id }) => id !== exceptId)
    .map(bookingText)
    .sort();

/** Describes an offer, and the other sessions of its group, which are accepted together with it. */
export const offerTexts = (offer: Partial<Booking>) =>
  [bookingText(offer), ...sessionTexts(offer, offer.id)].sort();
