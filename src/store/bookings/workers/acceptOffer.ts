import { AppStore } from '@/core/appStore';
import { retryRead } from '@/core/http/guardedRequest';
import { modalButtons } from '@/core/modalButtons';
import { isAppCovered, Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import { changesOf, changesOfOffer, changesText, openSessions } from '../differences';
import type { Acceptance, SeenBooking } from '../forms';
import type { Booking } from '../records';
import { BookingRules, isMine, isOffer, isTaken } from '../rules';
import { BookingApi } from '../services';
import { atChosenSlot } from '../slots';
import {
  withSpinner,
  fetchForAccount,
  requireRecord,
  LATER,
  put,
  showSuccess,
  alertErrors,
  closeFormsOf,
} from '../../kit';
import { isEmployed } from '../../user/interpreting';
import { changeStatus } from './changeStatus';
import { answerToOffer, isNoLongerMine, removeFromCalendars } from './decisions';
import { isInFront, tryFetchBooking } from './details';

/** Accepts an offer at once if no other job conflicts with it. Otherwise asks whether to give those up. */
function* acceptIfFree(offer: Acceptance): Generator<any, void, any> {
  // The server only checks the booking's own time. The other time slots came with their conflicts.
  const request = () => retryRead(() => BookingApi.bookingConflictWith(offer.id));
  const response = offer.time_slot ? null : yield* fetchForAccount(request);
  const conflictedBookings = response?.conflicted_bookings ?? [];
  if (conflictedBookings.length)
    Router.open('conflictedBookingConfirmationModal', { booking: offer, conflictedBookings });
  else yield put({ type: 'BOOKING_ACCEPT_BOOKING', payload: offer });
}

const conflictQuestions: SceneKey[] = [
  'conflictedBookingConfirmationModal',
  'multiBookingConfirmationModal',
];

function* acceptOffer(offer: Acceptance): Generator<any, void, any> {
  const found = yield* tryFetchBooking(offer.id);
  const current = found && isOffer(found) && atChosenSlot(offer, found);
  const changes = current && changesOfOffer(offer, current);
  if (changes) {
    // The open questions are about conflicts with the old time.
    conflictQuestions.forEach((key) => Router.close(key));
    return Router.open('editedBookingModal', { booking: current, changes });
  }

  const send = async () => requireRecord((await BookingApi.accept(offer))?.booking);
  const isDone = (booking: Booking) => isTaken(booking) && isMine(booking);
  const accepted = yield* changeStatus(offer.id, send, isDone);
  yield* giveUpConflicts(offer);
  yield* openMyBookings(offer);
  const label = acceptedText(offer, accepted);
  const bookingIds = [offer.id, ...openSessions(current || offer).map(({ id }) => id)];
  showSuccess('BOOKING_ACCEPTED', { label, bookingIds, wait: LATER });
}

/** Withdraws from the jobs that the interpreter agreed to give up for the accepted one. */
function* giveUpConflicts({ withdraw_other_bookings, inTheWay }: Acceptance) {
  if (!withdraw_other_bookings) return;
  for (const other of inTheWay ?? []) {
    const current = yield* tryFetchBooking(other.id);
    if (current && isNoLongerMine(current)) yield* removeFromCalendars(other);
    // The server kept this one, for example because it was moved. The cancellation shows its own message.
    else yield put({ type: 'BOOKING_CANCEL_BOOKING', payload: other });
  }
}

/** Opens the list with the accepted job, unless the interpreter has gone elsewhere. */
function* openMyBookings(accepted: Acceptance) {
  // The list's filter could hide the new job.
  if (AppStore.getState().user.bookingViewPreference)
    yield put({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: null });

  const current = 'translatorMyBooking';
  // The details under the question still show the booking as an offer.
  if (conflictQuestions.some((key) => key === Router.currentScene()))
    closeFormsOf(accepted, 'subBookingDetails');
  if (isInFront(accepted, 'conflictedBookingConfirmationModal')) {
    Router.pop();
    // Return to the form that the offer covered.
    if (isAppCovered()) return;
    Router.open(current, { accepted });
    yield put({ type: 'ROUTE_CHANGE', current });
  } else if (['subPotentialbooking', 'dashboard'].includes(Router.currentScene() ?? '')) {
    Router.open(current, { accepted });
  }
}

/** Includes what the customer changed just before the acceptance, and how to give the job back. */
function acceptedText(offer: Acceptance, accepted: Booking): string {
  const texts = [get('BOOKING_ACCEPTED')];
  const changes = changesOf(offer, accepted);
  if (changes) texts.push(get('CHANGED_BY_CUSTOMER', { what: changesText(changes) }));
  if (changes && BookingRules.isCancellable(accepted) && !isEmployed(AppStore.getState().user))
    texts.push(get('CAN_BE_GIVEN_BACK'));
  if (accepted.message_to_translator) texts.push(accepted.message_to_translator);
  return texts.join('\n\n');
}

/** The offer now goes to other interpreters first. A reservation gets it if they don't accept it. */
const askForReservation = (offer: SeenBooking) =>
  modalButtons(
    {
      title: get('I_WANT_THIS_JOB'),
      onPress: () => {
        Router.pop();
        const reservation = { type: 'BOOKING_RESERVE_BOOKING', payload: offer } as const;
        setTimeout(() => AppStore.dispatch(reservation), LATER);
      },
    },
    { title: get('CLOSE'), onPress: Router.pop, outline: true },
  );

export const acceptanceSagas = [
  ...alertErrors(
    {
      // The acceptance starts before this spinner ends, so that the button is never enabled in between.
      'GET_BOOKINGS_CONFLICT_WITH_BOOKING.every': ({ payload: offer }) =>
        withSpinner('BOOKING_SET_IS_POTENTIAL_LOADING', acceptIfFree(offer)),
    },
    ({ payload: { id } }) => ({ bookingIds: [id] }),
  ),

  ...alertErrors(
    // `.every`: two offers in a row must both be accepted, each with its own message.
    { 'BOOKING_ACCEPT_BOOKING.every': answerToOffer(acceptOffer) },
    ({ payload: offer }, { reasonKeys }) => ({
      bookingIds: [offer.id],
      renderButtons: reasonKeys?.includes('exclusive_time_expired')
        ? askForReservation(offer)
        : null,
    }),
  ),
];
