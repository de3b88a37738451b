/*
 * Starts the showcase with settings from the URL. They are dispatched to the store before the page
 * is registered, so the first render already sees them.
 */
import { registerRootComponent } from 'expo';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { loadFonts } from '@/app/fonts';
import { Config } from '@/core/config';
import { fetchTexts } from '@/i18n/tables';
import { store } from '@/store';
import { Showcase } from '.';
import { PopupMenuProvider } from '../overlays/PopupMenu';

const params = new URLSearchParams(location.search);
if (params.has('text'))
  store.dispatch({ type: 'APP_SET_FONT_CLASS', payload: Number(params.get('text')) });
if (params.has('language'))
  store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: params.get('language') });
const { CUSTOMER_ROLE_ID, TRANSLATOR_ROLE_ID } = Config;
/**
 * Any value but `customer`, or none, gives the translator role.
 */
const role = params.get('role') === 'customer' ? CUSTOMER_ROLE_ID : TRANSLATOR_ROLE_ID;
store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(role) });

/** The showcase as a separate web app, which scripts/showcase.mjs starts. */
const Page = () => (
  <SafeAreaProvider>
    <Provider store={store}>
      <PopupMenuProvider>
        <Showcase />
      </PopupMenuProvider>
    </Provider>
  </SafeAreaProvider>
);

void loadFonts();
/**
 * The URL's language wins over the one in the store.
 */
const language = params.get('language') ?? store.getState().user.language;
// Rendering waits for the texts but not for the fonts. `Promise.resolve` accepts a plain result as
// well as a promise.
void Promise.resolve(fetchTexts(language)).then(() => registerRootComponent(Page));
