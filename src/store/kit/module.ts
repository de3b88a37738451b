import type { ActionCreatorsMapObject } from 'redux';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';

export type Watcher = {
  type: ActionType;
  mode: 'latest' | 'every';
  isOnce?: boolean;
  worker: Worker;
};
export type Worker = (action: any) => Generator<any, void, any>;

export type Mutations<State> = {
  [Type in ActionType]?: (state: State, action: Action<Type>) => void;
};

/** What screens see of a module: all but its workers. */
export type ModuleFace<
  Name extends string = string,
  State extends object = any,
  Actions extends ActionCreatorsMapObject<Action> = ActionCreatorsMapObject<Action>,
> = {
  name: Name;
  state: State;
  actions: Actions;
  mutations: Mutations<State>;
};

export type StoreModule<
  Name extends string = string,
  State extends object = any,
  Actions extends ActionCreatorsMapObject<Action> = ActionCreatorsMapObject<Action>,
> = ModuleFace<Name, State, Actions> & { sagas: Watcher[] };

/** Ties a module's pieces together, so that mutations know the state that they change. */
export const defineModule = <
  const Name extends string,
  State extends object,
  Actions extends ActionCreatorsMapObject<Action>,
>(
  module: StoreModule<Name, State, Actions>,
) => module;

/** The same for a module that the first screen shows, and whose workers stand apart from it. */
export const defineFace = <
  const Name extends string,
  State extends object,
  Actions extends ActionCreatorsMapObject<Action>,
>(
  face: ModuleFace<Name, State, Actions>,
) => face;

export type StateOf<Modules extends readonly ModuleFace[]> = {
  [Module in Modules[number] as Module['name']]: Module['state'];
};
