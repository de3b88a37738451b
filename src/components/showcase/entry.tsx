import { registerRootComponent } from 'expo';
import { useFonts } from 'expo-font';
import { Provider } from 'react-redux';
import { Config } from '@/core/config';
import { fetchTexts } from '@/i18n/tables';
import { store } from '@/store';
import { Showcase } from '.';
import { fonts } from '../basics/fonts';
import { PopupMenuProvider } from '../overlays/PopupMenu';

const asked = new URLSearchParams(location.search);
if (asked.has('text'))
  store.dispatch({ type: 'APP_SET_FONT_CLASS', payload: Number(asked.get('text')) });
if (asked.has('language'))
  store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: asked.get('language') });
const { CUSTOMER_ROLE_ID, TRANSLATOR_ROLE_ID } = Config;
const role = asked.get('role') === 'customer' ? CUSTOMER_ROLE_ID : TRANSLATOR_ROLE_ID;
store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(role) });

/** The showcase as an app of its own, for scripts/showcase.mjs. */
function Page() {
  const [loaded] = useFonts(fonts);
  return loaded ? (
    <Provider store={store}>
      <PopupMenuProvider>
        <Showcase />
      </PopupMenuProvider>
    </Provider>
  ) : null;
}

const language = asked.get('language') ?? store.getState().user.language;
void Promise.resolve(fetchTexts(language)).then(() => registerRootComponent(Page));
