import {
  combineReducers,
  configureStore,
  createAction,
  createReducer,
  type Middleware,
  type Reducer,
} from '@reduxjs/toolkit';
import type { Store } from 'redux';
import type { Action } from '@/core/appStore';
import type { ModuleFace } from './module';

const reducerOf = (module: ModuleFace): Reducer =>
  createReducer(module.state, (builder) => {
    for (const [type, mutate] of Object.entries(module.mutations))
      builder.addCase(createAction<any>(type), (state, action) => {
        // A mutation changes its draft; what it happens to return is no new state.
        mutate!(state, action as never);
      });
  });

const reducersOf = (modules: readonly ModuleFace[]) =>
  Object.fromEntries(modules.map((module) => [module.name, reducerOf(module)]));

/** A store without workers yet. What is sent before they join waits for them. */
export function openStore<State>(first: readonly ModuleFace[]) {
  const waiting: Action[] = [];
  const wait = (action: Action): void => void waiting.push(action);
  let tellWorkers = wait;
  const toWorkers: Middleware = () => (next) => (action) => {
    const result = next(action);
    tellWorkers(action as Action);
    return result;
  };

  const reducers = reducersOf(first);
  const store = configureStore({
    reducer: reducers,
    // Actions carry callbacks and files, and lists are large: no checks on every dispatch.
    middleware: (defaults) =>
      defaults({ thunk: false, serializableCheck: false, immutableCheck: false }).concat(toWorkers),
    devTools: false,
  });

  /** Lets the other modules and all workers in; they find everything as if they had been there. */
  const join = (others: readonly ModuleFace[], tell: typeof tellWorkers) => {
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
