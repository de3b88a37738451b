// Opens the store before anything is sent to it.
import '@/store/startupStore';
import { useEffect, useState } from 'react';
import { Dimensions, Platform, StatusBar } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { PopupMenuProvider } from '@/components/overlays/PopupMenu';
import { WindowInsets } from '@/components/overlays/WindowInsets';
import {
  checkStoredSession,
  restoreDeviceSettings,
  storedSession,
} from '@/screens/session/storedSession';
import { store } from '@/store/startupStore';
import { loadFonts } from './fonts';
import { loadMain, lazyPart, whenMainLoaded } from './lazyPart';
import { reportCrashes } from './reportCrashes';
import { Router } from './router';

reportCrashes();
whenMainLoaded(({ startUp }) => startUp.prepareServices());
const session = checkStoredSession().then(() => storedSession.isExpected() && loadMain());
const preparations = Promise.allSettled([loadFonts(), session, restoreDeviceSettings()]);

/** Nothing speaks in toasts before the workers have come. */
const ToastHost = lazyPart('ToastHost', null);

// A page measures itself only when it is drawn, and would draw nothing until then.
const metrics = initialWindowMetrics ?? {
  frame: { x: 0, y: 0, ...Dimensions.get('window') },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

export function App() {
  // A browser draws in a stand-in font until the right one is there; a phone has it at once.
  const [isDrawn, setDrawn] = useState(Platform.OS === 'web');
  useEffect(() => {
    void preparations.then(() => setDrawn(true));
  }, []);
  useEffect(() => {
    if (isDrawn) return whenMainLoaded(({ startUp }) => startUp.startApp());
  }, [isDrawn]);

  if (!isDrawn) return null;
  return (
    <SafeAreaProvider initialMetrics={metrics}>
      {/* Time and battery stand on the edition's colour nearly everywhere. */}
      <StatusBar barStyle="light-content" />
      <Provider store={store}>
        <WindowInsets>
          <PopupMenuProvider>
            <Router />
            <ToastHost />
          </PopupMenuProvider>
        </WindowInsets>
      </Provider>
    </SafeAreaProvider>
  );
}
