// Import this first: it creates the store, which other modules use when they are loaded.
import '@/store/startupStore';
import { useEffect, useState } from 'react';
import { Dimensions, Platform, StatusBar } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { PopupMenuProvider } from '@/components/overlays/PopupMenu';
import { WindowInsets } from '@/components/overlays/WindowInsets';
import { restoreDeviceSettings } from '@/screens/session/deviceSettings';
import { checkStoredSession, storedSession } from '@/screens/session/storedSession';
import { store } from '@/store/startupStore';
import { loadFonts } from './fonts';
import { loadMain, lazyPart, whenMainLoaded } from './lazyPart';
import { reportCrashes } from './reportCrashes';
import { AppScenes } from './router/AppScenes';

reportCrashes();
whenMainLoaded(({ startUp }) => startUp.prepareServices());
const session = checkStoredSession().then(() => storedSession.isExpected() && loadMain());
const preparations = Promise.allSettled([loadFonts(), session, restoreDeviceSettings()]);

/**
 * Toasts are lazy-loaded with the main screens: nearly all code that shows them is in that chunk.
 */
const ToastHost = lazyPart('ToastHost', null);

// Pass the window size as initial metrics. Without them, the first render shows nothing on the web,
// where the size is only measured afterwards.
const metrics = initialWindowMetrics ?? {
  frame: { x: 0, y: 0, ...Dimensions.get('window') },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

export function App() {
  // Native apps wait for the fonts. Browsers show a fallback font until they have loaded.
  const [isReady, setReady] = useState(Platform.OS === 'web');
  useEffect(() => {
    void preparations.then(() => setReady(true));
  }, []);
  useEffect(() => {
    if (isReady) return whenMainLoaded(({ startUp }) => startUp.startApp());
  }, [isReady]);

  if (!isReady) return null;
  return (
    <SafeAreaProvider initialMetrics={metrics}>
      {/* Use light text, as the status bar has the brand's colour on nearly all screens. */}
      <StatusBar barStyle="light-content" />
      <Provider store={store}>
        <WindowInsets>
          <PopupMenuProvider>
            <AppScenes />
            <ToastHost />
          </PopupMenuProvider>
        </WindowInsets>
      </Provider>
    </SafeAreaProvider>
  );
}
