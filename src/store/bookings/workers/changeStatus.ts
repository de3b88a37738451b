import type { Id } from '@/core/http/endpoints';
import { userError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import type { SeenBooking } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { keyOf, sendOrVerify } from '../../kit';
import { fetchBooking, isInFront } from './details';

/** The changes that users were already shown, so that each one stops them only once. */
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
): Generator<any, boolean, any> {
  const { id, due, updated_at } = seen;
  const current = yield* fetchBooking(id);
  if (isDone(current)) return true;

  const what = describeChange(current);
  const key = keyOf([id, due, updated_at, what]);
  if (!what || shownChanges.has(key)) return false;
  shownChanges.add(key);
  if (isInFront(current)) Router.refresh({ booking: current });
  throw userError(get('CHANGED_MEANWHILE', { what }));
}

/** For `ensureUnchanged`: compares the text that `describe` makes of a booking, such as its price. */
export const changeIn =
  (seen: Booking, describe: (booking: Booking) => string) => (current: Booking) => {
    const before = describe(seen);
    const now = describe(current);
    return before && now !== before ? now : '';
  };

/**
 * Sends a change of a booking's status. If the response is lost or is an error, the booking itself shows
 * whether the change took effect. For `repeatKey` see `sendOrVerify`.
 */
export const changeStatus = <Response>(
  id: Id,
  send: () => Promise<Response>,
  isDone: (current: Booking) => boolean | Promise<boolean>,
  repeatKey?: readonly unknown[],
): Generator<any, Response | Booking, any> =>
  sendOrVerify<Response | Booking>(
    send,
    async () => {
      const current = await BookingApi.getBookingById(id);
      return (await isDone(current)) && current;
    },
    repeatKey,
  );
