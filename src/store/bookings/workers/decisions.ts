import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { retryRead } from '@/core/http/guardedRequest';
import { parsedError } from '@/core/http/serviceError';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { immediateCall } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { changesOf, changesOfOffer, changesText } from '../differences';
import type { Acceptance, Cancellation, SeenBooking } from '../forms';
import type { Booking } from '../records';
import { BookingRules, isCancelled, isMine, isOffer, isTaken } from '../rules';
import { BookingApi } from '../services';
import { atChosenSlot } from '../slots';
import {
  withSpinner,
  fetchForAccount,
  requireRecord,
  LATER,
  closeIfInFront,
  put,
  ignoreErrors,
  sceneInFront,
  sendOrVerify,
  showSuccess,
  alertErrors,
} from '../../kit';
import { isEmployed } from '../../user/interpreting';
import {
  closeDetails,
  ensureUnchanged,
  isShown,
  tryFetchBooking,
  withListReload,
  changeStatus,
} from './single';

const { accept, bookingConflictWith, cancel, getInvoiceLcr } = BookingApi;
const { missedBookings, potentialBooking, reject, rejectPlannedBooking } = BookingApi;
const { reserve, unreserve, widthraw } = BookingApi;

/** Takes a booking that the user no longer has out of the device's calendar and the app's. */
function* leaveCalendars(booking: SeenBooking) {
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR', payload: booking.id });
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING', payload: booking });
  yield put({ type: 'UPDATE_CALENDER_EVENTS', payload: booking });
}

/** Whether the interpreter has turned it down: one that somebody else has taken is not offered either. */
const isRejected = async (now: Booking) => {
  if (!isOffer(now)) return false;
  const offered = [...(await potentialBooking()), ...(await missedBookings())];
  return !offered.some(({ id }) => id === now.id);
};

const isReserved = async ({ id }: SeenBooking) =>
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
const isNoLongerMine = (now: Booking) =>
  isCancelled(now) || (!AppStore.getState().user.isCustomer && !isMine(now));

/** Decides on a booking as the user saw it: what was changed meanwhile may suit, or suit no longer. */
function* runIfUnchanged(
  seen: SeenBooking,
  decision: Generator<any, unknown, any>,
  isDecided: (now: Booking) => boolean = () => false,
): Generator<any, void, any> {
  const wasOpen = !!seen.status_id && !isTaken(seen);
  const changeIn = (now: Booking) =>
    // Whoever wants no part in an offer may have been given it.
    wasOpen && isTaken(now) && isMine(now)
      ? get('BOOKING_ASSIGNED_TITLE', { number: now.id })
      : changesText(changesOf(seen, atChosenSlot(seen, now)));
  if (!(yield* ensureUnchanged(seen, changeIn, isDecided))) yield* decision;
}

/**
 * Gets the user out of a booking that is as they see it, and the booking out of the calendars. Customers
 * cancel it; when an interpreter withdraws, it is open again, without them.
 */
export function* cancelSeen(booking: Cancellation): Generator<any, void, any> {
  const { isCustomer } = AppStore.getState().user;
  const send = () => (isCustomer ? cancel(booking) : widthraw(booking));
  yield* runIfUnchanged(booking, changeStatus(booking.id, send, isNoLongerMine), isNoLongerMine);
  yield* leaveCalendars(booking);
}

const reloadingOffers = withListReload('BOOKING_GET_POTENTIAL_BOOKING', 'BOOKING_GET_MY_BOOKING');

