import type { Action } from '@/core/appStore';
import { put } from '../../kit';

type Lists =
  | 'BOOKING_GET_MY_BOOKING'
  | 'BOOKING_GET_POTENTIAL_BOOKING'
  | 'BOOKING_GET_PLANNED_BOOKINGS'
  | 'BOOKING_GET_BOOKING_HISTORY';

/**
 * A worker that changes a booking, and then shows what became of it, also when it failed: where only
 * the answer was lost the change stands, and a list that still offers it would have it refused for good.
 */
export const reloading =
  (...lists: Lists[]) =>
  <Sent>(worker: (action: Sent) => Generator<any, void, any>) =>
    function* (action: Sent): Generator<any, void, any> {
      const reload = function* () {
        for (const type of lists) yield put({ type } as Action<Lists>);
      };
      try {
        yield* worker(action);
      } catch (failure) {
        yield* reload();
        throw failure;
      }
      yield* reload();
    };
