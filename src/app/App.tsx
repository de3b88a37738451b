import { useEffect, useState } from 'react';
import { Platform } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { PopupMenuProvider, ToastHost } from '@/components';
import { store } from '@/store';
import { loadFonts } from './fonts';
import { Router } from './router';
import { prepareServices, startApp } from './startUp';

prepareServices();
const fonts = loadFonts();

export function App() {
  // A browser draws in a stand-in font until the right one is there; a phone has it at once.
  const [isDrawn, setDrawn] = useState(Platform.OS === 'web');
  useEffect(() => {
    fonts.catch(() => {}).finally(() => setDrawn(true));
  }, []);
  useEffect(() => {
    if (isDrawn) return startApp();
  }, [isDrawn]);

  if (!isDrawn) return null;
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <SafeAreaProvider>
        <Provider store={store}>
          <PopupMenuProvider>
            <Router />
            <ToastHost />
          </PopupMenuProvider>
        </Provider>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}
