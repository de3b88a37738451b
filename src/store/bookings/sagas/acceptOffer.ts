import { AppStore } from '@/core/appStore';
import { ensureOnline } from '@/core/http/connection';
import type { Id } from '@/core/http/endpoints';
import { retryRead } from '@/core/http/retryRead';
import { parsedError } from '@/core/http/serviceError';
import { isAppCovered, Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import { sessionIds, sessionsOf } from '../bookingTexts';
import { changesText } from '../changeTexts';
import { changesOf, changesOfOffer } from '../differences';
import type { Acceptance, SeenBooking } from '../forms';
import type { Booking, GroupMember } from '../records';
import { BookingRules, isMine, isOffer, isTaken } from '../rules';
import { BookingApi } from '../services';
import { keepChosenSlot } from '../slots';
import {
  closeScenesOf,
  fetchForAccount,
  inParallel,
  isRejectedByServer,
  keyForAccount,
  LATER,
  put,
  requireRecord,
  showMessageDelayed,
  withSpinner,
  type Saga,
} from '../../kit';
import { isEmployed } from '../../user/employment';
import { alertBookingErrors } from './alertBookingErrors';
import { changeStatus, isNoLongerMine, offerDecision, removeFromCalendars } from './changeStatus';
import { detailsScenes, fetchBooking, isInFront, tryFetchBooking } from './details';
import { reservationButtons } from './reserveOffer';

/**
 * Offers whose acceptance may have arrived without a response, and that couldn't be loaded since:
 * the interpreter may already have the job.
 */
const unconfirmedOffers = new Set<string>();
const keyOf = ({ id }: Acceptance) => keyForAccount([id]);
const isUnconfirmed = (offer: Acceptance) => unconfirmedOffers.has(keyOf(offer));

/** Only says that the offer isn't accepted if that is certain. */
const ensureConnection = (offer: Acceptance) =>
  fetchForAccount(
    ensureOnline,
    isUnconfirmed(offer) ? 'NETWORK_ERROR' : 'INTERNET_PROBLEM_ACCEPT_BOOKING',
  );

/** Whether the interpreter can get this session, at least if they give up other jobs. */
const isAvailable = ({ translator_schedule: schedule }: GroupMember) =>
  schedule?.acceptable !== false || schedule.booking?.length !== 0;

/**
 * Loads the interpreter's jobs that overlap with the offer, or with another session that they get
 * with it.
 */
function* fetchConflicts(offer: SeenBooking): Saga<Booking[]> {
  const ids = sessionIds(offer, sessionsOf(offer).filter(isAvailable));
  // The request finds jobs at the offer's original time. If the interpreter has chosen a time slot
  // instead, skip the offer: the server has already checked its slots.
  const checked = offer.time_slot ? ids.filter((id) => id !== offer.id) : ids;
  const request = (id: Id) => retryRead(() => BookingApi.bookingConflictWith(id));
  const responses = yield* fetchForAccount(() => Promise.all(checked.map(request)));
  const jobs = responses.flatMap((response) => response?.conflicted_bookings ?? []);
  const conflicts = jobs.filter(({ id }) => !ids.includes(id));
  return [...new Map(conflicts.map((job) => [job.id, job])).values()];
}

const conflictQuestions: SceneKey[] = [
  'conflictedBookingConfirmationModal',
  'multiBookingConfirmationModal',
];
const closeConflictQuestions = () => conflictQuestions.forEach((key) => Router.close(key));

function askToWithdraw(booking: Acceptance, conflictedBookings: Booking[]) {
  closeConflictQuestions();
  Router.open('conflictedBookingConfirmationModal', { booking, conflictedBookings });
}

function* acceptIfFree(offer: Acceptance) {
  yield* ensureConnection(offer);
  const conflicts = yield* fetchConflicts(offer);
  if (conflicts.length) askToWithdraw(offer, conflicts);
  else yield put({ type: 'BOOKING_ACCEPT_BOOKING', payload: offer });
}

/**
 * Whether the interpreter has seen this job in the question about conflicts, and it hasn't changed
 * since.
 */
const isListed = (job: Booking, { conflicts }: Acceptance) =>
  !!conflicts?.some((shown) => shown.id === job.id && !changesOf(shown, job));

const isAssignedToMe = (booking: Booking) => isTaken(booking) && isMine(booking);

/** Accepts the offer. Remembers it if neither a response nor a check tells whether that worked. */
function* sendAcceptance(offer: Acceptance) {
  const send = async () => requireRecord((await BookingApi.accept(offer))?.booking);
  let isChecked = false;
  const isAccepted = (current: Booking) => {
    isChecked = true;
    return isAssignedToMe(current);
  };
  try {
    return yield* changeStatus(offer.id, send, isAccepted);
  } catch (failure) {
    if (!isChecked && !isRejectedByServer(failure)) unconfirmedOffers.add(keyOf(offer));
    throw failure;
  }
}

function* acceptOffer(offer: Acceptance) {
  yield* ensureConnection(offer);
  const found = yield* fetchBooking(offer.id);
  unconfirmedOffers.delete(keyOf(offer));
  const isStillOffered = isOffer(found);
  const current = isStillOffered ? keepChosenSlot(offer, found) : found;
  const changes = isStillOffered && changesOfOffer(offer, current);
  if (changes) {
    closeConflictQuestions();
    const { withdraw_other_bookings, conflicts } = offer;
    const agreedTo = { withdraw_other_bookings, conflicts };
    return Router.open('editedBookingModal', { booking: current, changes, agreedTo });
  }

  const wasAssigned = isAssignedToMe(found);
  const canWithdraw = offer.withdraw_other_bookings && (isStillOffered || wasAssigned);
  const conflicts = canWithdraw ? yield* fetchConflicts(current) : [];
  if (!conflicts.every((job) => isListed(job, offer))) return askToWithdraw(offer, conflicts);

  const accepted = yield* sendAcceptance(offer);
  // When an interpreter accepts an offer, the server cancels their conflicting jobs. But if the
  // booking was already assigned to them, the app has to cancel these jobs.
  const kept = yield* withdrawFromJobs(offer.conflicts ?? [], wasAssigned ? conflicts : []);
  yield* openMyBookings(offer);
  const label = acceptedText(offer, accepted, kept);
  // Name only the sessions that the interpreter got. The response to the acceptance can lack the
  // group, so load it.
  const offeredIds = sessionIds(current);
  const group = offeredIds.length > 1 ? yield* tryFetchBooking(offer.id) : undefined;
  const bookingIds = sessionIds(group ?? accepted).filter((id) => offeredIds.includes(id));
  showMessageDelayed('success', label, { bookingIds, wait: LATER });
}

/**
 * The interpreter has agreed to give up the jobs in `agreed`. Cancels those in `remaining`, and
 * returns those that the interpreter keeps, because they no longer conflict.
 */
function* withdrawFromJobs(agreed: SeenBooking[], remaining: Booking[]) {
  const kept: SeenBooking[] = [];
  for (const job of agreed) {
    const current = yield* tryFetchBooking(job.id);
    if (remaining.some(({ id }) => id === job.id))
      yield put({ type: 'BOOKING_CANCEL_BOOKING', payload: job });
    else if (current && isNoLongerMine(current)) yield* removeFromCalendars(job);
    else if (current) kept.push(job);
  }
  return kept;
}

/**
 * Opens the list with the accepted job, unless the interpreter has opened another screen meanwhile.
 */
function* openMyBookings(accepted: Acceptance) {
  // Remove the list's filter: it could hide the new job.
  if (AppStore.getState().user.bookingViewPreference)
    yield put({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: null });

  const current = 'translatorMyBooking';
  // Close the details under the question about conflicts: they still show the booking as an offer.
  if (conflictQuestions.some((key) => key === Router.currentScene()))
    closeScenesOf(accepted, ...detailsScenes);
  if (isInFront(accepted, 'conflictedBookingConfirmationModal')) {
    Router.pop();
    // If the offer was opened over another screen, such as a form or a video meeting, return there.
    if (isAppCovered() || Router.currentScene() === 'jitsi') return;
    Router.open(current, { accepted });
    yield put({ type: 'ROUTE_CHANGE', current });
  } else if (['subPotentialbooking', 'dashboard'].includes(Router.currentScene() ?? '')) {
    Router.open(current, { accepted });
  }
}

function acceptedText(offer: Acceptance, accepted: Booking, kept: SeenBooking[]): string {
  const texts = [get('BOOKING_ACCEPTED')];
  for (const { id } of kept) texts.push(get('JOB_KEPT', { number: id }));
  const changes = changesOf(offer, accepted);
  if (changes) texts.push(get('CHANGED_BY_CUSTOMER', { what: changesText(changes) }));
  if (changes && BookingRules.isCancellable(accepted) && !isEmployed(AppStore.getState().user))
    texts.push(get('CAN_BE_GIVEN_BACK', { list: get('MY_BOOKING') }));
  if (accepted.message_to_translator) texts.push(accepted.message_to_translator);
  return texts.join('\n\n');
}

const failureText = (offer: Acceptance, failure: unknown) => {
  const { message } = parsedError(failure);
  if (!isUnconfirmed(offer)) return message;
  return `${message}\n\n${get('ACCEPTANCE_UNCONFIRMED', { list: get('MY_BOOKING') })}`;
};

export const acceptanceSagas = [
  ...alertBookingErrors(
    {
      // The spinner disables the Accept button during the check for conflicts. The acceptance starts
      // its own spinner before this one ends.
      GET_BOOKINGS_CONFLICT_WITH_BOOKING: inParallel(({ payload: offer }) =>
        withSpinner('BOOKING_SET_IS_POTENTIAL_LOADING', acceptIfFree(offer)),
      ),
    },
    ({ payload: offer }, failure) => ({ label: failureText(offer, failure) }),
  ),

  ...alertBookingErrors(
    { BOOKING_ACCEPT_BOOKING: inParallel(offerDecision(acceptOffer)) },
    ({ payload: offer }, failure) => ({
      label: failureText(offer, failure),
      renderButtons: parsedError(failure).reasonKeys.includes('exclusive_time_expired')
        ? reservationButtons(offer)
        : null,
    }),
  ),
];
