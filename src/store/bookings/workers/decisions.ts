import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus, cancelledStatuses } from '@/core/constants';
import { parsedError } from '@/core/http/serviceError';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { immediateCall } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type { Acceptance, Cancellation } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import {
  busy,
  fetchOwn,
  found,
  LATER,
  openLater,
  popFrom,
  put,
  quiet,
  sceneInFront,
  sendOrFind,
  showSuccess,
  warning,
} from '../../kit';
import { closeDetails, ensureSeen, isShown, reloading, turn } from './single';

const { accept, bookingConflictWith, cancel, getBookingById, getInvoiceLcr } = BookingApi;
const { missedBookings, plannedBookings, potentialBooking, reject, rejectPlannedBooking } =
  BookingApi;
const { reserve, unreserve, widthraw } = BookingApi;

type Offer = Pick<Booking, 'id'>;

const isMine = ({ assigned_translator: assigned }: Booking) =>
  !!assigned && assigned.translator_id === AppStore.getState().user.userDetails?.id;

const isOfAnother = (booking: Booking) => !!booking.assigned_translator && !isMine(booking);

/** Takes a booking that the user no longer has out of the device's calendar and the app's. */
function* leaveCalendars(booking: Pick<Booking, 'id' | 'due'>) {
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR', payload: booking.id });
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING', payload: booking });
  yield put({ type: 'UPDATE_CALENDER_EVENTS', payload: booking });
}

const isWaiting = ({ status_id }: Booking) =>
  status_id === BookingStatus.pending || status_id === BookingStatus.offered;

/** Whether the interpreter has turned it down: one that somebody else has taken is not offered either. */
const isRejected = async ({ id }: Offer) => {
  if (!isWaiting(await getBookingById(id))) return false;
  const offered = [...(await potentialBooking()), ...(await missedBookings())];
  return !offered.some((each) => each.id === id);
};

const isReserved = async ({ id }: Offer) =>
  (await missedBookings()).find((each) => each.id === id)?.reserved;

export const callUs = () => void immediateCall(Config.SMSNUMBER ?? '');

/** The back-end says so in Swedish, whatever the user reads. Only a call helps then. */
export const isTooLate = (message: string) => /inom (24|48) timmar/.test(message);

/** What a message about a refused cancellation says and offers besides the refusal. */
export const whyNotCancelled = (failure: unknown) => {
  const { message } = parsedError(failure);
  if (isTooLate(message))
    return {
      wait: 0,
      renderButtons: modalButtons(
        { title: get('CALL_NOW'), onPress: callUs },
        { title: get('OK'), onPress: Router.pop, outline: true },
      ),
    };
  if (message !== 'employee_cannot_cancel_assinged_bookings') return {};
  return {
    title: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_TITLE'),
    label: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_MESSAGE'),
  };
};

/** Whether the user has nothing more to do with it. */
const isOut = (now: Booking) =>
  cancelledStatuses.includes(now.status_id) ||
  (!AppStore.getState().user.isCustomer && (isWaiting(now) || isOfAnother(now)));

/** When it is; who needs somebody at once doesn't mind. */
const startOf = ({ due, is_immediate }: Partial<Booking>) =>
  is_immediate ? '' : (due ?? '').slice(0, 16);

/** Decides on a booking at the time that was seen: what was moved meanwhile may suit, or suit no longer. */
function* atSeenTime(
  booking: Offer,
  decision: Generator<any, unknown, any>,
  isDecided: (now: Booking) => boolean = () => false,
): Generator<any, void, any> {
  yield* ensureSeen(booking, startOf, isDecided);
  yield* decision;
}

/**
 * Gets the user out of a booking, and the booking out of the calendars. Customers cancel it; when an
 * interpreter withdraws, it is open again, without them.
 */
export function* cancelOnce(booking: Cancellation): Generator<any, void, any> {
  const { isCustomer } = AppStore.getState().user;
  yield* turn(booking.id, () => (isCustomer ? cancel(booking) : widthraw(booking)), isOut);
  yield* leaveCalendars(booking);
}

const reloadingOffers = reloading('BOOKING_GET_POTENTIAL_BOOKING', 'BOOKING_GET_MY_BOOKING');

/** A decision after which the offer isn't what its details show, whether it was taken or refused. */
const onOffer = <Decided extends Offer>(decide: (offer: Decided) => Generator<any, void, any>) =>
  reloadingOffers(function* ({ payload: offer }: { payload: Decided }) {
    try {
      yield* decide(offer);
    } catch (failure) {
      yield put({ type: 'BOOKING_SET_MESSAGE', message: parsedError(failure).message });
      closeDetails(offer);
      throw failure;
    }
  });

