import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { withoutSeconds } from '@/core/clockTimes';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { askToUpdate, isTooOld } from '@/store/app/updates';
import { bookings } from '@/store/bookings';
import type { Acceptance } from '@/store/bookings/forms';
import type { Booking, JudgedSlot, Sparse, TimeSlot } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { clearSpinner } from '@/store/kit';

/** An offered time; whether the interpreter can take it is missing until the back-end has judged it. */
export type OfferedSlot = TimeSlot & Partial<JudgedSlot>;

/**
 * The times that the customer offers, as they fit the interpreter as soon as the back-end has said how.
 * A booking that a notification opens comes without the customer's own list of them.
 */
export function offeredSlots(booking: Booking): OfferedSlot[] {
  const { booking_time_slots, acceptable_booking_dates: judged, is_flexible_booking } = booking;
  const offered = booking_time_slots ?? [];
  // Once one of them is taken, the list that somebody opened it from still holds them all.
  if (!(is_flexible_booking ?? offered.length)) return [];
  return judged?.length ? judged : offered;
}

/** Whether it is the time at which the booking stands anyway. */
export const isOwnTime = ({ due_date, due_time }: Booking, { date, start_time }: TimeSlot) =>
  date === due_date && start_time === due_time;

const me = () => AppStore.getState().user.userDetails;

/** Accepts what lies more than three days ahead, unless the app is known to be too old for it. */
async function acceptIfUpToDate(acceptance: Acceptance) {
  const asker = me()?.id;
  const spinner = 'BOOKING_SET_IS_POTENTIAL_LOADING';
  AppStore.dispatch({ type: spinner, payload: true });
  const mustUpdate = await isTooOld();
  if (me()?.id === asker) {
    if (mustUpdate) askToUpdate();
    else AppStore.dispatch(bookings.actions.acceptBooking(acceptance));
  }
  clearSpinner(spinner);
}

/** Bookings within three days are checked for conflicts first, later ones for the app's version. */
export const acceptInTime = (acceptance: Acceptance, start: string | Date) => {
  if (BookingRules.isBookingMoreThan72hours(start)) void acceptIfUpToDate(acceptance);
  else AppStore.dispatch(bookings.actions.getBookingsConflictWithBooking(acceptance));
};

type Time = Sparse<Pick<TimeSlot, 'date' | 'start_time' | 'end_time'>>;

/** Asks whether the interpreter really takes a booking at that time. */
export const suggestion = ({ date, start_time, end_time }: Time) =>
  get('SUGGESTED_BOOKING_ALERT', {
    date,
    start_time: withoutSeconds(start_time),
    end_time: withoutSeconds(end_time),
  });

/** Takes a booking at one of the other times that its customer offers. */
export function acceptSlot(id: Booking['id'], slot: OfferedSlot, onConfirmed: () => void) {
  const { date, start_time } = slot;
  const start = dayjs(`${date} ${start_time}`, 'YYYY-MM-DD HH:mm:ss');
  const accept = () => {
    onConfirmed();
    const acceptance: Acceptance = {
      is_flexible_booking: true,
      id,
      time_slot: start.format('YYYY-MM-DD HH:mm'),
      translator_id: me()?.translator_data?.translator_availability?.translator_id,
    };
    // The back-end has judged that time; asking again is asking about the booking's own.
    const isFree = slot.can_accept && !BookingRules.isBookingMoreThan72hours(start.toDate());
    if (isFree) AppStore.dispatch(bookings.actions.acceptBooking(acceptance));
    else acceptInTime(acceptance, start.toDate());
  };
  askFirst(suggestion(slot), accept);
}

const texts: Record<string, string> = {
  booking_conflict: 'BOOKING_CONFLICT',
  booking_due_is_past: 'BOOKING_DUE_IS_IN_PAST',
  translator_unavailable_time: 'BOOKING_CONFLICT_TIME_WITH_TRANSLATOR_UNAVALIBILYT',
};

/** Why an interpreter can't come at a time, for the reasons that the app knows. */
export const whyNot = (reason?: string | null, booking?: number | null): string | undefined => {
  const text = texts[reason ?? ''];
  return text && get(text, { booking });
};
