/*
 * Builds a store from the given modules plus a recorder module, and plugs it in as the app's
 * store. The recorder's reducers append actions to `dispatched`, which `types` and `waitForAction`
 * read.
 */
import { ActionTypes, type ActionType } from '@/core/actionTypes';
import { plugInStore, type Action } from '@/core/appStore';
import { createAppStore, defineModule, type Reducers, type StoreModule } from '../kit';
import { waitFor } from './until';

/** Opens a store with these modules, and records every dispatched action. */
export const openStore = <const Modules extends readonly StoreModule[]>(...modules: Modules) => {
  const dispatched: Action[] = [];
  const record = (_state: object, action: Action) => void dispatched.push(action);
  const recorder = defineModule({
    name: 'recorder',
    state: {},
    actions: {},
    reducers: Object.fromEntries(
      Object.keys(ActionTypes).map((type) => [type, record]),
    ) as Reducers<object>,
    sagas: [],
  });
  const store = createAppStore([...modules, recorder]);
  plugInStore(store as never);
  const types = () => dispatched.map(({ type }) => type);
  // Looks through everything recorded so far, so an action dispatched before the call counts too.
  // Passing itself as the caller makes a timeout's stack start in the test.
  const waitForAction = (awaited: ActionType): Promise<boolean> =>
    waitFor(() => types().includes(awaited), awaited, waitForAction);
  return { ...store, dispatched, types, waitForAction };
};
