import { AppStore } from '@/core/appStore';
import { fetchOwn, found } from '../../kit';
import type { Acceptance } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { reloaded } from './reloaded';

const isMine = ({ assigned_translator: assigned }: Booking) =>
  !!assigned && assigned.translator_id === AppStore.getState().user.userDetails?.id;

/**
 * Accepts a booking and gives it as it then is. After a failure the booking itself is asked: the
 * answer may have been lost, now or at an earlier try that leaves "already taken" for this one.
 */
export function* accept(acceptance: Acceptance): Generator<any, Booking, any> {
  try {
    return found((yield* fetchOwn(BookingApi.accept, acceptance))?.booking);
  } catch (failure) {
    const booking = yield* reloaded(acceptance.id);
    if (booking && isMine(booking)) return booking;
    throw failure;
  }
}
