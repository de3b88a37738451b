import type { Action } from '@/core/appStore';
import { put, type Saga } from '../../kit';

type LoadAction =
  | 'BOOKING_GET_MY_BOOKING'
  | 'BOOKING_GET_POTENTIAL_BOOKING'
  | 'BOOKING_GET_PLANNED_BOOKINGS'
  | 'BOOKING_GET_BOOKING_HISTORY'
  | 'BOOKING_GET_NEED_FEEDBACK'
  | 'BOOKING_GET_BOOKINGS_TO_REPORT'
  | 'CALENDAR_SET_HISTORIC_TO_CALENDAR';

export const historyLoadActions: readonly LoadAction[] = [
  'BOOKING_GET_NEED_FEEDBACK',
  'BOOKING_GET_BOOKING_HISTORY',
  'BOOKING_GET_BOOKINGS_TO_REPORT',
];

/** Actions that load all lists that change when a booking ends. */
export const sessionEndLoadActions: readonly LoadAction[] = [
  'BOOKING_GET_MY_BOOKING',
  ...historyLoadActions,
  'CALENDAR_SET_HISTORIC_TO_CALENDAR',
];

/** Starts reloading lists, without waiting for them. */
export function* reloadLists(lists: readonly LoadAction[]) {
  for (const type of lists) yield put({ type } as Action<LoadAction>);
}

/**
 * Runs a saga that changes a booking, then reloads these lists. Also after a failure: if only the
 * response was lost, the change was saved, and the lists are out of date.
 */
export const withListReload = <Sent>(lists: readonly LoadAction[], saga: (action: Sent) => Saga) =>
  function* (action: Sent) {
    try {
      yield* saga(action);
    } catch (failure) {
      yield* reloadLists(lists);
      throw failure;
    }
    yield* reloadLists(lists);
  };
