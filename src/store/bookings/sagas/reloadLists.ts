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
 * Runs steps that check or change a booking. If they fail, reloads these lists: the booking may have
 * changed meanwhile, or the change was saved and only its response was lost.
 */
export function* reloadOnFailure<Result>(
  lists: readonly LoadAction[],
  steps: Saga<Result>,
): Saga<Result> {
  try {
    return yield* steps;
  } catch (failure) {
    yield* reloadLists(lists);
    throw failure;
  }
}

/** Runs a saga that changes a booking, then reloads these lists, also after a failure. */
export const withListReload = <Sent>(lists: readonly LoadAction[], saga: (action: Sent) => Saga) =>
  function* (action: Sent) {
    yield* reloadOnFailure(lists, saga(action));
    yield* reloadLists(lists);
  };
