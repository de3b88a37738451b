import {
  combineReducers,
  configureStore,
  createAction,
  createReducer,
  Tuple,
  type Middleware,
  type Reducer,
} from '@reduxjs/toolkit';
import type { ActionCreatorsMapObject, Store } from 'redux';
import type { ActionType } from '@/core/actionTypes';
import type { Action, ActionFields } from '@/core/appStore';
import type { Saga } from './effects';

// This file is in the first chunk of the web app. Keep sagas, and what they import, out of it.

export type Reducers<State> = {
  [Type in ActionType]?: (state: State, action: Action<Type>) => void;
};

type KeptFields<State> = 'all' | readonly (keyof State)[];

export type ModuleSlice<
  Name extends string = string,
  State extends object = any,
  Actions extends ActionCreatorsMapObject<Action> = ActionCreatorsMapObject<Action>,
> = {
  name: Name;
  state: State;
  actions: Actions;
  reducers: Reducers<State>;
  /** Fields that belong to the device. Signing out resets all others. */
  keepOnSignOut?: KeptFields<State>;
  /** Fields that stay when the user changes to another tenant. The default is `keepOnSignOut`. */
  keepOnTenantChange?: KeptFields<State>;
};

export type ActionSaga = (action: any) => Saga;

export type Watcher = {
  type: ActionType;
  saga: ActionSaga;
  /** A second action doesn't cancel the saga of the first one: both run. */
  isParallel: boolean;
  /** Ignores an action that repeats one whose saga is still running, such as a double tap. */
  isRepeatIgnored?: boolean;
};

export type StoreModule<
  Name extends string = string,
  State extends object = any,
  Actions extends ActionCreatorsMapObject<Action> = ActionCreatorsMapObject<Action>,
> = ModuleSlice<Name, State, Actions> & { sagas: Watcher[] };

export const defineModule = <
  const Name extends string,
  State extends object,
  Actions extends ActionCreatorsMapObject<Action>,
>(
  module: StoreModule<Name, State, Actions>,
) => module;

export const defineSlice = <
  const Name extends string,
  State extends object,
  Actions extends ActionCreatorsMapObject<Action>,
>(
  slice: ModuleSlice<Name, State, Actions>,
) => slice;

export type StateOf<Modules extends readonly ModuleSlice[]> = {
  [Module in Modules[number] | typeof loads as Module['name']]: Module['state'];
};

export const plainAction = (type: ActionType) => (): Action => ({ type });

type PayloadOf<Sent> = Sent extends { payload?: any } ? Sent['payload'] : never;

/** A payload that may be undefined can be omitted. */
type Payload<Type extends keyof ActionFields> =
  | PayloadOf<ActionFields[Type]>
  | (undefined extends PayloadOf<ActionFields[Type]> ? void : never);

export const payloadAction =
  <Type extends keyof ActionFields>(type: Type) =>
  (payload: Payload<Type>, formId?: string) =>
    ({ type, payload, ...(formId && { formId }) }) as unknown as Action<Type>;

/** A reducer that copies the payload, or another field of the action, into a field of the state. */
export const set =
  <State extends object, Field extends keyof State, Name extends string = 'payload'>(
    field: Field,
    name = 'payload' as Name,
  ) =>
  (state: State, action: { [field in NoInfer<Name>]?: State[Field] }) =>
    void Object.assign(state, { [field]: action[name] });

declare module '@/core/appStore' {
  interface RootState {
    loads: Loads;
  }
  interface ActionFields {
    LOAD_FAILED: { payload: ActionType; isRejected?: boolean };
    LOAD_SUCCEEDED: { payload: ActionType };
  }
}

type Loads = {
  /** The number of loads that have failed so far. */
  count: number;
  /**
   * The loads whose last attempt has failed, each with the value of `count` at that time: a higher
   * value means that the load has failed again.
   */
  failed: { [Type in ActionType]?: number };
};

/** Failed loads, for `useLoadFailure`. Every store has this module. */
const loads = defineSlice({
  name: 'loads',
  state: { count: 0, failed: {} } as Loads,
  actions: {},
  reducers: {
    LOAD_FAILED: (state, { payload }) => void (state.failed[payload] = ++state.count),
    LOAD_SUCCEEDED: (state, { payload }) => void delete state.failed[payload],
  },
  keepOnSignOut: ['count'],
});

export const resetState =
  <State extends object>(initial: State, kept: KeptFields<State> = []) =>
  (state: State) => {
    if (kept === 'all') return;
    // Also reset optional fields, which can be missing in the initial state.
    for (const field of Object.keys({ ...state, ...initial }) as (keyof State)[])
      if (!kept.includes(field)) state[field] = initial[field];
  };

const resetReducers = ({
  state,
  keepOnSignOut,
  keepOnTenantChange = keepOnSignOut,
}: ModuleSlice): Reducers<any> => ({
  USER_LOGOUT: resetState(state, keepOnSignOut),
  BOOKING_RESET: resetState(state, keepOnTenantChange),
});

const reducerOf = (module: ModuleSlice): Reducer =>
  createReducer(module.state, (builder) => {
    for (const [type, reduce] of Object.entries({ ...resetReducers(module), ...module.reducers }))
      builder.addCase(createAction<any>(type), (state, action) => {
        // Don't return the reducer's result: Immer would take it for the new state.
        reduce!(state, action as never);
      });
  });

const reducersOf = (modules: readonly ModuleSlice[]) =>
  Object.fromEntries(modules.map((module) => [module.name, reducerOf(module)]));

/**
 * Creates a store with the modules of the first screen. `join` adds the other modules and the sagas
 * later, and replays the actions that were dispatched before.
 */
export function createLazyStore<State>(
  firstModules: readonly ModuleSlice[],
  ...middleware: Middleware[]
) {
  const queue: Action[] = [];
  const enqueue = (action: Action): void => void queue.push(action);
  let passToSagas = enqueue;
  const toSagas: Middleware = () => (next) => (action) => {
    const result = next(action);
    passToSagas(action as Action);
    return result;
  };

  const reducers = reducersOf([loads, ...firstModules]);
  const store = configureStore({
    reducer: reducers,
    // Leave out Redux Toolkit's default checks: they warn about callbacks and files in actions, and
    // are slow for large lists.
    middleware: () => new Tuple(...middleware, toSagas),
    devTools: false,
  });

  const join = (otherModules: readonly ModuleSlice[], pass: typeof passToSagas) => {
    for (const [name, reduce] of Object.entries(reducersOf(otherModules))) {
      const initial = queue.reduce(reduce, undefined);
      reducers[name] = (state = initial, action) => reduce(state, action);
    }
    if (otherModules.length) store.replaceReducer(combineReducers(reducers));
    passToSagas = pass;
    for (const action of queue.splice(0)) pass(action);
  };

  return {
    store: store as unknown as Store<State, Action>,
    join,
    /** True until `join` has added the sagas. */
    isWaiting: () => passToSagas === enqueue,
  };
}
