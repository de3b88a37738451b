import { registerRootComponent } from 'expo';
import { useFonts } from 'expo-font';
import { Provider } from 'react-redux';
import { store } from '@/store';
import { Showcase } from '.';
import { fonts } from '../fonts';

/** The showcase as an app of its own, for scripts/showcase.mjs. */
registerRootComponent(function Page() {
  const [loaded] = useFonts(fonts);
  return loaded ? (
    <Provider store={store}>
      <Showcase />
    </Provider>
  ) : null;
});
