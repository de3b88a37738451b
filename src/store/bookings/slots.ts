import { AppStore } from '@/core/appStore';
import { minutesBetween, withoutSeconds } from '@/core/clockTimes';
import type { Acceptance, SeenBooking } from './forms';
import type { Booking, JudgedSlot, TimeSlot } from './records';

/** An offered time; whether the interpreter can take it is missing until the back-end has judged it. */
export type OfferedSlot = TimeSlot & Partial<JudgedSlot>;

export const isSameStart = (one: OfferedSlot, other?: OfferedSlot) =>
  one.date === other?.date && one.start_time === other.start_time;

/**
 * The times that the customer offers, as they fit the interpreter as soon as the back-end has said how.
 * A booking that a notification opens comes without the customer's own list of them.
 */
export function offeredSlots(booking: Partial<Booking>): OfferedSlot[] {
  const { booking_time_slots, acceptable_booking_dates: judged, is_flexible_booking } = booking;
  const offered = booking_time_slots ?? [];
  // Once one of them is taken, the list that somebody opened it from still holds them all.
  if (!(is_flexible_booking ?? offered.length)) return [];
  if (judged?.length) return judged;
  // Unjudged, they lack the time at which the booking stands.
  const { due_date: date, due_time: start_time, end_time } = booking;
  const own = date && start_time && end_time ? { date, start_time, end_time } : undefined;
  return own ? [own, ...offered.filter((slot) => !isSameStart(slot, own))] : offered;
}

/** The moment of one of them, as an acceptance names it. */
const startOf = ({ date, start_time }: OfferedSlot) => `${date} ${withoutSeconds(start_time)}`;

/** An offer, to be accepted at one of its times. */
export function atSlot(offer: Booking, slot: OfferedSlot): Acceptance & Booking {
  const { id, translator_data } = AppStore.getState().user.userDetails!;
  return {
    ...offer,
    due: `${slot.date} ${slot.start_time}`,
    duration: minutesBetween(slot.start_time, slot.end_time),
    is_flexible_booking: true,
    time_slot: startOf(slot),
    translator_id: translator_data?.translator_availability?.translator_id ?? id,
  };
}

/** The same offer as it stands by now: at the time that was chosen, or at its own where that is gone. */
export function atChosenSlot(chosen: SeenBooking, now: Booking): Acceptance & Booking {
  const slots = offeredSlots({ booking_time_slots: chosen.booking_time_slots, ...now });
  const slot = slots.find((each) => startOf(each) === chosen.time_slot);
  return slot ? atSlot(now, slot) : now;
}
