import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { withoutSeconds } from '@/core/clockTimes';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { askToUpdate, isTooOld } from '@/store/app/updates';
import { bookings } from '@/store/bookings';
import { offerTexts, sessionsOf, sessionTexts } from '@/store/bookings/bookingTexts';
import type { Acceptance } from '@/store/bookings/forms';
import type { Booking, Sparse, TimeSlot } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { chooseSlot, type OfferedSlot } from '@/store/bookings/slots';
import { clearSpinner, rememberAccount } from '@/store/kit';

// The steps between a tap on "Accept" and the request. The request is in
// store/bookings/sagas/acceptOffer.ts, the question about conflicting jobs in Confirmation.tsx.

const { acceptBooking, getBookingsConflictWithBooking } = bookings.actions;

type Time = Sparse<Pick<TimeSlot, 'date' | 'start_time' | 'end_time'>>;

const timeQuestion = ({ date, start_time, end_time }: Time) =>
  get('SUGGESTED_BOOKING_ALERT', {
    date,
    start_time: withoutSeconds(start_time),
    end_time: withoutSeconds(end_time),
  });

/** Lists the sessions above the question, as those of a group are accepted together. */
const questionAbout = (sessions: string[], question: string) =>
  sessions.length ? `${sessions.join('\n')}\n\n${question}` : question;

const askToAccept = (sessions: string[], question: string, onConfirmed: () => void) =>
  askFirst(questionAbout(sessions, question), onConfirmed, {
    yes: get('ACCEPT'),
    no: get('CANCEL'),
  });

/**
 * Names the offer in the question: if the list moved just before the tap, the interpreter may have
 * pressed another offer than intended.
 */
export const confirmAcceptance = (offer: Booking, onConfirmed: () => void) =>
  askToAccept(offerTexts(offer), get('ACCEPT_BOOKING_CONFIRMATION'), onConfirmed);

/** Accepts an offer on the dashboard. The server rejects it if it overlaps with another job. */
export const acceptFromDashboard = (booking: Booking) => {
  logAction('Accept Booking', booking);
  AppStore.dispatch(acceptBooking(booking));
};

export function acceptFromDetails(booking: Booking, onConfirmed = () => {}) {
  logAction('Accept Booking', booking);
  const conflictedWithBookings = jobsInConflict(booking);
  if (conflictedWithBookings.length) {
    onConfirmed();
    return Router.open('multiBookingConfirmationModal', { booking, conflictedWithBookings });
  }
  const { due_date: date, due_time: start_time, end_time } = booking;
  askToAccept(sessionTexts(booking), timeQuestion({ date, start_time, end_time }), () => {
    onConfirmed();
    AppStore.dispatch(getBookingsConflictWithBooking(booking));
  });
}

/** The interpreter's jobs that conflict with sessions of a group. */
const jobsInConflict = (booking: Booking) => {
  const jobs = sessionsOf(booking).flatMap(({ translator_schedule: schedule }) =>
    schedule?.acceptable === false ? (schedule.booking ?? []) : [],
  );
  // A long job can conflict with several sessions: list it only once.
  return [...new Map(jobs.map((job) => [job.id, job])).values()];
};

/**
 * Accepts the offer at the chosen time. If the booking already has this time, calls `acceptOwnTime`
 * instead.
 */
export function acceptSlot(
  slot: OfferedSlot,
  offer: Booking,
  acceptOwnTime: () => void,
  onConfirmed: () => void,
) {
  if (slot.date === offer.due_date && slot.start_time === offer.due_time) return acceptOwnTime();
  const chosen = chooseSlot(offer, slot);
  askFirst(questionAbout(offerTexts(chosen), timeQuestion(slot)), () => {
    onConfirmed();
    checkAndAccept(chosen);
  });
}

/**
 * Accepts an offer. If it begins within three days, checks for conflicts first. Otherwise, checks
 * whether the app is up to date.
 */
export const checkAndAccept = (offer: Acceptance) => {
  if (BookingRules.isBookingMoreThan72hours(offer.due ?? '')) void acceptIfUpToDate(offer);
  else AppStore.dispatch(getBookingsConflictWithBooking(offer));
};

async function acceptIfUpToDate(offer: Acceptance) {
  const isSameAccount = rememberAccount();
  const spinner = 'BOOKING_SET_IS_POTENTIAL_LOADING';
  AppStore.dispatch({ type: spinner, payload: true });
  const mustUpdate = await isTooOld();
  if (isSameAccount()) {
    if (mustUpdate) askToUpdate();
    else AppStore.dispatch(acceptBooking(offer));
  }
  clearSpinner(spinner);
}