const reserving = (isWanted: boolean, notice: string) =>
  onOffer(function* (booking: Offer) {
    const steps = sendOrFind<unknown>(
      () => (isWanted ? reserve : unreserve)(booking),
      async () => (await isReserved(booking)) === isWanted,
    );
    const decision = isWanted ? atSeenTime(booking, steps) : steps;
    yield* busy('BOOKING_SET_IS_POTENTIAL_LOADING', decision);
    closeDetails(booking);
    showSuccess(notice, { booking, wait: LATER });
  });

const questions: SceneKey[] = [
  'conflictedBookingConfirmationModal',
  'multiBookingConfirmationModal',
];

function* openMyBookings(accepted: Acceptance) {
  const current = 'translatorMyBooking';
  // The question about other jobs may lie over the details of the offer, which is taken.
  if (questions.some((question) => question === Router.currentScene()))
    Router.close('bookingDetails');
  if (isShown(accepted, 'conflictedBookingConfirmationModal')) {
    Router.pop();
    Router.open(current, { accepted });
    yield put({ type: 'ROUTE_CHANGE', current });
  } else if (['subPotentialbooking', 'dashboard'].includes(Router.currentScene() ?? '')) {
    Router.open(current, { accepted });
  }
}

/** Others may take the offer now; who still wants it gets it if they don't. */
const askForReservation = (booking: Offer) =>
  modalButtons(
    {
      title: get('I_WANT_THIS_JOB'),
      onPress: () => {
        Router.pop();
        const reservation = { type: 'BOOKING_RESERVE_BOOKING', payload: booking } as const;
        setTimeout(() => AppStore.dispatch(reservation), LATER);
      },
    },
    { title: get('CLOSE'), onPress: Router.pop, outline: true },
  );

/** Accepts at once what nothing is in the way of, and gives what is. */
function* acceptIfFree(wanted: Acceptance): Generator<any, Booking[], any> {
  // The conflicts are those of the booking's own time. How another suits the interpreter came with it.
  const answer = wanted.time_slot ? null : yield* fetchOwn(bookingConflictWith, wanted.id);
  const conflicts = answer?.conflicted_bookings ?? [];
  if (!conflicts.length) yield put({ type: 'BOOKING_ACCEPT_BOOKING', payload: wanted });
  return conflicts;
}

/** The new job takes the place of others, and a filter must not hide it. */
function* makeRoom({ withdraw_other_bookings, inTheWay }: Acceptance, hasWithdrawn: boolean) {
  // What an earlier try has accepted left them where they were.
  const withdraw = hasWithdrawn ? leaveCalendars : cancelOnce;
  if (withdraw_other_bookings) for (const other of inTheWay ?? []) yield* withdraw(other);
  if (AppStore.getState().user.bookingViewPreference)
    yield put({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: null });
}

const agreedOn = ['due', 'duration', 'type', 'from_language_id', 'address'] as const;

type ChangedOffer = { booking: Booking; changes: object };

/** What an interpreter said yes to and what it has become, if that is something else. */
function changesOf(seen: Partial<Booking>, booking: Booking): ChangedOffer | undefined {
  const changes = agreedOn.flatMap((key) => {
    const [from, to] = [seen[key], booking[key]];
    // An immediate one begins when somebody takes it.
    if (!from || !to || from === to || (key === 'due' && booking.is_immediate)) return [];
    return [[key, { from, to }]];
  });
  return changes.length ? { booking, changes: Object.fromEntries(changes) } : undefined;
}

/** An offer as it is by now, if its customer has changed it since the interpreter saw it. */
function changedOffer(seen: Acceptance & Partial<Booking>): ChangedOffer | undefined {
  const { emergency, normal } = AppStore.getState().bookings.potentialBookings;
  const booking = [...emergency, ...normal].find(({ id }) => id === seen.id);
  // The details may know more than the list.
  if (!booking?.updated_at || !seen.updated_at) return undefined;
  return booking.updated_at > seen.updated_at ? changesOf(seen, booking) : undefined;
}

/** One of several times has its own length. */
const agreed = ({ time_slot, ...seen }: Acceptance & Partial<Booking>): Partial<Booking> =>
  time_slot ? { ...seen, due: `${time_slot}:00`, duration: undefined } : seen;

function* acceptOffer(wanted: Acceptance): Generator<any, Booking, any> {
  let isHeard = false;
  const send = async () => {
    const { booking } = (await accept(wanted)) ?? {};
    isHeard = true;
    return found(booking);
  };
  const accepted = yield* turn(wanted.id, send, isMine);
  yield* makeRoom(wanted, isHeard);
  return accepted;
}

