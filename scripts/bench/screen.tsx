/*
 * Wraps a screen in the providers for safe areas, the store and popup menus, and registers it as
 * the page's root, so that it renders outside the app.
 */
import { registerRootComponent } from 'expo';
import type { ReactElement } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { PopupMenuProvider } from '@/components';
import { store } from '@/store';

export const drawScreen = (screen: ReactElement) =>
  registerRootComponent(() => (
    <SafeAreaProvider>
      <Provider store={store}>
        <PopupMenuProvider>{screen}</PopupMenuProvider>
      </Provider>
    </SafeAreaProvider>
  ));
