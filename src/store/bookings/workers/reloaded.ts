import type { Id } from '@/core/http/endpoints';
import { fetchOwn, settled } from '../../kit';
import type { Booking } from '../records';
import { BookingApi } from '../services';

/** A booking as it is after a change. What was saved stays a success when it can't be read again. */
export function* reloaded(id: Id): Generator<any, Booking | undefined, any> {
  const found = yield* fetchOwn(settled(BookingApi.getBookingById), id);
  return found.ok ? found.answer : undefined;
}
