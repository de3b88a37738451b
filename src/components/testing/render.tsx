import { render as renderBare } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { Provider, type ProviderProps } from 'react-redux';
import type { Action } from '@/core/appStore';
import { store as appStore } from '@/store';
import { discardAllDrafts } from '../forms/drafts';

afterEach(discardAllDrafts);

type Store = Pick<ProviderProps['store'], 'getState'>;

/**
 * Renders a component with the app's store. Pass the store of `setUpSession` to use the test's
 * server.
 */
export const render = (element: ReactElement, store: Store = appStore) =>
  renderBare(element, {
    wrapper: ({ children }) => (
      <Provider store={store as ProviderProps['store']}>{children}</Provider>
    ),
  });

export const dispatchedTypes = ({ mock }: { mock: { calls: unknown[][] } }) =>
  mock.calls.map(([action]) => (action as Action).type);
