import { select } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { cancelledStatuses } from '@/core/constants';
import { parsedError } from '@/core/http/serviceError';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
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
  loading,
  popFrom,
  put,
  quiet,
  sceneInFront,
  showSuccess,
  warning,
} from '../../kit';
import { closeDetails, isShown, reloaded, reloading } from './single';

const { bookingConflictWith, cancel, getInvoiceLcr, reject, rejectPlannedBooking } = BookingApi;
const { reserve, unreserve, widthraw } = BookingApi;

type Offer = Pick<Booking, 'id'>;

/** Takes a booking that the user no longer has out of the device's calendar and the app's. */
function* leaveCalendars(booking: Offer) {
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR', payload: booking.id });
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING', payload: booking });
}

const isMine = ({ assigned_translator: assigned }: Booking) =>
  !!assigned && assigned.translator_id === AppStore.getState().user.userDetails?.id;

/**
 * Accepts a booking and gives it as it then is. After a failure the booking itself is asked: the
 * answer may have been lost, now or at an earlier try that leaves "already taken" for this one.
 */
function* accept(acceptance: Acceptance): Generator<any, Booking, any> {
  try {
    return found((yield* fetchOwn(BookingApi.accept, acceptance))?.booking);
  } catch (failure) {
    const booking = yield* reloaded(acceptance.id);
    if (booking && isMine(booking)) return booking;
    throw failure;
  }
}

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
        { title: get('OK'), onPress: Router.pop },
      ),
    };
  if (message !== 'employee_cannot_cancel_assinged_bookings') return {};
  return {
    title: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_TITLE'),
    label: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_MESSAGE'),
  };
};

function* isCancelled({ id }: Cancellation): Generator<any, boolean, any> {
  const booking = yield* reloaded(id);
  return !!booking && cancelledStatuses.includes(booking.status_id);
}

function* cancelOrWithdraw(booking: Cancellation): Generator<any, void, any> {
  const { isCustomer } = yield select(({ user }) => user);
  try {
    yield* fetchOwn<[Cancellation], unknown>(isCustomer ? cancel : widthraw, booking);
  } catch (failure) {
    if (!(yield* isCancelled(booking))) throw failure;
  }
}

/**
 * Cancels a booking, from which interpreters withdraw, and takes it out of the calendars. What an
 * earlier try has done isn't sent again, also when its answer was lost.
 */
export function* cancelOnce(booking: Cancellation): Generator<any, void, any> {
  if (!(yield* isCancelled(booking))) yield* cancelOrWithdraw(booking);
  yield* leaveCalendars(booking);
  yield put({ type: 'UPDATE_CALENDER_EVENTS', payload: booking });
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

const reservation = (request: typeof reserve, notice: string) =>
  onOffer(function* (booking: Offer) {
    yield* loading('BOOKING_SET_IS_POTENTIAL_LOADING', request, booking);
    closeDetails(booking);
    showSuccess(notice, { booking, wait: LATER });
  });

function* openMyBookings(accepted: Acceptance) {
  const current = 'translatorMyBooking';
  if (isShown(accepted, 'conflictedBookingConfirmationModal')) {
    Router.pop();
    Router.open(current);
    yield put({ type: 'ROUTE_CHANGE', current });
  } else if (['subPotentialbooking', 'dashboard'].includes(Router.currentScene() ?? '')) {
    Router.open(current);
  }
}

/** Others may take the offer now; who still wants it gets it if they don't. */
const askForReservation = (booking: Offer) =>
  modalButtons(
    {
      title: get('I_WANT_THIS_JOB'),
      onPress: () => {
        Router.pop();
        const reserving = { type: 'BOOKING_RESERVE_BOOKING', payload: booking } as const;
        setTimeout(() => AppStore.dispatch(reserving), LATER);
      },
    },
    { title: get('CLOSE'), onPress: Router.pop, outline: true },
  );

/** Accepts at once what nothing is in the way of, and gives what is. */
function* acceptIfFree(acceptance: Acceptance): Generator<any, Booking[], any> {
  const found = yield* fetchOwn(bookingConflictWith, acceptance.id);
  const conflicts = found?.conflicted_bookings ?? [];
  if (!conflicts.length) yield put({ type: 'BOOKING_ACCEPT_BOOKING', payload: acceptance });
  return conflicts;
}

const checks = warning(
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
);

/** Each decision has its own end: two offers can be answered one after the other. */
export const decisionSagas = [
  ...checks,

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
        const accepted = yield* busy('BOOKING_SET_IS_POTENTIAL_LOADING', accept(booking));
        yield* openMyBookings(booking);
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
      'BOOKING_RESERVE_BOOKING.every': reservation(reserve, 'RERSERVED_MESSAGE'),
      'BOOKING_UNRESERVE_BOOKING.every': reservation(unreserve, 'UNRESERVED_MESSAGE'),

      'BOOKING_REJECT_BOOKING.every': reloading('BOOKING_GET_POTENTIAL_BOOKING')(function* ({
        payload: booking,
      }) {
        yield* loading('BOOKING_SET_LOADING', reject, booking);
        yield* leaveCalendars(booking);
        closeDetails(booking);
        showSuccess('DENY_MESSAGE', { booking, wait: LATER });
      }),
    },
    ({ payload: booking }) => ({ booking }),
  ),

  ...warning(
    {
      'BOOKING_REJECT_PLANNED_BOOKING.every': reloading('BOOKING_GET_PLANNED_BOOKINGS')(function* ({
        payload: { booking, onFinished },
      }) {
        const scene = sceneInFront();
        yield* loading('BOOKING_SET_LOADING', rejectPlannedBooking, booking);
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
      'BOOKING_CANCEL_BOOKING.every': reloadingOffers(function* ({ payload: booking }) {
        yield* busy('BOOKING_SET_LOADING', cancelOnce(booking));
        showSuccess('BOOKING_CANCELLED', { booking, wait: 0 });
      }),
    },
    ({ payload: booking }, failure) => ({ booking, ...whyNotCancelled(failure) }),
  ),
];
