import type { TakeableChannel } from 'redux-saga';
// oxlint-disable-next-line no-restricted-imports
import * as effects from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';

// As redux-saga's own, but a misspelt action doesn't compile.
export const put = effects.put as <Type extends ActionType>(
  action: Action<Type>,
) => effects.PutEffect<Action<Type>>;
export const take = effects.take as {
  (types: ActionType | ActionType[]): effects.TakeEffect;
  <Event>(channel: TakeableChannel<Event>): effects.ChannelTakeEffect<Event>;
};

/**
 * What the device keeps. `yield call` gives it untyped, and a look-up that failed, which answers with
 * an error, would pass for a record or for none.
 */
export function* reading<Args extends unknown[], Found>(
  lookup: (...args: Args) => Promise<Found>,
  ...args: Args
): Generator<any, Found, any> {
  return yield effects.call(lookup, ...args);
}
