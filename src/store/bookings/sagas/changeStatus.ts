import { AppStore } from '@/core/appStore';
import { ensureOnline } from '@/core/http/connection';
import type { Id } from '@/core/http/endpoints';
import { parsedError, userError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import {
  fetchForAccount,
  isRejectedByServer,
  keyForAccount,
  put,
  sendOrVerify,
  withSpinner,
  type Saga,
} from '../../kit';
import { changesText } from '../changeTexts';
import { changesOf } from '../differences';
import type { SeenBooking } from '../forms';
import type { Booking } from '../records';
import { hasOtherInterpreter, isCancelled, isMine, isTaken } from '../rules';
import { BookingApi } from '../services';
import { keepChosenSlot } from '../slots';
import { closeDetails, fetchBooking, isInFront } from './details';
import { withListReload } from './reloadLists';

/** Whether the booking is cancelled, or the signed-in interpreter no longer has it. */
export const isNoLongerMine = (current: Booking) => {
  if (isCancelled(current)) return true;
  if (AppStore.getState().user.isCustomer) return false;
  // A response can leave out who has an accepted booking: that doesn't mean somebody else.
  return isTaken(current) ? hasOtherInterpreter(current) : !isMine(current);
};

export const changesSince = (seen: SeenBooking) => (current: Booking) => {
  const changes = changesText(changesOf(seen, keepChosenSlot(seen, current)));
  const isNewlyTaken = !!seen.status_id && !isTaken(seen) && isTaken(current);
  if (!isNewlyTaken) return changes;
  const params = { number: current.id };
  // Tell customers that an interpreter has accepted: a late cancellation then costs money.
  if (AppStore.getState().user.isCustomer)
    return [get('BOOKING_ACCEPTED_TITLE', params), changes].filter(Boolean).join('\n');
  // Tell interpreters if the server has assigned an offer to them just before they rejected it.
  return isMine(current) ? get('BOOKING_ASSIGNED_TITLE', params) : changes;
};

/** Warnings that were shown to the user. If the user then repeats the action, it is sent. */
const shownWarnings = new Set<string>();

/** Whether the user repeats an action after this warning. If not, remembers the warning. */
const isRepeatedAfter = (warning: string, { id, due, updated_at }: SeenBooking) => {
  const key = keyForAccount([id, due, updated_at, warning]);
  const isRepeated = shownWarnings.has(key);
  shownWarnings.add(key);
  return isRepeated;
};

type CheckOptions = {
  /** Whether the action has already taken effect. */
  isDone?: (current: Booking) => boolean;
  /**
   * Never sends the action without this check. By default, the user can repeat the action to send it
   * although the booking can't be loaded.
   */
  isCheckRequired?: boolean;
};

/**
 * Throws an error that names what has changed since the user saw the booking. When the user repeats
 * the action, they accept the changes. Returns true if the action has already taken effect
 * (`isDone`).
 */
export function* ensureUnchanged(
  seen: SeenBooking,
  describeChanges: (current: Booking) => string,
  { isDone, isCheckRequired }: CheckOptions = {},
): Saga<boolean> {
  yield* fetchForAccount(ensureOnline);

  let current: Booking;
  try {
    current = yield* fetchBooking(seen.id);
  } catch (failure) {
    if (isCheckRequired || isRejectedByServer(failure)) throw failure;
    const warning = get('UNCHECKED_FOR_CHANGES');
    if (isRepeatedAfter(warning, seen)) return false;
    throw userError(warning);
  }
  if (isDone?.(current)) return true;

  const what = describeChanges(current);
  if (!what || isRepeatedAfter(what, seen)) return false;
  if (isInFront(current)) Router.refresh({ booking: current });
  throw userError(get('CHANGED_MEANWHILE', { what }));
}

/**
 * Sends a change of a booking's status. If the response is lost or is an error, loads the booking
 * to check whether the change took effect. For `repeatKey` see `sendOrVerify`.
 */
export const changeStatus = <Response>(
  id: Id,
  send: () => Promise<Response>,
  isDone: (current: Booking) => boolean | Promise<boolean>,
  repeatKey?: readonly unknown[],
): Saga<Response | Booking> =>
  sendOrVerify<Response | Booking>(
    send,
    async () => {
      const current = await BookingApi.getBookingById(id);
      return (await isDone(current)) && current;
    },
    repeatKey,
  );

/**
 * Changes a booking's status after `ensureUnchanged`. Sends nothing if the booking already has the
 * new status, for example because only the response to an earlier request was lost.
 */
export function* changeStatusIfUnchanged(
  seen: SeenBooking,
  describeChanges: (current: Booking) => string,
  send: () => Promise<unknown>,
  isDone: (current: Booking) => boolean,
  options?: Pick<CheckOptions, 'isCheckRequired'>,
): Saga {
  const isDoneBefore = yield* ensureUnchanged(seen, describeChanges, { isDone, ...options });
  if (!isDoneBefore) yield* changeStatus(seen.id, send, isDone);
}

export function* removeFromCalendars(booking: SeenBooking) {
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR', payload: booking.id });
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING', payload: booking });
  yield put({ type: 'UPDATE_CALENDER_EVENTS', payload: booking });
}

/**
 * A saga for an interpreter's decision on an offer. If the decision fails, closes the details of
 * the offer, which are out of date.
 */
export const offerDecision = <Offer extends SeenBooking>(steps: (offer: Offer) => Saga) =>
  withListReload(
    ['BOOKING_GET_POTENTIAL_BOOKING', 'BOOKING_GET_MY_BOOKING'],
    function* ({ payload: offer }: { payload: Offer }) {
      try {
        yield* withSpinner('BOOKING_SET_IS_POTENTIAL_LOADING', steps(offer));
      } catch (failure) {
        yield put({ type: 'BOOKING_SET_MESSAGE', message: parsedError(failure).message });
        closeDetails(offer);
        throw failure;
      }
    },
  );
