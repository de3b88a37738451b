import {
  combineReducers,
  configureStore,
  createAction,
  createReducer,
  type Middleware,
  type Reducer,
} from '@reduxjs/toolkit';
import type { ActionCreatorsMapObject, Store } from 'redux';
import type { ActionType } from '@/core/actionTypes';
import type { Action, ActionFields } from '@/core/appStore';

// The first screen fetches this file: workers, and all that they need, stand in the others.

export type Mutations<State> = {
  [Type in ActionType]?: (state: State, action: Action<Type>) => void;
};

type Kept<State> = 'all' | readonly (keyof State)[];

/** What screens see of a module: all but its workers. */
export type ModuleSlice<
  Name extends string = string,
  State extends object = any,
  Actions extends ActionCreatorsMapObject<Action> = ActionCreatorsMapObject<Action>,
> = {
  name: Name;
  state: State;
  actions: Actions;
  mutations: Mutations<State>;
  /** What stays for whoever uses the device next. All else belongs to an account, and goes with it. */
  keepOnSignOut?: Kept<State>;
  /** What stays when the account turns to another tenant, where that is more. All else is the tenant's. */
  keepOnTenantChange?: Kept<State>;
};

export type Worker = (action: any) => Generator<any, void, any>;

export type Watcher = {
  type: ActionType;
  mode: 'latest' | 'every';
  isOnce?: boolean;
  worker: Worker;
};

export type StoreModule<
  Name extends string = string,
  State extends object = any,
  Actions extends ActionCreatorsMapObject<Action> = ActionCreatorsMapObject<Action>,
> = ModuleSlice<Name, State, Actions> & { sagas: Watcher[] };

/** Ties a module's pieces together, so that mutations know the state that they change. */
export const defineModule = <
  const Name extends string,
  State extends object,
  Actions extends ActionCreatorsMapObject<Action>,
>(
  module: StoreModule<Name, State, Actions>,
) => module;

/** The same for a module that the first screen shows, and whose workers stand apart from it. */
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

/** An action creator without arguments. */
export const plainAction = (type: ActionType) => (): Action => ({ type });

type PayloadOf<Sent> = Sent extends { payload?: any } ? Sent['payload'] : never;

/** What may be undefined may be left out. */
type Payload<Type extends keyof ActionFields> =
  | PayloadOf<ActionFields[Type]>
  | (undefined extends PayloadOf<ActionFields[Type]> ? void : never);

/** An action creator whose one argument is the payload, as the action's fields name it. */
export const payloadAction =
  <Type extends keyof ActionFields>(type: Type) =>
  (payload: Payload<Type>) =>
    ({ type, payload }) as unknown as Action<Type>;

/** A mutation that puts the payload, or another of the action's fields, into a field of the state. */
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
    LOAD_FAILED: { payload: ActionType; isRefused?: boolean };
    LOAD_SUCCEEDED: { payload: ActionType };
  }
}

type Loads = {
  /** How often any has failed; it tells one failure from the next. */
  count: number;
  /** The number of its last failure, for each that hasn't succeeded since. */
  failed: { [Type in ActionType]?: number };
};

/** What came of each load, as its worker ended. Every store has it. It goes on counting for all. */
const loads = defineSlice({
  name: 'loads',
  state: { count: 0, failed: {} } as Loads,
  actions: {},
  mutations: {
    LOAD_FAILED: (state, { payload }) => void (state.failed[payload] = ++state.count),
    LOAD_SUCCEEDED: (state, { payload }) => void delete state.failed[payload],
  },
  keepOnSignOut: ['count'],
});

/** A mutation that puts all fields but these back to how they were at the start. */
export const resetState =
  <State extends object>(initial: State, kept: Kept<State> = []) =>
  (state: State) => {
    if (kept === 'all') return;
    // Some fields have no value at the start.
    for (const field of Object.keys({ ...state, ...initial }) as (keyof State)[])
      if (!kept.includes(field)) state[field] = initial[field];
  };

const leaving = ({
  state,
  keepOnSignOut,
  keepOnTenantChange = keepOnSignOut,
}: ModuleSlice): Mutations<any> => ({
  USER_LOGOUT: resetState(state, keepOnSignOut),
  BOOKING_RESET: resetState(state, keepOnTenantChange),
});

const reducerOf = (module: ModuleSlice): Reducer =>
  createReducer(module.state, (builder) => {
    for (const [type, mutate] of Object.entries({ ...leaving(module), ...module.mutations }))
      builder.addCase(createAction<any>(type), (state, action) => {
        // A mutation changes its draft; what it happens to return is no new state.
        mutate!(state, action as never);
      });
  });

const reducersOf = (modules: readonly ModuleSlice[]) =>
  Object.fromEntries(modules.map((module) => [module.name, reducerOf(module)]));

/**
 * A store without workers yet. What is sent before they join waits for them. `before` gives what has to
 * come before an action counts; a later one of its type then takes its place.
 */
export function openStore<State>(
  first: readonly ModuleSlice[],
  before: (action: Action) => Promise<unknown> | undefined = () => undefined,
) {
  const waiting: Action[] = [];
  const wait = (action: Action): void => void waiting.push(action);
  let tellWorkers = wait;
  const latest = new Map<ActionType, unknown>();
  const toWorkers: Middleware = () => (next) => (action) => {
    const { type } = action as Action;
    const coming = before(action as Action);
    latest.set(type, action);
    const pass = () => {
      const result = next(action);
      tellWorkers(action as Action);
      return result;
    };
    if (!coming) return pass();
    void coming.then(() => latest.get(type) === action && pass());
    return action;
  };

  const reducers = reducersOf([loads, ...first]);
  const store = configureStore({
    reducer: reducers,
    // Actions carry callbacks and files, and lists are large: no checks on every dispatch.
    middleware: (defaults) =>
      defaults({ thunk: false, serializableCheck: false, immutableCheck: false }).concat(toWorkers),
    devTools: false,
  });

  /** Lets the other modules and all workers in; they find everything as if they had been there. */
  const join = (others: readonly ModuleSlice[], tell: typeof tellWorkers) => {
    for (const [name, reduce] of Object.entries(reducersOf(others))) {
      const missed = waiting.reduce(reduce, undefined);
      reducers[name] = (state = missed, action) => reduce(state, action);
    }
    if (others.length) store.replaceReducer(combineReducers(reducers));
    tellWorkers = tell;
    for (const action of waiting.splice(0)) tell(action);
  };

  return {
    store: store as unknown as Store<State, Action>,
    join,
    /** Whether the workers are still on their way. */
    isWaiting: () => tellWorkers === wait,
  };
}
