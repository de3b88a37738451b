import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { busy, fetchOwn, settled } from '../../kit';
import { BookingApi } from '../services';

function* reportAndReload(id: Id, report: Generator<any, void, any>) {
  yield* report;
  // The report is saved, whatever becomes of this.
  const found = yield* fetchOwn(settled(BookingApi.getBookingById), id);
  return () => {
    if (found.ok && Router.params()?.booking?.id === found.answer.id)
      Router.refresh({ booking: found.answer });
  };
}

/** Reports on a booking; gives the function that shows it as it has become, where it is in front. */
export const reportOn = (
  id: Id,
  report: Generator<any, void, any>,
): Generator<any, () => void, any> => busy('BOOKING_SET_LOADING', reportAndReload(id, report));
