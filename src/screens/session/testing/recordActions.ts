import { act } from '@testing-library/react-native';
import type { Action } from '@/core/appStore';
import { store } from '@/store';

export const dispatch = store.dispatch;

/**
 * Records the actions that screens dispatch, without running them. Only actions that begin with
 * "USER_SET" also change the store.
 */
export const recordActions = () => {
  const actions: Action[] = [];
  beforeEach(async () => {
    // Use fake timers: screens request urgent news after a second, when the test may be over.
    jest.useFakeTimers();
    actions.length = 0;
    jest.spyOn(store, 'dispatch').mockImplementation(((action: Action) => {
      actions.push(action);
      return action.type.startsWith('USER_SET') ? dispatch(action) : action;
    }) as never);
    await act(() => {
      dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
      dispatch({ type: 'USER_SET_ALL_USERS', payload: [] });
    });
  });
  afterEach(() => {
    jest.restoreAllMocks();
    jest.useRealTimers();
  });
  return actions;
};
