import { AppStore } from '@/core/appStore';
import { minutesBetween, withoutSeconds } from '@/core/clockTimes';
import type { Acceptance, SeenBooking } from './forms';
import type { Booking, CheckedSlot, TimeSlot } from './records';

/**
 * A time that the customer offers. `can_accept` is missing until the server has checked the
 * interpreter's schedule.
 */
export type OfferedSlot = TimeSlot & Partial<CheckedSlot>;

export const isSameStart = (one: OfferedSlot, other?: OfferedSlot) =>
  one.date === other?.date && one.start_time === other.start_time;

/**
 * All times that the customer offers. Prefers `acceptable_booking_dates`: bookings opened from a
 * notification have only this list, and it says which times the interpreter can accept.
 */
export function offeredSlots(booking: Partial<Booking>): OfferedSlot[] {
  const { booking_time_slots, acceptable_booking_dates: checked, is_flexible_booking } = booking;
  const offered = booking_time_slots ?? [];
  // Once a time was chosen, `is_flexible_booking` is false. Ignore `booking_time_slots` then: it
  // can be left over from a list that was loaded earlier.
  if (!(is_flexible_booking ?? offered.length)) return [];
  if (checked?.length) return checked;
  // `booking_time_slots` doesn't contain the booking's current time: add it.
  const { due_date: date, due_time: start_time, end_time } = booking;
  const current = date && start_time && end_time ? { date, start_time, end_time } : undefined;
  return current ? [current, ...offered.filter((slot) => !isSameStart(slot, current))] : offered;
}

const startOf = ({ date, start_time }: OfferedSlot) => `${date} ${withoutSeconds(start_time)}`;

/** Returns the offer with the chosen time, in the format of the request to accept it. */
export function chooseSlot(offer: Booking, slot: OfferedSlot): Acceptance & Booking {
  const { id, translator_data } = AppStore.getState().user.userDetails!;
  return {
    ...offer,
    due: `${slot.date} ${slot.start_time}`,
    will_end_at: `${slot.date} ${slot.end_time}`,
    duration: minutesBetween(slot.start_time, slot.end_time),
    is_flexible_booking: true,
    time_slot: startOf(slot),
    translator_id: translator_data?.translator_availability?.translator_id ?? id,
  };
}

/** Returns the current version of an offer. Keeps the chosen start time if it is still offered. */
export function keepChosenSlot(chosen: SeenBooking, current: Booking): Acceptance & Booking {
  // Some responses don't contain the offered times: use those that the interpreter has seen.
  const slots = offeredSlots({ booking_time_slots: chosen.booking_time_slots, ...current });
  const slot = slots.find((each) => startOf(each) === chosen.time_slot);
  return slot ? chooseSlot(current, slot) : current;
}