/** Each decision has its own end: two offers can be answered one after the other. */
export const decisionSagas = [
  ...warning(
    {
      *'GET_BOOKINGS_CONFLICT_WITH_BOOKING.every'({ payload: booking }) {
        // The acceptance begins under the same spinner: in between, the button would be free.
        const conflicts = yield* busy('BOOKING_SET_IS_POTENTIAL_LOADING', acceptIfFree(booking));
        if (conflicts.length)
          Router.open('conflictedBookingConfirmationModal', {
            booking,
            conflictedBookings: conflicts,
          });
      },
    },
    ({ payload: booking }) => ({ booking }),
  ),

  ...quiet({
    *GET_BOOKING_LCR({ payload: id }) {
      // Those of another booking would lock this one's form.
      yield put({ type: 'SET_BOOKING_LCR', payload: null });
      yield put({ type: 'SET_BOOKING_LCR', payload: yield* fetchOwn(getInvoiceLcr, id) });
    },
  }),

  ...warning(
    {
      'BOOKING_ACCEPT_BOOKING.every': onOffer(function* (booking: Acceptance) {
        // Whoever says yes to one time would be waited for at another.
        const changed = booking.time_slot ? undefined : changedOffer(booking);
        if (changed) {
          // They ask about what is in the way of the old time, and would lead here again.
          questions.forEach((key) => Router.close(key));
          return Router.open('editedBookingModal', changed);
        }
        const accepted = yield* busy('BOOKING_SET_IS_POTENTIAL_LOADING', acceptOffer(booking));
        yield* openMyBookings(booking);
        // The customer, or an earlier try of one's own, was faster than what is on the screen.
        const other = changesOf(agreed(booking), accepted);
        if (other) return openLater('editedBookingModal', other, LATER);
        const texts = [get('BOOKING_ACCEPTED'), accepted.message_to_translator];
        const label = texts.filter(Boolean).join('\n\n');
        showSuccess('BOOKING_ACCEPTED', { label, booking, wait: LATER });
      }),
    },
    ({ payload: booking }, { reasonKeys }) => ({
      booking,
      renderButtons: reasonKeys?.includes('exclusive_time_expired')
        ? askForReservation(booking)
        : null,
    }),
  ),

  ...warning(
    {
      'BOOKING_RESERVE_BOOKING.every': reserving(true, 'RERSERVED_MESSAGE'),
      'BOOKING_UNRESERVE_BOOKING.every': reserving(false, 'UNRESERVED_MESSAGE'),

      'BOOKING_REJECT_BOOKING.every': reloading('BOOKING_GET_POTENTIAL_BOOKING')(function* ({
        payload: booking,
      }) {
        const steps = sendOrFind(
          () => reject(booking),
          () => isRejected(booking),
        );
        yield* busy('BOOKING_SET_LOADING', atSeenTime(booking, steps));
        yield* leaveCalendars(booking);
        closeDetails(booking);
        showSuccess('DENY_MESSAGE', { booking, wait: LATER });
      }),
    },
    ({ payload: booking }) => ({ booking }),
  ),

  ...warning(
    {
      // What is planned also stands among the interpreter's own bookings.
      'BOOKING_REJECT_PLANNED_BOOKING.every': reloading(
        'BOOKING_GET_PLANNED_BOOKINGS',
        'BOOKING_GET_MY_BOOKING',
      )(function* ({ payload: { booking, onFinished } }) {
        const scene = sceneInFront();
        const steps = sendOrFind(
          () => rejectPlannedBooking(booking),
          async () => !(await plannedBookings()).some(({ id }) => id === booking.id),
        );
        yield* busy('BOOKING_SET_LOADING', atSeenTime(booking, steps));
        yield* leaveCalendars(booking);
        onFinished?.();
        popFrom(scene);
        showSuccess('SUCCESS', { booking, wait: LATER });
      }),
    },
    ({ payload: { booking } }) => ({ booking }),
  ),

  ...warning(
    {
      'BOOKING_CANCEL_BOOKING.every': reloading(
        'BOOKING_GET_POTENTIAL_BOOKING',
        'BOOKING_GET_MY_BOOKING',
        'BOOKING_GET_BOOKING_HISTORY',
      )(function* ({ payload: booking }) {
        const steps = atSeenTime(booking, cancelOnce(booking), isOut);
        yield* busy('BOOKING_SET_LOADING', steps);
        // Open again, it would be offered there to the interpreter who has just given it up.
        if (AppStore.getState().user.isTranslator) closeDetails(booking);
        showSuccess('BOOKING_CANCELLED', { booking, wait: 0 });
      }),
    },
    ({ payload: booking }, failure) => ({ booking, ...whyNotCancelled(failure) }),
  ),
];
