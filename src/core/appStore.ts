import type { RootState } from '@/store';
import type { ActionType } from './actionTypes';

/**
 * What each action carries, named once: a store module adds its own actions here, and its creators,
 * workers, mutations and `put` take their fields from it. One that isn't named carries nothing.
 */
export interface ActionFields {}

export type Action<Type extends ActionType = ActionType> = { type: Type } & ([Type] extends [
  keyof ActionFields,
]
  ? ActionFields[Type]
  : ActionType extends Type
    ? { [field: string]: any }
    : unknown);

type Store = {
  getState(): RootState;
  dispatch<Type extends ActionType>(action: Action<Type>): unknown;
};

let store: Store | undefined;

/** The real store plugs itself in when it is created, so that nothing down here imports a module. */
export const plugInStore = (real: Store) => {
  store = real;
};

const plugged = () => {
  if (!store) throw new Error('The store is used before it was created');
  return store;
};

/** The one store of the app, for code that is no bound screen. */
export const AppStore: Store = {
  getState: () => plugged().getState(),
  dispatch: (action) => plugged().dispatch(action),
};
