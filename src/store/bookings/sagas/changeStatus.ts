import type { Id } from '@/core/http/endpoints';
import { parsedError, userError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import type { SeenBooking } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { keyForAccount, put, sendOrVerify, withSpinner, type Saga } from '../../kit';
import { closeDetails, fetchBooking, isInFront } from './details';
import { withListReload } from './reloadLists';

/** Changes that the user has already seen in a message. Each change stops an action only once. */
const shownChanges = new Set<string>();

/**
 * Compares a booking as the user saw it with its current state. If it has changed, throws an error
 * that describes the changes. Repeating the action accepts them, even from a list that still shows
 * the old state. Returns true if `isDone` says that there is nothing left to send.
 */
export function* ensureUnchanged(
  seen: SeenBooking,
  describeChange: (current: Booking) => string,
  isDone: (current: Booking) => boolean = () => false,
): Saga<boolean> {
  const { id, due, updated_at } = seen;
  const current = yield* fetchBooking(id);
  if (isDone(current)) return true;

  const what = describeChange(current);
  const key = keyForAccount([id, due, updated_at, what]);
  if (!what || shownChanges.has(key)) return false;
  shownChanges.add(key);
  if (isInFront(current)) Router.refresh({ booking: current });
  throw userError(get('CHANGED_MEANWHILE', { what }));
}

/**
 * For `ensureUnchanged`: compares the text that `describe` makes of a booking, such as its price.
 */
export const changeIn =
  (seen: Booking, describe: (booking: Booking) => string) => (current: Booking) => {
    const before = describe(seen);
    const now = describe(current);
    return before && now !== before ? now : '';
  };

/**
 * Sends a change of a booking's status. If the response is lost or is an error, the booking itself
 * shows whether the change took effect. For `repeatKey` see `sendOrVerify`.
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
