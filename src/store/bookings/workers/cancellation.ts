import { select } from 'redux-saga/effects';
import { cancelledStatuses } from '@/core/constants';
import { fetchOwn, put } from '../../kit';
import type { Cancellation } from '../forms';
import { BookingApi } from '../services';
import { leaveCalendars } from './leaveCalendars';
import { reloaded } from './reloaded';

const { cancel, widthraw } = BookingApi;

function* isCancelled({ id }: Cancellation): Generator<any, boolean, any> {
  const booking = yield* reloaded(id);
  return !!booking && cancelledStatuses.includes(booking.status_id);
}

function* send(booking: Cancellation): Generator<any, void, any> {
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
  if (!(yield* isCancelled(booking))) yield* send(booking);
  yield* leaveCalendars(booking);
  yield put({ type: 'UPDATE_CALENDER_EVENTS', payload: booking });
}
