import { render as renderBare } from '@testing-library/react-native';
import type { ReactElement, ReactNode } from 'react';
import { Provider } from 'react-redux';
import { store } from '@/store';

const WithStore = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>{children}</Provider>
);

/** Renders a component of the kit on the app's own store. */
export const render = (element: ReactElement) => renderBare(element, { wrapper: WithStore });