/** A decision after which the offer isn't what its details show, whether it was taken or refused. */
const onOffer = <Decided extends SeenBooking>(
  decide: (offer: Decided) => Generator<any, void, any>,
) =>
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
  onOffer(function* (booking: SeenBooking) {
    const steps = sendOrVerify<unknown>(
      () => (isWanted ? reserve : unreserve)(booking),
      async () => (await isReserved(booking)) === isWanted,
    );
    yield* withSpinner('BOOKING_SET_IS_POTENTIAL_LOADING', runIfUnchanged(booking, steps));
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
const askForReservation = (booking: SeenBooking) =>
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
  const ask = () => retryRead(() => bookingConflictWith(wanted.id));
  const answer = wanted.time_slot ? null : yield* fetchForAccount(ask);
  const conflicts = answer?.conflicted_bookings ?? [];
  if (!conflicts.length) yield put({ type: 'BOOKING_ACCEPT_BOOKING', payload: wanted });
  return conflicts;
}

/** The new job takes the place of others, and a filter must not hide it. */
function* makeRoom({ withdraw_other_bookings, inTheWay }: Acceptance): Generator<any, void, any> {
  if (withdraw_other_bookings)
    for (const other of inTheWay ?? []) {
      const now = yield* tryFetchBooking(other.id);
      if (now && isNoLongerMine(now)) yield* leaveCalendars(other);
      // An earlier yes has left it, or it was moved out of the way: what becomes of it is said by itself.
      else yield put({ type: 'BOOKING_CANCEL_BOOKING', payload: other });
    }
  if (AppStore.getState().user.bookingViewPreference)
    yield put({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: null });
}

/** Accepts an offer that is still as the interpreter saw it; else they are asked about what it has become. */
function* acceptOffer(wanted: Acceptance): Generator<any, Booking | undefined, any> {
  const now = yield* tryFetchBooking(wanted.id);
  const booking = now && isOffer(now) && atChosenSlot(wanted, now);
  const changes = booking && changesOfOffer(wanted, booking);
  if (changes) {
    // They ask about what is in the way of the old time, and would lead here again.
    questions.forEach((key) => Router.close(key));
    Router.open('editedBookingModal', { booking, changes });
    return undefined;
  }
  const send = async () => requireRecord((await accept(wanted))?.booking);
  const accepted = yield* changeStatus(wanted.id, send, (now) => isTaken(now) && isMine(now));
  yield* makeRoom(wanted);
  return accepted;
}

/** Also tells what the customer has changed just before the yes came, and how to get out of it again. */
function acceptedText(wanted: Acceptance, accepted: Booking): string {
  const texts = [get('BOOKING_ACCEPTED')];
  const changes = changesOf(wanted, accepted);
  if (changes) texts.push(get('CHANGED_BY_CUSTOMER', { what: changesText(changes) }));
  if (changes && BookingRules.isCancellable(accepted) && !isEmployed(AppStore.getState().user))
    texts.push(get('CAN_BE_GIVEN_BACK'));
  if (accepted.message_to_translator) texts.push(accepted.message_to_translator);
  return texts.join('\n\n');
}

/** Each decision has its own end: two offers can be answered one after the other. */
export const decisionSagas = [
  ...alertErrors(
    {
      *'GET_BOOKINGS_CONFLICT_WITH_BOOKING.every'({ payload: booking }) {
        // The acceptance begins under the same spinner: in between, the button would be free.
        const conflicts = yield* withSpinner(
          'BOOKING_SET_IS_POTENTIAL_LOADING',
          acceptIfFree(booking),
        );
        if (conflicts.length)
          Router.open('conflictedBookingConfirmationModal', {
            booking,
            conflictedBookings: conflicts,
          });
      },
    },
    ({ payload: booking }) => ({ booking }),
  ),

  ...ignoreErrors({
    *GET_BOOKING_LCR({ payload: id }) {
      // Those of another booking would lock this one's form.
      yield put({ type: 'SET_BOOKING_LCR', payload: null });
      yield put({ type: 'SET_BOOKING_LCR', payload: yield* fetchForAccount(getInvoiceLcr, id) });
    },
  }),

  ...alertErrors(
    {
      'BOOKING_ACCEPT_BOOKING.every': onOffer(function* (booking: Acceptance) {
        const accepted = yield* withSpinner(
          'BOOKING_SET_IS_POTENTIAL_LOADING',
          acceptOffer(booking),
        );
        if (!accepted) return;
        yield* openMyBookings(booking);
        const label = acceptedText(booking, accepted);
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

  ...alertErrors(
    {
      'BOOKING_RESERVE_BOOKING.every': reserving(true, 'RERSERVED_MESSAGE'),
      'BOOKING_UNRESERVE_BOOKING.every': reserving(false, 'UNRESERVED_MESSAGE'),

      'BOOKING_REJECT_BOOKING.every': withListReload('BOOKING_GET_POTENTIAL_BOOKING')(function* ({
        payload: booking,
      }) {
        const steps = changeStatus(booking.id, () => reject(booking), isRejected, [
          'offer',
          booking.id,
        ]);
        yield* withSpinner('BOOKING_SET_LOADING', runIfUnchanged(booking, steps));
        yield* leaveCalendars(booking);
        closeDetails(booking);
        showSuccess('DENY_MESSAGE', { booking, wait: LATER });
      }),
    },
    ({ payload: booking }) => ({ booking }),
  ),

  ...alertErrors(
    {
      // What is planned also stands among the interpreter's own bookings.
      'BOOKING_REJECT_PLANNED_BOOKING.every': withListReload(
        'BOOKING_GET_PLANNED_BOOKINGS',
        'BOOKING_GET_MY_BOOKING',
      )(function* ({ payload: { booking, onFinished } }) {
        const scene = sceneInFront();
        const send = () => rejectPlannedBooking(booking);
        const isLeft = (now: Booking) => !isMine(now);
        const steps = changeStatus(booking.id, send, isLeft, ['plan', booking.id]);
        yield* withSpinner('BOOKING_SET_LOADING', runIfUnchanged(booking, steps));
        yield* leaveCalendars(booking);
        onFinished?.();
        closeIfInFront(scene);
        showSuccess('SUCCESS', { booking, wait: LATER });
      }),
    },
    ({ payload: { booking } }) => ({ booking }),
  ),

  ...alertErrors(
    {
      'BOOKING_CANCEL_BOOKING.every': withListReload(
        'BOOKING_GET_POTENTIAL_BOOKING',
        'BOOKING_GET_MY_BOOKING',
        'BOOKING_GET_BOOKING_HISTORY',
      )(function* ({ payload: booking }) {
        yield* withSpinner('BOOKING_SET_LOADING', cancelSeen(booking));
        // Open again, it would be offered there to the interpreter who has just given it up.
        if (AppStore.getState().user.isTranslator) closeDetails(booking);
        showSuccess('BOOKING_CANCELLED', { booking, wait: 0 });
      }),
    },
    ({ payload: booking }, failure) => ({ booking, ...whyNotCancelled(failure) }),
  ),
];
