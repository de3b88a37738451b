import type { RootState } from '@/store';
import type { ActionType } from './actionTypes';

export type Action = { type: ActionType; [field: string]: any };

type Store = {
  getState(): RootState;
  dispatch(action: Action): unknown;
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
